// New slimes with gifts: only one is on offer at a time, and none that the player has.
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/gifts/ActivityRule.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using Row = DRSettingGiftActivity;

const Row* OfferOf(int activityId) {
    return GetData<DataSettingGiftBagLoader>().GetActivityById(activityId);
}

// 0: it brings none.
int SlimeOf(const Row& row) {
    // The first reward of the category Slime settles it; a second slime in the same offer would
    // not be seen.
    for (const DRSettingGiftBag* bag : GiftBags::Of(row.Id))
        for (const RewardsDto& reward : GiftBags::SelectMaterials(*bag, nullptr))
            if (reward.PropCategory == "Slime") return reward.Id();
    return 0;
}
bool HasSlimeOf(const Row& row) {
    // An offer without a slime does not count as owned, so IsActEnd() does not end it.
    const int slime = SlimeOf(row);
    return slime != 0 && SlimePacks::HasOrBought(slime);
}

// Some wait until the server releases them.
bool IsForPlayer(const Row& row) {
    static const std::map<int, const char*> modules = {
        {19, "SlimeGiftHaku"}, {20, "SlimeGiftDoraks"}, {30, "SlimeSun"}};
    const auto module = modules.find(row.Id);
    if (module != modules.end() && !RestrictedModuleReleaseController::IsRelease(module->second)) return false;
    return !HasSlimeOf(row);
}

class SlimeGiftActivityHandler final : public ActivityRule {
    bool Match(int id) const override {
        const Row* row = OfferOf(id);
        return row && row->ActivityType.starts_with("SlimePack_");
    }
    bool IsActEnd(const Row& row) const override { return HasSlimeOf(row); }
    void AdjustPurchaseCount(GiftBagVo& bag) const override {
        const Row* row = OfferOf(bag.ActivityId);
        // The slime may have come from elsewhere. Its bag then counts as bought once, while a
        // count above 0 is left as it is.
        if (bag.PurchaseCount == 0 && HasSlimeOf(*row)) bag.PurchaseCount = 1;
    }
    bool CanEnableByDefault(const Row& row) const override { return IsForPlayer(row); }
    // The collection shows it meanwhile.
    void HandleActivityStarted(const GiftActivityVo& offer) const override {
        // SlimeActive -1 opens the slime until the offer ends, 0 opens it with no end given, and
        // other values open nothing here.
        enum { OnlyOnOffer = -1, Always = 0 };
        const int slime = SlimeOf(*OfferOf(offer.Id));
        const TowerData* tower = slime ? GetData<DataTower>().GetTowerData(slime) : nullptr;
        if (tower && tower->SlimeActive == OnlyOnOffer) MemberDataManager::UnlockSlime(slime, offer.ActEndTs);
        if (tower && tower->SlimeActive == Always) MemberDataManager::UnlockSlime(slime);
    }
};
REGISTER_INSTANCE(ActivityRule, SlimeGiftActivityHandler);

// Offers that exclude each other. Those of slimes wait until the player has lost a battle in their world, or is past
// it.
class MutualActivityHandler final : public ActivityRule {
    static constexpr std::string_view SlimeSS = "slm_ss", SlimeS = "slm_s";

    bool Match(int id) const override {
        const Row* row = OfferOf(id);
        return row && !row->MutualId.empty();
    }

    bool CanEnableByDefault(const Row& row) const override {
        if (HasRival(row)) return false;
        // Offers without a slime only have to be free of rivals. Those of slimes also need
        // HasWaited(), and the slm_ss ones wait for the older offers too, which slm_s does not.
        if (!IsOfSlime(row)) return true;
        return HasWaited(row) && (row.MutualId == SlimeS || !IsOlderOfferOn());
    }
    // A battle that is lost from now on counts.
    void HandleComingHome(const Row& row, const Record* record) const override {
        // Leaves or clears the entry that HasWaited() reads. It is made while the player is in the
        // offer's world, and removed once they are beyond it, where HasWaited() no longer needs
        // it. An offer that has begun, has a rival or is not for this player leaves the entries
        // alone.
        const bool hasBegun = record && record->Start != 0;
        if (hasBegun || !IsOfSlime(row) || !IsForPlayer(row) || HasRival(row)) return;
        const auto progress = WorldWaveUtil::IsAfterWorldWave(row.Parameter);
        const bool isWaiting = GiftBagDataManager::GetUnlockDo(row.Id);
        if (progress == WorldWaveUtil::Beyond && isWaiting) GiftBagDataManager::RemoveUnlockDo(row.Id);
        if (progress == WorldWaveUtil::InThatWorld && !isWaiting)
            GiftBagDataManager::InsertUnlockDo(row.Id, std::string(rec::NameOf(GiftUnlockEventEnum::GameFail)));
    }

    static bool IsOfSlime(const Row& row) { return row.MutualId == SlimeSS || row.MutualId == SlimeS; }
    // Looks for another offer with the same MutualId that is still enabled: one that has run out,
    // or whose slime the player has, blocks nobody.
    static bool HasRival(const Row& row) {
        return std::ranges::any_of(GetData<DataSettingGiftBagLoader>().GiftActivities(), [&](const Row& other) {
            return other.MutualId == row.MutualId && other.Id != row.Id && IsActEnabled(other);
        });
    }

    static bool IsActEnabled(const Row& row) {
        const Record* record = GiftBagDataManager::GetByActId(row.Id);
        // Without a record it has not started. With Days at 3 it is over exactly three days after
        // Start, that millisecond included.
        if (!record || GiftBagDataManager::Now() >= record->Start + row.Days * DayMs) return false;
        return !(row.HideForAllBuy && !GiftBagService::CanBuyAct(row.Id)) && !HasSlimeOf(row);
    }

    // Being beyond the world is enough by itself. Within it, an entry with Status 1 is needed as
    // well, and before it the offer has to wait.
    static bool HasWaited(const Row& row) {
        const auto progress = WorldWaveUtil::IsAfterWorldWave(row.Parameter);
        const GiftPendingUnlockDo* waiting = GiftBagDataManager::GetUnlockDo(row.Id);
        return progress == WorldWaveUtil::Beyond ||
               (progress == WorldWaveUtil::InThatWorld && waiting && waiting->Status == 1);
    }

    // Two slimes have packs of their own, which go first.
    static bool IsOlderOfferOn() {
        const MemberInfoDto& member = MemberInfo::Get();
        return IsWaitForBuy(SlimeIdEnum::Wynne, member.ElecSlimeUnlockDate, member.ElecSlimeState, 16) ||
               IsWaitForBuy(SlimeIdEnum::Neprus, member.NeprusSlimeUnlockDate, member.NeprusSlimeState, 27);
    }
    // Tells whether a slime's own pack still goes first. At state 3 it does for seven days from
    // the given date, and also if that date cannot be read. Below 3 it does once the player has
    // reached the module's world and wave. Above 3, or when the player has or bought the slime, it
    // does not.
    static bool IsWaitForBuy(int slime, const std::string& since, int state, int moduleId) {
        constexpr int Offered = 3;
        constexpr std::chrono::days Valid(7);
        if (SlimePacks::HasOrBought(slime) || state > Offered) return false;
        if (state == Offered) {
            DateTime start;
            return !DateTimeUtility::TryParse(since, start) || start + Valid > ServerTimeComponent::GetServerTime();
        }
        const DRSettingUnlockModel* module = GetData<DataSettingUnlockModel>().GetUnlockModelById(moduleId);
        return module &&
               WorldWaveUtil::IsAfterWorldWave(module->WorldId, module->Wave, "Normal") != WorldWaveUtil::NotYet;
    }
};
REGISTER_INSTANCE(ActivityRule, MutualActivityHandler);

}  // namespace
}  // namespace kelvrax
