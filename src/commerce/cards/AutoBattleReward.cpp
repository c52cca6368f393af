/*
 * Shows what auto-battles have won and hands it over in one claim. The window only lists the
 * waiting wins; its button claims them, applies the daily limits and commits the grant in one
 * transaction, then has the game saved at once. Listing and claiming read the wins through the
 * same function, but only the claim applies the limits, so the player may be given less than the
 * window showed.
 */
#include "commerce/cards/AutoBattleReward.h"

#include "data/player/Dots.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/tables/Cells.h"
#include "engine/base/Log.h"
#include "net/archive/BuiltinDataComponent.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/params/RewardParams.h"

namespace kelvrax {
namespace {

using Wins = std::vector<AutoBattleToClaimDto>;

// One that names what this version doesn't know leaves the others alone.
void AddTo(std::vector<RewardsDto>& rewards, const std::string& text) {
    for (const std::string_view item : Pieces(text, '#')) {
        try {
            std::ranges::move(RewardUtil::Read(item), std::back_inserter(rewards));
        } catch (const std::exception& error) {
            engine::Log::Error("What auto-battles won can't be read: {} ({})", item, error.what());
        }
    }
}

// What cards have added stands behind the rest, with a mark.
std::vector<RewardsDto> ListOf(const Wins& wins) {
    // Won and added rewards are merged apart, so 100 of a material with 20 more from cards make
    // two entries, the second one marked.
    std::vector<RewardsDto> won, extra;
    for (const AutoBattleToClaimDto& win : wins) {
        AddTo(won, win.Rewards);
        AddTo(extra, win.Extra);
    }
    std::vector<RewardsDto> all = RewardUtil::MergeRewards(won);
    for (RewardsDto& reward : RewardUtil::MergeRewards(extra)) {
        reward.ExtraReward = 1;
        all.push_back(std::move(reward));
    }
    return all;
}

std::vector<RewardsDto> ClaimWins() {
    std::vector<RewardsDto> given;
    DBComponent::Transaction([&] {
        auto rewards = RewardUtil::MergeRewards(ListOf(AutoBattleCardDataManager::ClaimAll()));
        MaterialDropDailyLimitHelper::ApplyDailyMaterialLimitsToRewards(rewards, MaterialDailyLimitSource::AutoBattle);
        // Leaves only the transaction's body. The wins have been claimed by then, so if the limits
        // leave nothing, the result is an empty list and no grant is made.
        if (rewards.empty()) return;
        Grant grant({.Action = "get", .Screen = "home_window", .Source = "auto_battle_rewards", .Type = "material"},
                    RewardUtil::GetUniqCode("auto.claim.c"));
        grant.Add(std::move(rewards));
        given = grant.Commit();
    });
    // Comes after the transaction, so the save holds both the claim and the grant.
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    return given;
}

const Dot wins("autoBattle.wins", [] { return !AutoBattleCardDataManager::GetToClaimRewards().empty(); });

class AutoBattleReward final : public Form<std::optional<AutoBattleRewardData>> {
    UI_NODE(ViewAreaLoadGrid<RewardsDto>, rewardContent);
    UI_NODE(Button, btnClaim);
    UI_NODE(Node, noRewards);

    void OnInit() override {
        Click(btnClaim, [this] {
            // Copied while the form is still open, since it is called after Close. It is empty if
            // the form was opened without data, and it is called even when the limits left nothing
            // to congratulate on.
            const auto claimed = Param() ? Param()->ClaimEvent : nullptr;
            auto rewards = ClaimWins();
            Close("get");
            if (!rewards.empty())
                OpenUIForm(EnumUIForm::CongratulateMore,
                           CongratulateMoreParam{.Rewards = std::move(rewards), .IsAni = true});
            if (claimed) claimed();
        });
    }
    void OnOpen() override {
        auto rewards = ListOf(AutoBattleCardDataManager::GetToClaimRewards());
        // The emptiness must be tested before the list is moved into the grid below.
        btnClaim.GetNode().SetActive(!rewards.empty());
        noRewards.SetActive(rewards.empty());
        rewardContent.SetData(std::move(rewards));
    }
};
REGISTER_FORM(AutoBattleReward);

}  // namespace
}  // namespace kelvrax
