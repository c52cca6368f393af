/*
 * Runs battles from a trial instead of a player's data. The trial builds each hero's loadout; with
 * world 0 the level gets waves of its own, whose foes take their strength from the team. Defeat
 * and the end of the waves don't finish the battle: after a pause the heroes rise, or wave 0
 * starts again. The arena may change the server type that the hero table holds for the whole
 * program, so its destructor puts the old one back.
 */
#include "battle/training/Arena.h"

#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/Phase.h"
#include "battle/reactions/Reactions.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/heroes/DataTowerElementsTalents.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr float Lasts = 40, Kills = 60;  // seconds that one foe stands up to the team, and needs for a hero
constexpr float GiantLasts = 130;        // some of its skills come only when it is badly hurt
constexpr float Apart = 600;             // ms between two that come
constexpr float FirstCast = 1, RiseAfter = 2;
constexpr int Guard = 101, Guards = 8, TalentLevel = 50, LaterArea = 2;

// The same foes again and again, as strong as the team needs them
class ArenaWaves final : public WorldWaveControl {
public:
    ArenaWaves(LevelControl& level, std::vector<int> foes) : WorldWaveControl(level, 0), foes_(std::move(foes)) {
        // Without foes there are eight of the enemy 101.
        if (foes_.empty()) foes_.assign(Guards, Guard);
    }
    void SingleWaveEndCallback(int) override { GoOnWith(0); }

private:
    std::unique_ptr<WaveEnemyControl> AcquireWaveEnemyControl(int) override {
        std::vector<EnemySpawnTimeData> rows;
        for (const int foe : foes_) {
            // The row's id is the foe times 1000 plus 1, so 1301 is looked up as 1301001.
            auto level = GetData<DataEnemyLevel>().GetEnemyLevelData(foe * 1000 + 1);
            if (!level) {
                engine::Log::Error("There is no enemy {}", foe);
                continue;
            }
            Match(level->DrEnemyLevel);
            EnemySpawnTimeData& row = rows.emplace_back(*level);
            // The row just added is already counted: the first comes at 600 ms, the second at
            // 1200. An unknown foe leaves no gap.
            row.ShowSpawnTime = Apart * static_cast<float>(rows.size());
        }
        return std::make_unique<WaveEnemyControl>(level_, *this, 0, std::move(rows));
    }
    // Needs the heroes in place, as it adds up their attack and reads the main one. If the team
    // deals 1000 a second, a foe that moves gets 40000 health and one that doesn't gets 130000. If
    // the main hero has 6000, the foe deals 100 a second: at an attack speed of 2 that is 50 a
    // hit. The lower bound of 0.1 keeps a speed of zero from dividing.
    void Match(DREnemyLevel& foe) const {
        double damage = 0;
        for (const EntityTower* tower : level_.Towers().All()) damage += tower->Attack() * tower->AttackSpeed();
        foe.Hp = damage * (foe.MoveSpeed > 0 ? Lasts : GiantLasts);
        foe.HpRate = 0;
        foe.Attack = level_.Towers().MainEntityTower()->MaxHp() / Kills / std::max(foe.AttackSpeed, 0.1);
    }

    std::vector<int> foes_;
};

// What battles between players add to heroes is seen here, too.
const bool withReactions = Perks::AddSource([](EntityTower& tower, std::vector<PerkRow>& rows) {
    // In other levels the cast gives null, and this source adds nothing to the hero.
    if (!dynamic_cast<const Arena*>(&tower.Level())) return;
    for (PerkRow& row : ReactionsOf(tower)) rows.push_back(std::move(row));
});

}  // namespace

GameMode Trial::Mode() const {
    // World 105 is Hard and 205 is Hell, while 100 and below, 0 included, follow the trial's
    // rules.
    return world > 200 ? GameMode::Hell : world > 100 ? GameMode::Hard : rules;
}

// One part of the body after the other, in the best quality
Loadout Trial::Gear(const Numbered& pieces, const Numbered& relics) {
    Loadout gear;
    int part = static_cast<int>(EquipPartEnum::WUQI);
    // The part runs on from set to set: four pieces of one and two of the next fill the first four
    // parts and then two more. Pieces beyond the last part are left out.
    for (const auto& [set, count] : pieces)
        for (int i = 0; i < count && part <= static_cast<int>(EquipPartEnum::HUFU); ++i, ++part)
            gear.worn.push_back(
                {.part = part,
                 .qualityId = set * 10000 + part * 100 + static_cast<int>(EquipmentQualityEnum::FANTASY2)});
    for (const auto& [relic, stars] : relics) gear.relics.push_back({relic, stars});
    return gear;
}

// Goes through all artifacts, whichever hero is asked for, because who gets one depends on the
// others. With the team 101, 104 and two artifacts of 104, the first goes to 104 and the second to
// 101.
ArtifactMemberDetailDto Trial::ArtifactOf(int towerId) const {
    std::map<int, ArtifactMemberDetailDto> bound;
    const auto bind = [&](int tower, const std::pair<int, int>& artifact) {
        const int stars = GetData<DataArtifactLoader>().GetMaxStarByArtifactId(artifact.first);
        // try_emplace leaves an earlier binding as it is and returns false, so no hero gets two.
        return bound.try_emplace(tower, artifact.first, artifact.second, stars).second;
    };
    Numbered free;
    for (const auto& artifact : artifacts) {
        const auto* row = GetData<DataArtifactLoader>().GetArtifactBaseInfoById(artifact.first);
        if (!row || std::ranges::count(team, row->TowerId) == 0 || !bind(row->TowerId, artifact))
            free.push_back(artifact);
    }
    // any_of stops at the first hero that takes it. If all have one already, the artifact is left
    // over.
    for (const auto& artifact : free) std::ranges::any_of(team, [&](int tower) { return bind(tower, artifact); });
    // A hero without an artifact gets an empty record here.
    return bound[towerId];
}

Loadout Trial::LoadoutOf(int towerId) const {
    Loadout loadout = gear;
    loadout.slimeId = towerId;
    loadout.level = level;
    loadout.stars = stars;
    loadout.artifact = ArtifactOf(towerId);
    const auto& slimes = GetData<DataTower>().GetAllTowerDatas();
    if (const auto slime = slimes.find(towerId); slime != slimes.end())
        loadout.elements =
            GetData<DataTowerElementsTalents>().LastOfLayers(slime->second.Data.ElementMaterialId, elements);
    // Each talent is at its highest level, but at most at 50.
    for (const DRTalents& talent : GetData<DataTalents>().GetAllTalents())
        loadout.talents.emplace(talent.Id, std::min(talent.MaxLv(), TalentLevel));
    return loadout;
}

// The base class is built first and reads the trial before it is moved into its member. World 0 is
// passed on as 1. The usual area is noted before the body changes it.
Arena::Arena(Trial trial)
    : LevelControl(std::max(trial.world, 1), trial.team),
      trial_(std::move(trial)),
      usualArea_(GetData<DataTower>().GetServerType()) {
    if (trial_.stars > 0) GetData<DataTower>().InitServerType(LaterArea);
}
Arena::~Arena() {
    GetData<DataTower>().InitServerType(usualArea_);
}

void Arena::InitControl() {
    if (trial_.world == 0) waves_ = std::make_unique<ArenaWaves>(*this, trial_.foes);
}
void Arena::OnEnter() {
    LevelControl::OnEnter();
    if (trial_.world == 0)  // there is no screen that tells how the heroes are
        for (EntityTower* tower : Towers().All()) tower->Find<engine::Node>("HealthBar")->SetActive(true);
    Lasting().After(FirstCast, [this] { Casts().CastAtOnce(); });
}
void Arena::Gameover(EnumGameOverType, bool) {
    // The base isn't called, here or in CompleteWaveEndCallback, so what follows is just the
    // delayed call.
    Lasting().After(RiseAfter, [this] { Towers().ReviveTower(1); });
}
void Arena::CompleteWaveEndCallback(int) {
    Lasting().After(RiseAfter, [this] { Waves().StartWave(0); });
}

}  // namespace kelvrax
