// The home's page with the guild's tree of talents: members give their shards to the guild's store, and its leaders
// light nodes with them.
#include "battle/duel/GuildWarPointUtil.h"
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardUtil.h"
#include "social/guildwar/GuildWarChargeBox.h"
#include "social/guildwar/GuildWarChargeRank.h"
#include "social/guildwar/GuildWarDataManage.h"
#include "social/guildwar/GuildWarTalentTree.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/params/RewardParams.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

constexpr int Shard = EnumMaterial::GuildWarTalentPoint;

std::int64_t Shards() {
    return MaterialDataManager::GetMaterialCount(Shard);
}
std::int64_t Stored() {
    return GuildWarDataManage::Instance().GetGuildWarehouseShardBalance();
}
void ShowCount(Label& label, std::int64_t count) {
    label.SetText(GuildWarPointUtil::Energy(count));
}
// The centre is taken in the node's own space and carried through its world matrix, so the two
// ends of the flight can be compared though the icons hang under different parents.
engine::Vec2 MiddleOf(const Node& node) {
    return node.WorldMatrix() * node.LocalRect().Center();
}

// Donate gives the whole stock of shards at once, Fly shows them moving, and Arrive puts the real
// counts back. Meanwhile ShowFlight writes the two count labels, and isFlying_ keeps refresh
// events from writing over them.
class GuildWarTalent final : public ItemView<GetGuildTalentTreeResp> {
    UI_NODE(Node, icon);
    UI_NODE(Node, iconGold);
    UI_NODE(Label, txtMemberShard);
    UI_NODE(Label, txtWarehouse);
    UI_NODE(Button, btnRule);
    UI_NODE(GuildWarTalentTree, tree);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Label, txtTimerCaption);
    UI_NODE(GuildWarChargeRank, homeRank);
    UI_NODE(GuildWarChargeBox, boxRewardsNode);
    UI_NODE(Button, chargeBtn);

    bool isFlying_ = false;  // shards are on their way to the store

    void OnInit() override {
        Click(btnRule, [] { OpenUIForm(EnumUIForm::GuildWarTalentTreeRule); });
        Click(chargeBtn, &GuildWarTalent::Donate);
    }
    // Clears isFlying_ first, as a flight whose end was never told would otherwise block the
    // refreshes below for good.
    void OnShow() override {
        isFlying_ = false;
        RefreshView();
        tree.RefreshTree(true);
        ShowTimer();
        Run(homeRank.Load());
        On<GuildWarRefreshTips>([this](const GuildWarRefreshTips&) {
            // The timer comes before the check for a flight because ShowFlight doesn't touch it,
            // while both counts have to wait for Arrive.
            ShowTimer();  // another round may have begun
            if (isFlying_) return;
            RefreshView();
            tree.RefreshTree(false);
        });
    }

    void RefreshView() {
        ShowCount(txtMemberShard, Shards());
        ShowCount(txtWarehouse, Stored());
        boxRewardsNode.RefreshUI();
        chargeBtn.GetNode().SetActive(GuildWarDataManage::Instance().Round().IsInSignUpOrPreparePeriod());
        // Grey goes with a count below 1; Donate checks the count for itself and tells what is
        // missing.
        Markup::Set(chargeBtn.GetNode(), "grey", Shards() < 1 ? "1" : "0");
    }
    void ShowTimer() {
        const auto charging = GuildWarDataManage::Instance().Round().GetGuildWarTalentChargeTimeData();
        timerWrapper.GetNode().SetActive(charging.IsValid());
        if (!charging.IsValid()) return;
        txtTimerCaption.SetTerm(charging.displayTerm);
        timerWrapper.SetEndAt(charging.endTime, [this] {
            // Asks for the period again, so that a following one brings its own caption and end;
            // the callback returns true once no valid period is left.
            ShowTimer();
            RefreshView();
            return !GuildWarDataManage::Instance().Round().GetGuildWarTalentChargeTimeData().IsValid();
        });
    }

    Task<> Donate() {
        if (Shards() < 1) co_return TellMissing(Shard);
        co_await MaterialSync::Instance().SendGains(Shard);
        // Read after the gains are sent, as the count may change during that wait, and before the
        // request, whose answer replaces the guild's tree.
        const std::int64_t amount = Shards(), before = Stored();
        const bool isGiven = co_await GuildWarTalentController::ReqDonateChargeEnergy(amount);
        if (!isGiven) co_return;
        chargeBtn.Rest();  // a double tap isn't told that shards are missing
        // Has to be set before Fly, which calls Arrive at once if its form doesn't open; set
        // afterwards, the flag would stay on.
        isFlying_ = true;
        Fly(amount, before);
    }
    // The callbacks hold a Ref to the page and do nothing once it is gone. The end value of the
    // store is before + amount, reckoned here rather than read from the data.
    void Fly(std::int64_t amount, std::int64_t before) {
        FlyRewardParam flight{.BeginPos = MiddleOf(icon),
                              .EndPos = MiddleOf(iconGold),
                              .Reward = RewardUtil::GetMaterialReward(Shard, amount),
                              .PlayEach =
                                  [page = Ref(this), amount, before](std::int64_t inTheAir) {
                                      if (page) page->ShowFlight(std::min(inTheAir, amount), before + amount);
                                  },
                              .PlayEnd =
                                  [page = Ref(this)] {
                                      if (page) page->Arrive();
                                  },
                              .IsHideMask = true,
                              .StartScale = 0.8f,
                              .EndScale = 0.4f};
        if (!OpenUIForm(EnumUIForm::FlyReward, std::move(flight))) Arrive();
    }
    // With 30 given to a store of 100 and 20 still in the air, the store shows 130 - 20 = 110. The
    // member's label sinks with the shards in the air, but not below what the player really holds,
    // such as shards gained meanwhile.
    void ShowFlight(std::int64_t inTheAir, std::int64_t after) {
        ShowCount(txtMemberShard, std::max(Shards(), inTheAir));
        ShowCount(txtWarehouse, after - inTheAir);
    }
    void Arrive() {
        isFlying_ = false;
        RefreshView();
        tree.RefreshTree(false);
        Run(homeRank.Load());
    }
};
REGISTER_ITEM(GuildWarTalent);

}  // namespace
}  // namespace kelvrax
