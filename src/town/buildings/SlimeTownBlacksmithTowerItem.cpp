// The blacksmith's house. Whoever enters it for the first time is shown around.
#include "data/player/GuideSpines.h"
#include "heroes/equipment/BlacksmithNavigationController.h"
#include "town/SlimeTownView.h"
#include "ui/guide/PointAt.h"
#include "ui/guide/Say.h"

namespace kelvrax {
namespace {

// As long as this entry is in the player's record the tour is due; ShowAround removes it as its
// last step.
constexpr const char* FirstVisit = "Blacksmith";

Task<> Explain(const char* text, int expression, const char* width) {
    UIGuideParam line{.ModelEnum = "SlimeTown",
                      .Text = text,
                      .SlimeExpression = expression,
                      .TextWidthEnum = width,
                      .TEXT_WIDTH = 850};
    return Say(std::move(line), EnumUIForm::SlimeTownGuide);
}

class SlimeTownBlacksmithTowerItem final : public TownBuilding {
    UI_NODE(Button, enterBlacksmith);

    void OnInit() override {
        TownBuilding::OnInit();
        Entrance(enterBlacksmith, [] { BlacksmithNavigationController::Instance().OpenBlacksmith(true); });
    }
    // Comes at each show of the built house and after each level gained, so guide_ keeps a tour
    // under way from being started a second time.
    void OnBuilt() override {
        const std::vector<std::string> guides = MemberDataManager::GetMemberGuideAnimRecord();
        if (!guide_ && std::ranges::find(guides, FirstVisit) != guides.end()) guide_ = Run(ShowAround());
    }
    Task<> ShowAround();

    Ref<engine::Routine> guide_;
};
REGISTER_ITEM(SlimeTownBlacksmithTowerItem);

// Until the end it stays due: who leaves earlier is led here again.
Task<> SlimeTownBlacksmithTowerItem::ShowAround() {
    co_await engine::Frames(2);  // above his page, should the player have come for that; any other is seen first
    const auto isTownSeen = [] { return HasUIForm(EnumUIForm::BlacksmithInfo) || SlimeTownView::IsInFront(); };
    co_await engine::Until(isTownSeen);
    co_await Explain("Congratulations, hero! You have unlocked the Slime-exclusive Blacksmith.", 2, "BlacksmithGuide1");
    // If his page is already open, the step that points at the entrance is skipped.
    if (!HasUIForm(EnumUIForm::BlacksmithInfo)) {
        ShowToolBtn();
        co_await PointAt(enterBlacksmith);
    }
    // The Ref turns empty when the page is closed. It is therefore tested again after each wait,
    // before the next step relies on the page; a player who closes it early ends the tour here
    // with the record untouched.
    const Ref<engine::UIForm> page = GetUIForm(EnumUIForm::BlacksmithInfo);
    if (!page) co_return;
    co_await Explain("Here, you can use forging and equipment materials to craft gear for specific slots.", 0,
                     "BlacksmithGuide2");
    if (!page) co_return;
    co_await PointAt(page->Bind<Button>("btnSwitchToDismantle"));
    if (!page) co_return;
    co_await Explain("Here, you can dismantle equipment to obtain forging materials and equipment rune.", 0,
                     "BlacksmithGuide3");
    // Nothing is tested after the last text, so closing the page while it is shown still counts as
    // having seen the tour.
    MemberDataManager::RemoveMemberGuideAnimRecord(FirstVisit);
}

}  // namespace
}  // namespace kelvrax
