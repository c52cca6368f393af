/*
 * Works out what state each building is in, from its stored record and the server's clock, and
 * carries out the steps that change it. GetBuilding is the one place where elapsed time is
 * applied; the other rules read through it, and Refresh stores what it finds. Changes go through
 * SetBuilding, which fires the events after the commit. The tips combine the free builder, the
 * gate and the materials, and the town's dot is made of them and the crystal vein; a timer asks
 * for it again, since time alone can change the answer.
 */
#include "data/player/town/SlimeTownService.h"

#include <algorithm>

#include "data/player/Dots.h"
#include "data/player/Worlds.h"
#include "data/player/town/CrystalVein.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "engine/app/Events.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using namespace SlimeTownStatusEnum;

bool IsUnderConstruction(const SlimeTownInfoDto& building) {
    return building.TownStatus == BUILDING || building.TownStatus == UPGRADEING;
}

// Decides whether Refresh writes. A further field that GetBuilding changes has to be compared here
// too, or its change may stay unsaved.
bool Differ(const SlimeTownInfoDto& a, const SlimeTownInfoDto& b) {
    return a.TownStatus != b.TownStatus || a.TownLv != b.TownLv || a.StartTime != b.StartTime ||
           a.BuildTime != b.BuildTime;
}

void UncoverRuins() {
    const auto& town = GetData<DataSlimeTown>();
    for (const DRSlimeTown* building : town.GetActiveSlimeTownData()) {
        const int level = SlimeTownService::GetBuilding(building->Id).TownLv;
        // Goes through all levels up to the present one, not just the newest, so that ruins are
        // also found when a table gains them at a level already passed.
        for (int reached = 1; reached <= level; ++reached) {
            const SlimeTownLevelData* row = town.GetSlimeTownLevelData(building->Id, reached);
            if (!row) continue;
            for (const int id : row->UnlockBuildingIds) {
                SlimeTownInfoDto ruins = SlimeTownService::GetBuilding(id);
                // Only NONE is changed, so going over the same levels again does no harm to what
                // is built. Ruins not yet released stay NONE and get another chance at the next
                // call.
                if (ruins.TownStatus != NONE ||
                    !RestrictedModuleReleaseController::IsRelease("SlimeTown", std::to_string(id)))
                    continue;
                ruins.TownStatus = LOCK;
                SlimeTownService::SetBuilding(ruins);
            }
        }
    }
}

const Dot buildings("town.buildings", SlimeTownService::HomeSlimeTownBtnRedPointShow);

// Time alone can give the player something to do.
const bool watching = PlayerWork::Add([waited = 0.0f, was = false](engine::FrameTime frame) mutable {
    constexpr float SecondsBetween = 10;
    waited += frame.real;
    if (waited < SecondsBetween) return;
    waited = 0;
    // Keeps the new answer and fires only if it differs from the last one. As that begins as
    // false, a dot due at the first check is announced.
    if (const bool is = SlimeTownService::HomeSlimeTownBtnRedPointShow(); std::exchange(was, is) != is)
        engine::Fire(DotsChanged{});
});

}  // namespace

std::int64_t SlimeTownService::Now() {
    return static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
}

// Returns a copy and stores nothing, so the record may lag behind it until Refresh or another step
// writes it.
SlimeTownInfoDto SlimeTownService::GetBuilding(int slimeTownId) {
    const auto& town = GetData<DataSlimeTown>();
    const SlimeTownInfoDto* stored = MemberDataManager::GetSlimeTownById(slimeTownId);
    if (!stored) {
        const DRSlimeTown* row = town.GetSlimeTownData(slimeTownId);
        SlimeTownInfoDto unseen;
        unseen.SlimeTownId = slimeTownId;
        // The plus turns the value of the unnamed enum into a plain int.
        unseen.TownStatus = row ? row->DefaultState : +NONE;
        return unseen;
    }
    SlimeTownInfoDto building = *stored;
    if (!IsUnderConstruction(building)) return building;
    const SlimeTownLevelData* next = town.GetSlimeTownLevelData(slimeTownId, building.TownLv + 1);
    // During construction TownLv is still the old level, and the time needed stands in the row of
    // the next. Begun at 1000 with an UpgradeTime of 600, it goes on at 1599 and is done at 1600.
    if (next && Now() - building.BuildTime < next->UpgradeTime) return building;
    // Output counts from the moment of completion, here 1600, however late somebody looks. Without
    // a next row the construction ends at once and the level stays.
    building.StartTime = building.BuildTime + (next ? next->UpgradeTime : 0);
    if (next) ++building.TownLv;
    building.TownStatus = UNLOCK;
    return building;
}

const SlimeTownLevelData* SlimeTownService::GetNextLevel(int slimeTownId) {
    const int level = GetBuilding(slimeTownId).TownLv;
    const auto& town = GetData<DataSlimeTown>();
    return level < town.GetSlimeTownMaxLevel(slimeTownId) ? town.GetSlimeTownLevelData(slimeTownId, level + 1)
                                                          : nullptr;
}

void SlimeTownService::Refresh() {
    DBComponent::Together([] {
        for (const DRSlimeTown* row : GetData<DataSlimeTown>().GetActiveSlimeTownData()) {
            const SlimeTownInfoDto* stored = MemberDataManager::GetSlimeTownById(row->Id);
            const SlimeTownInfoDto now = GetBuilding(row->Id);
            // Unchanged buildings are left out, since each SetBuilding fires events.
            if (!stored || Differ(*stored, now)) SetBuilding(now);
        }
        UncoverRuins();
    });
}

void SlimeTownService::StartBuilding(int slimeTownId) {
    SlimeTownInfoDto building = GetBuilding(slimeTownId);
    if (building.TownStatus != LOCK) throw std::logic_error("There is nothing to build.");
    building.TownStatus = BUILDING;
    // The level isn't raised here; GetBuilding does that once the time is over. For the
    // SlimeCanteen this moment also begins the weeks of RoyallyStoreController.
    building.BuildTime = Now();
    SetBuilding(building);
}

void SlimeTownService::RaiseLevel(int slimeTownId) {
    SlimeTownInfoDto building = GetBuilding(slimeTownId);
    if (building.TownStatus == NONE || !GetNextLevel(slimeTownId)) throw std::logic_error("The building can't grow.");
    // BuildTime isn't touched: ruins raised straight from LOCK may keep 0, which BeginWeeks later
    // fills in for the SlimeCanteen.
    if (building.TownStatus != UNLOCK) building.StartTime = Now();  // else what it has made waits
    building.TownStatus = UNLOCK;
    ++building.TownLv;
    SetBuilding(building);
    // Has to follow SetBuilding, because it reads the new level back from the stored record.
    UncoverRuins();
}

void SlimeTownService::SetBuilding(const SlimeTownInfoDto& building) {
    MemberDataManager::SetOneSlimeTown(building);
    // The id is captured by value: the building is only a reference and may be gone by the time of
    // the commit.
    DBComponent::AfterCommit([id = building.SlimeTownId] {
        engine::Fire(SlimeTownBuildingEventArgs{id});
        engine::Fire(DotsChanged{});
    });
}

bool SlimeTownService::CheckHasBuilding(int but) {
    return std::ranges::any_of(GetData<DataSlimeTown>().GetActiveSlimeTownData(), [but](const DRSlimeTown* row) {
        // Asks GetBuilding and not the record, so a construction whose time is over no longer
        // blocks the next one, even if nothing has stored its end.
        return row->Id != but && IsUnderConstruction(GetBuilding(row->Id));
    });
}

bool SlimeTownService::HasGateOpen(int slimeTownId) {
    const SlimeTownLevelData* next = GetNextLevel(slimeTownId);
    if (!next) return false;
    // The other buildings wait for the tower's level, the tower itself for the player's progress
    // in the worlds.
    if (slimeTownId != SlimeTownId::TowerOfTheWise)
        return GetBuilding(SlimeTownId::TowerOfTheWise).TownLv >= next->UpgradeTowerLevel;
    const GameWorldDto* world = MemberDataManager::GetUnlockMaxWorldByDifficultyMode("Normal");
    const SlimeTownWiseUpgrade& need = next->UpgradeWorldLevel;
    // If world 5 and wave 20 are needed, world 6 is enough with any wave, while world 5 needs wave
    // 20 or more.
    return world &&
           (world->WorldId > need.worldId || (world->WorldId == need.worldId && world->MaxWave >= need.maxWave));
}

std::vector<Price> SlimeTownService::GetUpgradeCost(int slimeTownId, bool withDiamonds) {
    std::vector<Price> cost;
    const SlimeTownLevelData* next = GetNextLevel(slimeTownId);
    if (!next) return cost;
    for (const SlimeTownMaterials& material : next->UpgradeMaterials)
        if (material.value > 0) cost.push_back({material.materialId, material.value});
    if (withDiamonds && next->SkipDiamond > 0) cost.push_back({EnumMaterial::gem, next->SkipDiamond});
    return cost;
}

bool SlimeTownService::IsUpgradeMaterialFull(int slimeTownId) {
    // The next level is asked for first, because at the highest one the cost is empty, and an
    // empty cost must not pass for one that can be paid.
    return GetNextLevel(slimeTownId) && Covers(GetUpgradeCost(slimeTownId));
}

bool SlimeTownService::CanShowUpgradeTip(int slimeTownId) {
    return !CheckHasBuilding() && HasGateOpen(slimeTownId) && IsUpgradeMaterialFull(slimeTownId);
}

// Unlike CanShowUpgradeTip, this doesn't ask for the gate. Neither looks at the building's own
// status, which is left to the caller.
bool SlimeTownService::CanShowBuildTip(int slimeTownId) {
    return !CheckHasBuilding() && IsUpgradeMaterialFull(slimeTownId);
}

bool SlimeTownService::HomeSlimeTownBtnRedPointShow() {
    if (CrystalVein::GetOutput().IsFull) return true;
    return std::ranges::any_of(GetData<DataSlimeTown>().GetActiveSlimeTownData(), [](const DRSlimeTown* row) {
        // Relies on the order of the enum: everything but NONE passes, so ruins that can be built
        // light the dot too.
        return GetBuilding(row->Id).TownStatus >= LOCK && CanShowUpgradeTip(row->Id);
    });
}

}  // namespace kelvrax
