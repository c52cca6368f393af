// Shards for the stars of one slime, which the player chooses among those of the highest rarity.
#include "commerce/offers/TieredPack.h"
#include "data/player/Value.h"
#include "data/player/gifts/ActivityRule.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/heroes/DataTower.h"
#include "heroes/team/MultiSlimeShowItem.h"

namespace kelvrax {
namespace {

const Value<int> ChosenSlime{"slime.star.up.pack.choose.tower.id"};

// The slime must be one that the player has a record of. Without an unlock time it counts as the
// oldest.
std::int64_t OwnedSince(int slime) {
    return MemberDataManager::GetTowerInfoById(slime)->UnlockTs.value_or(0);
}

// Else the newest of them; 0: there is none.
int SlimeToStarUp() {
    const std::vector<int> slimes = OptionalRewardBuilder::GetStarUpPackSlimeIds();
    // The saved choice holds only while that slime is still among those on offer; otherwise the
    // choice falls to the newest, without being saved.
    if (std::ranges::find(slimes, ChosenSlime.Get()) != slimes.end()) return ChosenSlime.Get();
    return slimes.empty() ? 0 : *std::ranges::max_element(slimes, {}, OwnedSince);
}

void ChooseShardsOf(int slime, const GiftBagVo& bag) {
    const int shard = GetData<DataTower>().GetTowerData(slime)->ShardMaterialId;
    for (const RewardChoice& choice : RewardChoice::ToChoose(bag)) {
        // A choice that doesn't offer this slime's shards is left as it was.
        const auto option = std::ranges::find(choice.Options, shard, &RewardsDto::Id);
        if (option != choice.Options.end()) choice.Choose(*option);
    }
}

constexpr int BuyAllBagId = 3404;

// Who has bought all at once has nothing left to buy.
class StarUpPackRule final : public ActivityRule {
    bool Match(int id) const override { return id == 34; }
    bool CanEnableByDefault(const Row&) const override {
        return RestrictedModuleReleaseController::IsRelease("SlimeStarUpPack");
    }
    // Changes only the bag that is about to be shown or sold, not the record. A tier with 0 of 1
    // bought then reads as 1 of 1.
    void AdjustPurchaseCount(GiftBagVo& bag) const override {
        const Record* record = GiftBagDataManager::GetByActId(bag.ActivityId);
        const bool hasAll = record && record->Purchase.contains(BuyAllBagId) && record->Purchase.at(BuyAllBagId) > 0;
        if (hasAll) bag.PurchaseCount = bag.CanPurchaseCount;
    }
};
REGISTER_INSTANCE(ActivityRule, StarUpPackRule);

class SlimeStarUpPack final : public TieredPack {
    UI_NODE(Button, btnChange);
    UI_NODE(Node, changeObj);
    UI_NODE(Button, btnCloseChange);
    UI_NODE(Button, btnChangeMask);
    UI_NODE(List<SlimeToChoose>, slmListParent);

    void OnInit() override {
        TieredPack::OnInit();
        Click(btnChange, [this] { changeObj.SetActive(true); });
        for (Button* close : {&btnCloseChange, &btnChangeMask}) Click(*close, [this] { changeObj.SetActive(false); });
    }
    void OnClose() override {
        TieredPack::OnClose();
        // Otherwise the list of slimes could still be open the next time the pack is.
        changeObj.SetActive(false);
    }

    void ShowPack(const GiftActivityVo& pack) override {
        const int chosen = SlimeToStarUp();
        if (!chosen) return Close("");
        // Has to come before ShowTiers, so that the tiers are drawn with the shards of the chosen
        // slime.
        for (const GiftBagVo& bag : pack.Bags) ChooseShardsOf(chosen, bag);
        ShowSlime(chosen);
        ShowTiers(pack, BuyAllBagId, false);
        // ShowPack runs again after each choice, and without this the slimes would be listed
        // twice.
        slmListParent.Clear();
        for (const int slime : OptionalRewardBuilder::GetStarUpPackSlimeIds())
            slmListParent.Add(
                {*MemberDataManager::GetTowerInfoById(slime), slime == chosen, [this](int id) { ChoiceTower(id); }});
    }
    void ChoiceTower(int slime) {
        // Saved first, because ShowPack takes the slime from SlimeToStarUp and not from here.
        // Drawing everything again also moves the mark in the list and the shards in the bags.
        ChosenSlime.Set(slime);
        ShowPack(*GiftBagController::GetActivity(ActivityId()));
    }
};
REGISTER_FORM(SlimeStarUpPack);

}  // namespace
}  // namespace kelvrax
