// The battle pass and the diamond funds on one page, a tab for each.
#include "commerce/passes/HomeDiamondFund.h"
#include "commerce/passes/HomePassUltimate.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "framework/events/PurchaseEvents.h"
#include "home/tabs/HomeBottomTab.h"
#include "ui/Form.h"
#include "ui/home/DotView.h"
#include "ui/home/TellLock.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

using Funds = DiamondFundController;

// One number runs through the whole form: 0 is the pass, 1 to 3 are the funds as DiamondFundType
// counts them. SelectTab alone decides what is visible, and a fund's page is built when its tab is
// first chosen.
class HomeDiamondFundHub final : public Form<std::optional<UIPassUltimateParam>> {
    using Page = List<Funds::Stage>;
    static constexpr int PassTab = 0, Dragon = 3;  // a fund's tab has its number

    UI_NODE(Button, btnTabPass);
    UI_NODE(Button, btnTabTalent);
    UI_NODE(Button, btnTabChapter);
    UI_NODE(Button, btnTabDragon);
    UI_NODE(Node, passContent);
    UI_NODE(HomePassUltimate, passForm);
    UI_NODE(Page, talentContent);
    UI_NODE(Page, chapterContent);
    UI_NODE(Page, dragonContent);
    UI_NODE(Node, dragonLockNode);
    UI_NODE(DotView, passRed);
    UI_NODE(DotView, talentRed);
    UI_NODE(DotView, chapterRed);
    UI_NODE(DotView, dragonRed);

    // The order is part of the logic: a tab's place here is its number, and a fund's page stands
    // one place lower than its tab. Tab 3 belongs to pages_[2].
    const std::array<Button*, 4> tabs_{&btnTabPass, &btnTabTalent, &btnTabChapter, &btnTabDragon};
    const std::array<Page*, 3> pages_{&talentContent, &chapterContent, &dragonContent};

    void OnInit() override {
        for (int tab = 0; tab < std::ssize(tabs_); ++tab)
            Click(*tabs_[static_cast<std::size_t>(tab)], [this, tab] { return SelectTab(tab); });
        passRed.Follow("battlePass.rewards");
        talentRed.Follow("battlePass.fund1");
        chapterRed.Follow("battlePass.fund2");
        dragonRed.Follow("battlePass.fund3");
    }
    void OnOpen() override {
        // All tabs follow the switch for the funds, then the pass's tab is set by itself. With the
        // funds off, it is the only one that can remain.
        for (Button* tab : tabs_) tab->GetNode().SetActive(Funds::IsFundEnabled);
        btnTabPass.GetNode().SetActive(BattlePassController::HasActiveBattlePass());
        RefreshDragonTabState();
        On<PurchaseDiamondFundEventArgs>([this](const auto&) { RefreshDragonTabState(); });
        // SelectTab fills only an empty page. Left full, a page would keep the stage of the last
        // opening and ignore the one asked for now.
        for (Page* page : pages_) page->Clear();
        const bool isForFund = Funds::IsFundEnabled && Param() && Param()->InitialFundType;
        // The fund asked for may refuse, as the dragon one does while locked. The form then falls
        // back to the pass, or to the talent fund if no pass is running.
        if (!isForFund || !SelectTab(static_cast<int>(*Param()->InitialFundType))) SelectTab(PassTab);
        passForm.OpenPass();  // what isn't seen has no rows to scroll to
    }
    void OnClose() override { HomeBottomTab::CheckNextPop("Battle Pass"); }

    bool SelectTab(int tab) {
        const bool hasPass = BattlePassController::HasActiveBattlePass();
        if (!Funds::IsFundEnabled) tab = PassTab;
        if (Funds::IsFundEnabled && tab == PassTab && !hasPass) tab = static_cast<int>(DiamondFundType::Talent);
        // Leaves before anything has been switched, so a press on the locked tab keeps the present
        // page. The order matters: the number must have its final value by now.
        if (tab == Dragon && !Funds::IsDragonLairFundUnlocked()) return TellLock(Funds::DragonLairFundModelEnum);
        passContent.SetActive(tab == PassTab && hasPass);
        for (int other = 0; other < std::ssize(tabs_); ++other)
            Markup::SetOn(tabs_[static_cast<std::size_t>(other)]->GetNode(), other == tab);
        for (int fund = 1; fund <= std::ssize(pages_); ++fund) {
            Page& page = *pages_[static_cast<std::size_t>(fund - 1)];
            page.GetNode().SetActive(fund == tab);
            // Built once for each opening. Going to another tab and back keeps the stage the
            // player had picked.
            if (fund == tab && page.Count() == 0) page.Show(std::vector{FirstOf(static_cast<DiamondFundType>(fund))});
        }
        return true;
    }
    // Only the fund that was asked for begins at the requested stage; the others begin at 1.
    Funds::Stage FirstOf(DiamondFundType fund) const {
        const bool isAsked = Param() && Param()->InitialFundType == fund;
        return {fund, isAsked ? Param()->InitialFundStage : 1};
    }
    // The lock only greys the tab. It can still be pressed, and SelectTab then tells what is
    // missing. Run again after a purchase, since that may change the lock.
    void RefreshDragonTabState() {
        const bool isLocked = Funds::IsFundEnabled && !Funds::IsDragonLairFundUnlocked();
        Markup::Set(btnTabDragon.GetNode(), "grey", isLocked ? "1" : "0");
        dragonLockNode.SetActive(isLocked);
    }
};
REGISTER_FORM(HomeDiamondFundHub);

}  // namespace
}  // namespace kelvrax
