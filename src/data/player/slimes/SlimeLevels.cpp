/*
 * Works out the next step of a slime's growth, takes it for materials or an advert, and pays
 * crystals back on a reset. Next derives the step and its price from the slime's level, its last
 * breakthrough and the level table; Take and TakeFree apply it through Grow, then report it
 * against a copy made beforehand. CrystalsIn adds up the same table rows that Next charges, so the
 * two have to change together.
 */
#include "data/player/slimes/SlimeLevels.h"

#include "data/player/GameInfo.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

// A breakthrough leaves the level alone and records where it happened. Cap is worked out from that
// record, so this is what lets the slime rise further.
void Grow(int towerId, LevelStep::Kind kind) {
    MemberDataManager::SetTowerInfoById(towerId, [kind](TowerDataDto& slime) {
        if (kind == LevelStep::Up)
            ++slime.CurrentLevel;
        else
            slime.LastEvolutionLevel = slime.CurrentLevel;
    });
}

Parameters PaidFor(const LevelStep& step) {
    return step.kind == LevelStep::Up ? SystemReports::Paid("material_upgrade_crystal", step.costs.front().count)
                                      : SystemReports::Paid(step.costs);
}

// Must run after Grow, as it reads the slime again to compare it with the copy. A breakthrough is
// reported by its caps, since the level stays the same.
void ReportGrowth(const TowerDataDto& before, LevelStep::Kind kind, const Parameters& paid) {
    const SystemReports::Target target{"slime", ReportText::Slime(before.TowerId)};
    const TowerDataDto& now = *MemberDataManager::GetTowerInfoById(before.TowerId);
    if (kind == LevelStep::Up)
        SystemReports::Upgrade(target, before.CurrentLevel, now.CurrentLevel, paid);
    else
        SystemReports::Breakthrough(target, SlimeLevels::Cap(before), SlimeLevels::Cap(now), paid);
    SystemReports::PowerUp("level_up");
}

}  // namespace

LevelStep SlimeLevels::Next(const TowerDataDto& slime) {
    const auto& levels = GetData<DataTower>().GetAllTowerLevelByTowerId(slime.TowerId);
    // The number of rows is taken as the top level, so rows must run from 1 without gaps. With 60
    // rows a slime at 60 stops here, and row 61 is never asked for.
    if (!slime.Unlock || slime.CurrentLevel >= static_cast<int>(levels.size())) return {};
    if (slime.CurrentLevel == Cap(slime)) return {LevelStep::Break, CostsOfBreak(levels.at(slime.CurrentLevel))};
    // A row holds the price of reaching its level: going from 4 to 5 pays row 5. A breakthrough is
    // priced by the row where the slime stands.
    return {LevelStep::Up, {{EnumMaterial::UpgradeCrystal, levels.at(slime.CurrentLevel + 1).ResumeCrystal}}};
}

int SlimeLevels::Cap(const TowerDataDto& slime) {
    return GetData<DataTower>().GetTowerById(slime.TowerId)->GetNextLevelCap(slime.LastEvolutionLevel);
}

engine::Task<bool> SlimeLevels::Take(int towerId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(towerId);
    const LevelStep step = slime ? Next(*slime) : LevelStep{};
    if (!step.Covered()) co_return false;
    const TowerDataDto before = *slime;
    const std::string& name = GetData<DataTower>().GetTowerData(towerId)->NameId;
    const AppMetricaDataDto from{"upgrade", "slime_window", "upgrade_slime", name, "material"};
    Payments paid = co_await PayAll(step.costs, from);
    if (!paid) co_return false;
    const TowerDataDto* now = MemberDataManager::GetTowerInfoById(towerId);
    // The slime may have changed during the wait, so it is looked up again; without this check one
    // payment could be applied to a different step.
    const bool sameStep = now && now->CurrentLevel == before.CurrentLevel && Next(*now).kind == step.kind;
    if (!sameStep) co_return false;  // somebody was faster while the server thought about it
    paid.Use([&] { Grow(towerId, step.kind); });
    ReportGrowth(before, step.kind, PaidFor(step));
    co_return true;
}

bool SlimeLevels::HasFree() {
    const GameInfoDto& game = GameInfo::Get();
    // Once AdCount is 1 the stored time decides: the advert is free again when it was last used
    // before the server's current date.
    return game.AdCount == 0 || game.Timer < ServerTimeComponent::GetServerDate();
}

bool SlimeLevels::TakeFree(int towerId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(towerId);
    if (!slime || !HasFree() || Next(*slime).kind != LevelStep::Up) return false;
    const TowerDataDto before = *slime;
    // The used advert and the new level are stored together, so neither can be kept without the
    // other.
    DBComponent::Transaction([&] {
        GameInfo::Change([](GameInfoDto& game) {
            game.AdCount = 1;
            game.Timer = ServerTimeComponent::GetServerTime();
        });
        Grow(towerId, LevelStep::Up);
    });
    ReportGrowth(before, LevelStep::Up, SystemReports::Paid("ad", 1));
    return true;
}

std::vector<LevelStep::Cost> SlimeLevels::CostsOfBreak(const TowerLevelData& level) {
    std::string materials = level.EvolutionMaterials;  // "1002#5000&4006#30"
    // The table separates the two marks the other way round than ParseRewards takes them, so they
    // are swapped: the example becomes "1002&5000#4006&30".
    for (char& mark : materials) mark = mark == '&' ? '#' : mark == '#' ? '&' : mark;
    std::vector<LevelStep::Cost> costs;
    for (const auto& [material, count] : RewardUtil::ParseRewards(materials)) costs.push_back({material, count});
    return costs;
}

std::int64_t SlimeLevels::CrystalsIn(const TowerDataDto& slime) {
    std::int64_t crystals = 0;
    // Level 1 costs nothing. A slime at level 3 has paid rows 2 and 3.
    for (const auto& [level, data] : GetData<DataTower>().GetAllTowerLevelByTowerId(slime.TowerId))
        if (level >= 2 && level <= slime.CurrentLevel) crystals += data.ResumeCrystal;
    return crystals;
}

std::vector<RewardsDto> SlimeLevels::Reset(int towerId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(towerId);
    const std::int64_t crystals = slime && slime->Unlock ? CrystalsIn(*slime) : 0;
    if (crystals < 1) return {};
    const std::string& name = GetData<DataTower>().GetTowerData(towerId)->NameId;
    Grant grant(
        {.Action = "down", .Screen = "slime_window", .Source = "down_slime", .ItemId = name, .Type = "material"});
    grant.Add(EnumMaterial::UpgradeCrystal, crystals);
    grant.With([towerId] {
        // LastEvolutionLevel stays, so Cap does too: a slime that broke through at 20 climbs past
        // 20 again without paying for it twice.
        MemberDataManager::SetTowerInfoById(towerId, [](TowerDataDto& reset) { reset.CurrentLevel = 1; });
    });
    return grant.Commit();
}

}  // namespace kelvrax
