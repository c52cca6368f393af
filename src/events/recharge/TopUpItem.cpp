/*
 * Orders the tiers of a top-up event and draws each as a quest whose progress is the money paid.
 * TopUpRow::Of gives every row the same claim function, and the item calls it with the tier and
 * what the player chose. Both showing and claiming go through Gift(), so the choice is found under
 * the same bag id.
 */
#include "events/recharge/TopUpItem.h"

#include "commerce/packs/RewardChoice.h"
#include "data/player/offers/MemberRechargeApi.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/UIForm.h"
#include "framework/events/NavigationEvents.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

class TopUpItem final : public ItemView<TopUpRow> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);
    UI_NODE(List<RewardChoice>, choices);

    void OnInit() override {
        Click(claimBtn, &TopUpItem::OnClaimBtnClick);
        Click(goNowBtn, [this] {
            GetNode().GetInParents<engine::UIForm>()->Close("");
            Fire(QuestGoToPagesEventArgs{.PageType = "Shop", .Section = "diamonds"});
        });
    }
    void OnShow() override {
        const RechargeActivityItemDto& tier = Data().tier;
        // What was paid is capped at the tier's amount, so 30 paid for a tier of 20 shows 20 of
        // 20. The casts cut off cents: 7.80 shows as 7.
        ShowQuest(*this, {.TaskName = "Cumulative Recharge: USD #num#",
                          .NowCondition = static_cast<std::int64_t>(std::min(Data().paid, tier.amount)),
                          .TotalCondition = static_cast<std::int64_t>(tier.amount),
                          .ReceiveType = tier.status == TopUpStatusClaimed});
        choices.Show(RewardChoice::Of(Data().Gift()));
    }
    Task<> OnClaimBtnClick() {
        // A copy, as the list may be redrawn during the wait. No value in chosen stops the claim,
        // while an empty list goes through.
        const TopUpRow row = Data();
        const auto chosen = RewardChoice::ChosenOf(row.Gift());
        if (!chosen) co_return;
        const NetWait wait;
        const auto rewards = co_await row.claim(row.tier.configId, *chosen);
        ShowRewards(rewards);
    }
};
REGISTER_ITEM(TopUpItem);

}  // namespace

std::vector<TopUpRow> TopUpRow::Of(const std::vector<RechargeActivityItemDto>& tiers, double paid, Claim claim,
                                   int event) {
    std::vector<TopUpRow> rows;
    for (const RechargeActivityItemDto& tier : tiers) rows.push_back({tier, paid, claim, event});
    std::ranges::stable_sort(rows, {}, [](const TopUpRow& row) {
        const int status = row.tier.status;
        // Tiers of 10 claimed, 20 claimable and 50 not done come out as 20, 50, 10.
        const int turn = status == TopUpStatusCanClaim ? 0 : status == TopUpStatusNotDone ? 1 : 2;
        return std::tuple(turn, row.tier.amount, row.tier.configId);
    });
    return rows;
}

GiftBagVo TopUpRow::Gift() const {
    constexpr int OfTiers = 9'000'000, OfEvent = 100'000;  // apart from the bags of packs
    GiftBagVo gift;
    // Event 1 and tier 12 give 9,100,012. Tier ids have to stay below 100,000, or they would run
    // into the next event's.
    gift.Id = OfTiers + OfEvent * event + tier.configId;
    gift.CanPurchaseCount = tier.status == TopUpStatusClaimed ? 0 : 1;
    gift.Rewards = RewardUtil::Read(tier.rewards);
    return gift;
}

}  // namespace kelvrax
