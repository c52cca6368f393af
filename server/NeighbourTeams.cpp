// What players fight with, from how far they are: content/server/teams.json tells from which day on a normal player has
// what.
#include "engine/device/SafeFile.h"
#include "server/Growth.h"
#include "server/Neighbours.h"

namespace kelvrax::server {
namespace {

// From its day on a neighbour may have this slime; the element picks the artifact that goes with
// it.
struct Hero {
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
    std::int32_t day = 0, first = 0, last = 0;
    FIELDS(day, first, last)
};
struct Artifacts {  // one for each element
    std::int32_t day = 0, first = 0;
    FIELDS(day, first)
};
struct Relics {
    std::int32_t day = 0, first = 0, count = 0;
    FIELDS(day, first, count)
};
struct TeamRules {
    std::vector<Hero> heroes;
    std::vector<Talent> talents;
    std::vector<Gear> gear;
    std::vector<Sets> sets;
    std::vector<Artifacts> artifacts;
    Relics relics;
    FIELDS(heroes, talents, gear, sets, artifacts, relics)
};

// Read once, at the first call, and kept while the server runs, so a changed file counts after a
// restart. Pointers into it, such as those from Latest, stay valid.
const TeamRules& KnownRules() {
    static const auto rules = rec::FromJson<TeamRules>(engine::SafeFile::Read("content/server/teams.json"));
    return rules;
}

// Takes the last step in list order that has begun, not the one with the highest day, so the list
// must be sorted by day. With steps from days 1, 10 and 30, day 12 gives the second. Before the
// first step it is null.
template <class T>
const T* Latest(const std::vector<T>& steps, double day) {
    const T* latest = nullptr;
    for (const T& step : steps)
        if (step.day <= day) latest = &step;
    return latest;
}

// Works on a copy, so the shared rules stay whole, and keeps the list's order, on which Slimes
// relies.
template <class T>
std::vector<T> Known(std::vector<T> all, double day) {
    std::erase_if(all, [day](const T& one) { return one.day > day; });
    return all;
}

int Stars(double day, double daysEach, int most) {
    return std::min(most, static_cast<int>(day / daysEach));
}

// Nothing before the first step. After it, day 45 and element 2 give the artifact first + 2, the
// number 45 and one star; the fifth and last star comes on day 150.
std::optional<PresetArtifactDataDto> ArtifactOf(const Hero& hero, double day) {
    const Artifacts* artifacts = Latest(KnownRules().artifacts, day);
    if (!artifacts) return {};
    return PresetArtifactDataDto{artifacts->first + hero.element, std::clamp(static_cast<int>(day), 1, 60),
                                 Stars(day, 30, 5)};
}

// Half of a normal player's attack lies in the attack talent; the others keep its pace.
std::vector<PresetTalentDataDto> TalentsOn(double day) {
    constexpr double MostAttack = 950;
    std::vector<PresetTalentDataDto> talents;
    // Scaled so that a talent whose most is 950 gets just the level that Growth tells. If that is
    // 191, one with a most of 475 gets 1 + 190 * 475 / 950 = 96.
    for (const Talent& talent : Known(KnownRules().talents, day))
        talents.push_back(
            {talent.talent, 1 + static_cast<int>((Growth::On(day).talent - 1) * talent.most / MostAttack)});
    return talents;
}

}  // namespace

// The newest ones, each neighbour with another one in front.
std::vector<PresetTowerDataDto> Neighbours::Slimes(const PlayerCard& who, int slimes) const {
    const double day = GrowthDay(who);
    std::vector<Hero> heroes = Known(KnownRules().heroes, day);
    const auto count = std::min(heroes.size(), static_cast<std::size_t>(std::max(slimes, 1)));
    // Keeps the end of the list, where the newest must stand. If fewer are known by that day, the
    // team is smaller.
    heroes.erase(heroes.begin(), heroes.end() - static_cast<std::ptrdiff_t>(count));
    // With three slimes and a luck of 0.5 the turn is by 1: the second leads and the first goes
    // last.
    std::ranges::rotate(heroes,
                        heroes.begin() + static_cast<std::ptrdiff_t>(Luck(who, {"team"}) * static_cast<double>(count)));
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
    return team;
}

PresetAAllDataDto Neighbours::Team(const PlayerCard& who, int slimes) const {
    const double day = GrowthDay(who);
    const std::vector<PresetTowerDataDto> team = Slimes(who, slimes);

    PresetEquipWrapperDto worn{.equipDatas = std::vector<PresetEquipDataDto>()};
    const Sets& sets = *Latest(KnownRules().sets, day);
    // The + 1 lets the last set be drawn too: from 1 to 4, a luck of 0.5 gives 1 + 2 = 3.
    const int set = sets.first + static_cast<int>(Luck(who, {"set"}) * (sets.last - sets.first + 1));
    // Both ids are put together from digits: set 3, part 11 and quality 5 make 311 and 31105.
    // Without a gear step for the day nothing is worn.
    if (const Gear* gear = Latest(KnownRules().gear, day))
        for (int part = 11; part <= 14; ++part)
            worn.equipDatas->push_back({set * 100 + part, part, gear->level, set * 10000 + part * 100 + gear->quality});

    std::vector<PresetRelicDataDto> relics;
    // The ids follow one another from first on, and all have the same stars.
    if (const Relics& known = KnownRules().relics; day >= known.day)
        for (int i = 0; i < known.count; ++i) relics.push_back({known.first + i, Stars(day, 30, 5)});

    // Stands for all else that a player has.
    const auto more = static_cast<float>(day / 30);
    const std::vector<PresetAdditionalDataDto> buffs{{1001, "AddScale", more}, {1020, "AddScale", more}};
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
