// The ways to the battle pass, and its forms.
#include "commerce/passes/DiamondFundController.h"
#include "commerce/passes/HomePassUltimate.h"
#include "commerce/passes/PassReports.h"
#include "data/player/GameInfo.h"
#include "data/player/events/EventRun.h"
#include "data/player/wheels/WheelController.h"
#include "framework/text/NumberUtil.h"
#include "home/tabs/HomeBottomTab.h"
#include "ui/Ask.h"
#include "ui/OpenUIForm.h"
#include "ui/events/EventForm.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/HomeLink.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

class HomeBattlePass2 final : public EventForm<std::optional<UIPassUltimateParam>> {
    UI_NODE(HomePassUltimate, passForm);

    std::string Event() const override { return "pass"; }
    void OnOpen() override {
        // EventForm::OnOpen comes after the page has read the pass, and the report goes out last.
        // The hub shows the same page and calls OpenPass itself.
        passForm.OpenPass();
        EventForm::OnOpen();
        ReportPassOpened();
    }
    void OnClose() override { HomeBottomTab::CheckNextPop("Battle Pass"); }
};
REGISTER_FORM(HomeBattlePass2);

class PropsItem final : public ItemView<WheelProbabilityDto> {
    UI_NODE(Label, rewardName);
    UI_NODE(Label, probability);

    void OnShow() override {
        rewardName.SetTerm("Home/" + Data().Row->Describe);
        probability.SetText(NumberUtil::formatPercent(Data().Probability));
    }
};
REGISTER_ITEM(PropsItem);

class PassUltimateExtraRate final : public Form<int> {
    UI_NODE(List<WheelProbabilityDto>, probabilityItem);

    void OnOpen() override {
        probabilityItem.Clear();
        // A prize whose row holds no rewards gets no line, so the percentages on show need not add
        // up to a hundred.
        for (const WheelProbabilityDto& prize : WheelController::GetWheelProbability(Param()))
            if (!prize.Row->Rewards.empty()) probabilityItem.Add(prize);
    }
};
REGISTER_FORM(PassUltimateExtraRate);

// What is special about this pass only the server knows.
Task<> OpenBattlePass(std::optional<DiamondFundController::Stage> fund = {}) {
    // Without a running pass nothing is asked of the server: the hub opens for the funds alone, or
    // nothing opens.
    if (!BattlePassController::HasActiveBattlePass()) {
        if (DiamondFundController::CanOpenHub()) DiamondFundController::OpenBattlePassUi(fund);
        co_return;
    }
    // The version is taken before the wait, so the answer is stored under the number it was asked
    // for. It has to be stored before the page opens, because the page's header reads it. Without
    // an answer nothing opens.
    const BattlePassApi::Version version{GameInfo::Get().PassGroupConfigId};
    const auto settings = co_await Ask(BattlePassApi::FindPassRewardsByVersion(version));
    if (!settings) co_return;
    PassSettings.Set(version.versionNo, *settings);
    DiamondFundController::OpenBattlePassUi(fund);
}

REGISTER_HOME_LINK(BattlePass, "BattlePass", [] { OpenBattlePass().Start(); });

class BattlePassUnlockHandler final : public SpecialUnlockHandler {
    bool IsShown() override {
        // The same two conditions let OpenBattlePass open something. If they part, the icon may
        // stand there and lead nowhere.
        return BattlePassController::HasActiveBattlePass() || DiamondFundController::CanOpenHub();
    }
    std::string DotName() const override { return "battlePass"; }
    void Refresh(HomeIconButton& icon) override { icon.SetEndTime(Runs::Find("pass").EndsAt()); }
    bool PreOpenForm(HomeIconButton&, bool) override {
        // Rewards of the pass go before those of the funds. With none in the pass, the first fund
        // that has something to take is opened; with none there either, no fund is asked for.
        const bool hasPassReward = PassUltimateController::HasCanCliamRewards();
        OpenBattlePass(hasPassReward ? std::nullopt : DiamondFundController::TryGetFirstClaimableFund()).Start();
        return false;
    }
};
REGISTER_HOME_ICON(BattlePassUnlockHandler, "Common", 9);

}  // namespace
}  // namespace kelvrax
