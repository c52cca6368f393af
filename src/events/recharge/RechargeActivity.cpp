// The top-up event: gifts for what was paid since it began.
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/offers/RechargeActivityController.h"
#include "events/recharge/TopUpItem.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

using Activity = RechargeActivityController;

class TopUpIcon final : public SpecialUnlockHandler {
    std::optional<bool> CanUnlock() override {
        if (!IsShown()) return false;
        // Empty, not true: this class only ever says no, when the event isn't on.
        return {};
    }
    bool IsShown() override { return Runs::Find(Activity::Event).IsOn(); }
    std::string DotName() const override { return "topUp"; }
    void Refresh(HomeIconButton& icon) override { icon.SetEndTime(Activity::Panel().endTime); }
};
REGISTER_HOME_ICON(TopUpIcon, "Common", 2004);

Task<std::vector<RewardsDto>> ClaimReward(std::int32_t id, std::vector<RewardsDto> chosen) {
    const auto& tiers = Activity::Panel().itemList;
    const auto tier = std::ranges::find(tiers, id, &RechargeActivityItemDto::configId);
    // A tier that is no longer in the panel counts as over, too. Past the check below, tier can be
    // dereferenced.
    const bool isOver = !Runs::Find(Activity::Event).IsOn() || tier == tiers.end();
    if (isOver || Activity::IsClaiming()) {
        ShowTip(isOver ? "活动已结束，请刷新" : "活动正在刷新，请稍后重试");
        co_return std::vector<RewardsDto>();
    }
    std::vector<RewardsDto> goods;
    // Without a choice the goods stay empty. The iterator points into the panel's list, which may
    // change during a wait, so it is used only before the first one.
    if (!chosen.empty()) goods = OptionalRewardBuilder::GoodsOf(TopUpRow{*tier}.Gift(), chosen);
    const auto claimed = co_await Activity::Claim(id, goods);
    if (!claimed) {
        ShowTipText(fmt::format("{}{}", Texts::Get("领取失败，请重试，错误码："), claimed.Code()));
        co_await Activity::Refresh();
    }
    co_return claimed.Rewards;
}

class RechargeActivity final : public EventForm<> {
    UI_NODE(List<TopUpRow>, topUpContent);
    UI_NODE(TimerWrapper, txtLeft);

    std::string Event() const override { return Activity::Event; }
    void OnOpen() override { Run(Begin()); }
    Task<> Begin() {
        if (!Runs::Find(Event()).IsOn()) co_await Activity::Refresh();  // it may have begun just now
        // Comes after the refresh above, or a run that has just begun would still look as if it
        // were off. The form then opens with the data at hand, and the second refresh brings the
        // newest.
        EventForm::OnOpen();
        co_await Activity::Refresh();
    }
    void OnRefresh() override {
        const RechargeActivityPanel& panel = Activity::Panel();
        // The 1 is the event in TopUpRow::Gift: tier 3 gets bag 9,100,003 here, apart from
        // 9,000,003 under the default event 0.
        topUpContent.Show(TopUpRow::Of(panel.itemList, panel.totalCharge, ClaimReward, 1));
        txtLeft.SetEndAt(panel.endTime);
    }
};
REGISTER_FORM(RechargeActivity);

}  // namespace
}  // namespace kelvrax
