/*
 * Drives the box that rewards charged energy. RefreshUI picks the next box above the claimed
 * energy and fills rewards_ only while that box is out of reach; OnBoxClick reads rewards_ to
 * choose between telling the content and claiming. A claim goes through the openBoxes trade, where
 * BoxesOpened stores the rewards and the new claimed energy, and then RefreshUI moves on to the
 * next box.
 */
#include "social/guildwar/GuildWarChargeBox.h"

#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "engine/base/Log.h"
#include "engine/ui/Pointer.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "social/guildwar/GuildWarControl.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// The server knows which boxes were still shut, and in which round.
void BoxesOpened(const GuildWarAsk::Chests& ask, const ClaimChargeChestsResp& opened, Grant& grant) {
    if (!opened.rewards.empty()) grant.Add(RewardUtil::MergeRewards(RewardUtil::Read(opened.rewards)));
    grant.With([&] {
        // The energy is kept under the round that the answer names, not the current one, so a late
        // answer can't mark boxes of a newer round as taken.
        GuildWarControl::KeepClaimedEnergy(opened.round, ask.memberReceiveEnergy);
        auto& guild = GuildControl::Instance().GuildDetail;
        if (guild && opened.guildCoin) guild->guildCoins = *opened.guildCoin;
    });
}
const Trade openBoxes(GuildWarApi::ClaimChargeChests, BoxesOpened,
                      {.Action = "get",
                       .Screen = "guild_window",
                       .Source = "guild_war_charge_box",
                       .ItemId = "GuildWarChargeBox",
                       .Type = "material"});

}  // namespace

void GuildWarChargeBox::OnInit() {
    ClickOnce(boxButton, &GuildWarChargeBox::OnBoxClick);
}

void GuildWarChargeBox::RefreshUI() {
    boxRewardsParent.OnCloseItem();
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    const GuildWarChargeReward* next = nullptr;
    if (!war.CurrentChargeInfo)
        engine::Log::Error("GuildWarChargeBox: No charge info or rewards available.");
    else
        for (const GuildWarChargeReward& box : war.CurrentChargeInfo->chargeBoxList)
            if (box.points > GuildWarControl::ClaimedEnergy() && (!next || box.points < next->points)) next = &box;
    GetNode().SetActive(next != nullptr);
    // A box is only found when CurrentChargeInfo is there, so the lines below may read it without
    // another check.
    if (!next) return;
    const std::int64_t energy = war.CurrentChargeInfo->memberTotalEnergy;
    const bool isReached = energy >= next->points;
    rewards_ = isReached ? "" : next->rewards;
    pointsTxt.SetText(fmt::format("{}/{}", energy, next->points));
    for (Node* sign : {&boxAnimView, &boxRewardsTip}) sign->SetActive(isReached);
}

Task<> GuildWarChargeBox::OnBoxClick() {
    if (!rewards_.empty()) co_return boxRewardsParent.showBoxDetailInfo(RewardUtil::Read(rewards_));
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    if (!war.CurrentChargeInfo) co_return RefreshUI();
    GuildWarAsk::Chests ask{.channel = GuildWarControl::Own().channel,
                            .claimedEnergy = GuildWarControl::ClaimedEnergy()};
    // Finds the highest threshold reached, as one request claims everything up to it. Boxes at
    // 100, 200 and 300 with an energy of 250 give 200; the list needn't be sorted.
    for (const GuildWarChargeReward& box : war.CurrentChargeInfo->chargeBoxList)
        if (box.points <= war.CurrentChargeInfo->memberTotalEnergy)
            ask.memberReceiveEnergy = std::max(ask.memberReceiveEnergy, box.points);
    // Nothing new is reached, so the view was out of date: it is drawn again and the server isn't
    // asked.
    if (ask.memberReceiveEnergy <= ask.claimedEnergy) co_return RefreshUI();
    const NetWait wait(0.5f);
    const auto opened = co_await openBoxes(ask);
    if (!opened) co_return ShowNoAnswer();
    ShowRewards(opened.Rewards);
    GuildWarDataManage::Instance().RefreshRedTipsInfo();
    RefreshUI();
}

// A tap beside it closes what tells of the content.
void GuildWarChargeBox::OnUpdate(FrameTime) {
    const Node& content = boxRewardsParent.GetNode();
    // The button counts as inside, so a tap on it is left to OnBoxClick and doesn't close the
    // content here.
    if (content.Active() && engine::TouchBeginsBeside({&boxButton.GetNode(), &content})) boxRewardsParent.OnCloseItem();
}

}  // namespace kelvrax
