// What players fight with, from how far they are: content/server/teams.json tells from which day on a normal player has
// what.
#include "engine/device/SafeFile.h"
#include "server/people/Growth.h"
#include "server/people/Neighbours.h"

namespace kelvrax::server {
namespace {

struct Hero {
    // `day` is the growth day from which the slime can be had; `element` is added to the first
    // artifact's id.
    std::int32_t slime = 0, day = 0, element = 0;
    FIELDS(slime, day, element)
};
struct Talent {
    std::int32_t talent = 0, day = 0, most = 0;  // its highest level
    FIELDS(talent, day, most)
};
struct Gear {
    std::int32_t day = 0, quality = 0, level = 0;
    FIELDS(day, quality, level)
};
struct Sets {
    // Ids of sets, both ends included.
    std::int32_t day = 0, first = 0, last = 0;
    FIELDS(day, first, last)
};
struct Artifacts {  // one for each element
    std::int32_t day = 0, first = 0;
    FIELDS(day, first)
};
struct Relics {
    // The ids run on from `first` without gaps.
    std::int32_t day = 0, first = 0, count = 0;
    FIELDS(day, first, count)
};
// Gear, sets and artifacts are steps that replace each other and must be listed by rising day,
// since Latest takes the last one that fits. Heroes and talents add up, so their order does not
// matter for what is known.
struct TeamRules {
    std::vector<Hero> heroes;
    std::vector<Talent> talents;
    std::vector<Gear> gear;
    std::vector<Sets> sets;
    std::vector<Artifacts> artifacts;
    Relics relics;
    FIELDS(heroes, talents, gear, sets, artifacts, relics)
};

const TeamRules& KnownRules() {
    static const auto rules = rec::FromJson<TeamRules>(engine::SafeFile::Read("content/server/teams.json"));
    return rules;
}

// Null before the first step. The pointer leads into the list itself, which must outlive it; the
// rules do, as they are kept for the whole run.
template <class T>
const T* Latest(const std::vector<T>& steps, double day) {
    const T* latest = nullptr;
    for (const T& step : steps)
        if (step.day <= day) latest = &step;
    return latest;
}

// Takes a copy, so the shared rules stay whole.
template <class T>
std::vector<T> Known(std::vector<T> all, double day) {
    std::erase_if(all, [day](const T& one) { return one.day > day; });
    return all;
}

// Whole periods count: day 65 with 20 days each gives 3.
int Stars(double day, double daysEach, int most) {
    return std::min(most, static_cast<int>(day / daysEach));
}

std::optional<PresetArtifactDataDto> ArtifactOf(const Hero& hero, double day) {
    const Artifacts* artifacts = Latest(KnownRules().artifacts, day);
    if (!artifacts) return {};
    // With first id 201 and element 3 the artifact is 204. Its level follows the day from 1 to 60,
    // and a star comes every 30 days, up to five.
    return PresetArtifactDataDto{artifacts->first + hero.element, std::clamp(static_cast<int>(day), 1, 60),
                                 Stars(day, 30, 5)};
}

// Half of a normal player's attack lies in the attack talent; the others keep its pace.
std::vector<PresetTalentDataDto> TalentsOn(double day) {
    // The level that `most` is measured against. With the attack talent at 476, a talent that goes
    // up to 100 stands at 1 + 475 * 100 / 950 = 51, so all start at 1 and rise in step.
    constexpr double MostAttack = 950;
    std::vector<PresetTalentDataDto> talents;
    for (const Talent& talent : Known(KnownRules().talents, day))
        talents.push_back(
            {talent.talent, 1 + static_cast<int>((Growth::On(day).talent - 1) * talent.most / MostAttack)});
    return talents;
}

constexpr int FirstPart = 11, Parts = 4;  // weapon, armour, helmet, amulet

std::vector<PresetEquipDataDto> GearOn(double day, double luck) {
    std::vector<PresetEquipDataDto> worn;
    const Gear* gear = Latest(KnownRules().gear, day);
    if (!gear) return worn;
    // Read without a check, so the rules need a set from the first day that has gear.
    const Sets& sets = *Latest(KnownRules().sets, day);
    // Luck below 1 keeps this within the range: 0.5 of sets 10 to 12 is 11.
    const int set = sets.first + static_cast<int>(luck * (sets.last - sets.first + 1));
    for (int part = FirstPart; part < FirstPart + Parts; ++part)
        worn.push_back({set * 100 + part, part, gear->level, set * 10000 + part * 100 + gear->quality});
    return worn;
}

// The fountain gives one a month; they take turns.
std::vector<SlimeTownBuffDetail> BlessingsOn(double day) {
    constexpr int Attack = 1001, Health = 1020, Each = 30;
    constexpr float Gives = 0.13f, Most = 0.8f;
    // On day 95 three months have passed: attack has had two blessings, 0.26, and health one,
    // 0.13. The seventh of a kind reaches the cap.
    const int months = static_cast<int>(day / Each);
    std::vector<SlimeTownBuffDetail> blessings;
    for (const auto& [talent, times] : {std::pair(Attack, (months + 1) / 2), {Health, months / 2}})
        if (times > 0)
            blessings.push_back({.TalentId = talent,
                                 .TalentAddType = "AddScale",
                                 .Value = std::min(Most, Gives * static_cast<float>(times))});
    return blessings;
}

}  // namespace

// Those that he likes best; the first is his face. A player's own leads.
std::vector<PresetTowerDataDto> Neighbours::Slimes(const PlayerCard& who, int slimes) const {
    const double day = GrowthDay(who);
    // Callers take the front of the result, so the rules must have a slime from day 0, where a
    // newcomer may still stand.
    std::vector<Hero> heroes = Known(KnownRules().heroes, day);
    const double taste = Taste(who);
    std::ranges::sort(heroes, std::greater(), [taste](const Hero& hero) { return Liking(taste, hero.slime); });
    // Cut after sorting, so the first slime is the same whatever number is asked for, and at least
    // one is left.
    heroes.resize(std::min(heroes.size(), static_cast<std::size_t>(std::max(slimes, 1))));
    const Growth::Stage stage = Growth::On(day);
    std::vector<PresetTowerDataDto> team;
    for (const Hero& hero : heroes) {
        const double level = team.empty() ? stage.firstLevel : stage.nextLevel;
        team.push_back({.socketId = static_cast<int>(team.size()),
                        .towerId = hero.slime,
                        .level = static_cast<int>(level),
                        .starLevel = Stars(day, 20, 10),
                        .artifactData = ArtifactOf(hero, day)});
    }
    if (const Snapshot* player = SnapshotOf(who); player && player->PlayerInfoDto.SlimeId != 0) {
        const PlayerInfoDto& own = player->PlayerInfoDto;
        PresetTowerDataDto& leader = team.front();
        // The player's slime may already be among the others and must not stand there twice, so
        // the team can get one shorter. The leader is spared, which also keeps the reference to it
        // valid while the rest moves up. The others keep their socket numbers.
        std::erase_if(team, [&](const auto& slime) { return &slime != &leader && slime.towerId == own.SlimeId; });
        // Replaces the whole record, so the artifact guessed above goes as well.
        leader = {0, own.SlimeId, own.SlimeLv, own.SlimeSkin, own.SlimeStarLv};
        if (own.Artifact.ArtifactId != 0)
            leader.artifactData = {own.Artifact.ArtifactId, own.Artifact.ArtifactLevel, own.Artifact.ArtifactStarLevel};
    }
    return team;
}

// Attack and health grow with the power that both make up.
PlayerInfoDto Neighbours::Fighter(const PlayerCard& who) const {
    if (const Snapshot* player = SnapshotOf(who)) return player->PlayerInfoDto;
    // Somebody with no snapshot who is not made up gets an empty record.
    if (!IsMadeUp(who)) return {};
    const double day = GrowthDay(who);
    const PresetTowerDataDto slime = Slimes(who, 3).front();
    const Growth::Place place = Growth::PlaceOf(who.waves);
    PlayerInfoDto info{.World = place.world, .Wave = place.wave};
    // Harder worlds lag behind the normal ones by a fixed number. In world 8, wave 15, the hard
    // one is world 2, wave 15, and hell is still closed until world 12.
    const auto later = [&](int worlds, std::int32_t PlayerInfoDto::*world, std::int32_t PlayerInfoDto::*wave) {
        if (place.world <= worlds) return;
        info.*world = place.world - worlds;
        info.*wave = place.wave;
    };
    later(6, &PlayerInfoDto::HardWorld, &PlayerInfoDto::HardWave);
    later(11, &PlayerInfoDto::HellWorld, &PlayerInfoDto::HellWave);
    info.SlimeId = slime.towerId, info.SlimeLv = slime.level, info.SlimeStarLv = slime.starLevel;
    if (slime.artifactData)
        info.Artifact = {slime.artifactData->artifactId, slime.artifactData->level, slime.artifactData->starLevel};
    // Team asks for the same word, so both show the same set.
    const std::vector<PresetEquipDataDto> gear = GearOn(day, Luck(who, {"set"}));
    // In the order of the part numbers, from FirstPart on, since the part is the index.
    constexpr std::pair<std::int32_t PlayerInfoDto::*, std::int32_t PlayerInfoDto::*> parts[] = {
        {&PlayerInfoDto::WuQiId, &PlayerInfoDto::WuQiLv},
        {&PlayerInfoDto::YiFuId, &PlayerInfoDto::YiFuLv},
        {&PlayerInfoDto::TouKuiId, &PlayerInfoDto::TouKuiLv},
        {&PlayerInfoDto::HuFuId, &PlayerInfoDto::HuFuLv}};
    for (const PresetEquipDataDto& piece : gear) {
        const auto& [id, level] = parts[piece.partId - FirstPart];
        info.*id = piece.equipmentQualityId, info.*level = piece.level;
    }
    info.EquipNum = static_cast<int>(5 * day);
    info.SlimeTownBuffDetails = BlessingsOn(day);
    // Power 8000 gives attack 1000 and health 4000.
    info.Atk = std::round(who.power / 8);
    info.Hp = std::round(who.power / 2);
    return info;
}

PresetAAllDataDto Neighbours::Team(const PlayerCard& who, int slimes) const {
    const double day = GrowthDay(who);
    const std::vector<PresetTowerDataDto> team = Slimes(who, slimes);

    const PresetEquipWrapperDto worn{.equipDatas = GearOn(day, Luck(who, {"set"}))};
    std::vector<PresetRelicDataDto> relics;
    if (const Relics& known = KnownRules().relics; day >= known.day)
        for (int i = 0; i < known.count; ++i) relics.push_back({known.first + i, Stars(day, 30, 5)});

    // Stands for all else that a player has.
    const auto more = static_cast<float>(Growth::On(day).more);
    // The same two talents as the blessings, attack and health. Within the growth table the share
    // is the day divided by 30, so 1 on day 30.
    const std::vector<PresetAdditionalDataDto> buffs{{1001, "AddScale", more}, {1020, "AddScale", more}};
    // The bonus counts the slimes known by that day, not those in the team: twelve give 0.12.
    return {.presetTalentDefender = rec::ToJson(TalentsOn(day)),
            .presetEquipDefender = rec::ToJson(worn),
            .presetRuneDefender = rec::ToJson(PresetInscriptionWrapperDto{}),
            .presetSlimeDefender = rec::ToJson(team),
            .presetBuffDefender = rec::ToJson(buffs),
            .presetSkillReleaseModeDefender = "Range",
            .presetBonusValueDefender = 0.01f * static_cast<float>(Known(KnownRules().heroes, day).size()),
            .presetRelicDefender = rec::ToJson(relics),
            .presetSlimeCount = static_cast<int>(team.size()),
            .presetCombatPower = static_cast<std::int64_t>(who.power)};
}

}  // namespace kelvrax::server
