/*
 * Leads the player through the first visit, as one coroutine that the town starts when it opens.
 * It runs only if the player's guide record holds the mark, and takes the mark off at the start.
 * After three lines of text BuildTower has the player rebuild the tower, waiting on its status in
 * SlimeTownService rather than on any button, and the closing lines follow.
 */
#include "town/TownGuide.h"

#include "data/player/GuideSpines.h"
#include "data/player/offers/OfferRecords.h"
#include "town/SlimeTownView.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/guide/PointAt.h"
#include "ui/guide/Say.h"

namespace kelvrax {
namespace {

using namespace SlimeTownStatusEnum;

constexpr const char* Mark = "Slime Village";

Task<> Tell(const char* text, int expression, const char* width, float textWidth) {
    // Not a coroutine itself, it just passes on the task of Say, so awaiting Tell waits for the
    // line to be done.
    UIGuideParam line{.ModelEnum = "SlimeTown",
                      .Text = text,
                      .SlimeExpression = expression,
                      .TextWidthEnum = width,
                      .TEXT_WIDTH = textWidth};
    return Say(std::move(line), EnumUIForm::SlimeTownGuide);
}

// Catches every touch, until the guide is further or ends with the town.
struct Cover {
    Cover() { GuideMaskNode::CreateMaskClick([] {}); }
    ~Cover() { GuideMaskNode::CloseGuideMask(); }
};

// The first construction is free and done while the guide speaks.
Task<> BuildTower(SlimeTownView& town) {
    // Must stay a compile-time constant: the lambdas below use it without capturing it.
    const int tower = SlimeTownId::TowerOfTheWise;
    TownBuilding* building = town.FindBuilding(tower);
    // With no such building on show, or one no longer locked, there is nothing to build, and Start
    // goes on with its next line.
    if (!building || SlimeTownService::GetBuilding(tower).TownStatus != LOCK) co_return;
    co_await PointAt(building->BuildButton());
    {
        const Cover cover;  // who closed the window now would be praised for a tower in ruins
        co_await engine::RealSeconds(0.6f);
    }
    // Looked up only after the pause that follows the tap on the build button.
    engine::UIForm* form = GetUIForm(EnumUIForm::BuildingUnlock);
    if (!form) co_return;
    co_await Tell("By using Magic Crystals obtained from battles, you can rebuild and upgrade it.", 0,
                  "SlimeTownGuide4", 850);
    // Tested again, as the form may have closed during the speech. Then nothing is pointed at, and
    // the wait below simply lasts until construction has begun.
    Button* build = form->Shown() ? form->Find<Button>("freeBtn") : nullptr;
    if (build) co_await PointAt(*build);
    // Any status but LOCK will do, so it makes no difference which button of the form began the
    // work.
    const auto isUnderWay = [] { return SlimeTownService::GetBuilding(tower).TownStatus != LOCK; };
    co_await engine::Until(isUnderWay);
    {
        const Cover cover;  // who left now would miss the rest
        // Being under way isn't enough here: the praise in Start should come only when the tower
        // stands.
        const auto stands = [] { return SlimeTownService::IsBuilt(tower); };
        co_await engine::Until(stands);
    }
    co_await engine::RealSeconds(1);
}

}  // namespace

Task<> TownGuide::Start(SlimeTownView& town) {
    const std::vector<std::string> guides = MemberDataManager::GetMemberGuideAnimRecord();
    if (std::ranges::find(guides, Mark) == guides.end()) co_return;
    // Removed before the first line, so a guide that is broken off, or a town opened again
    // meanwhile, doesn't start it from the beginning.
    MemberDataManager::RemoveMemberGuideAnimRecord(Mark);
    co_await Tell("Young hero, welcome to Slime Village, once the home of all slimes!", 2, "SlimeTownGuide1", 850);
    co_await Tell("But not long ago, Slime Village was invaded by vile humans and now lies in ruins.", 0,
                  "SlimeTownGuide2", 825);
    co_await Tell("To rebuild our home swiftly, I need your help! Start with my workshop-the Tower of the Wise.", 1,
                  "SlimeTownGuide3", 785);
    co_await BuildTower(town);
    co_await Tell("Congratulations! We have successfully rebuilt the Tower of the Wise!", 2, "SlimeTownGuide5", 850);
    co_await Tell("With the tower's help, we can uncover more building ruins and gradually rebuild our home!", 2,
                  "SlimeTownGuide6", 850);
    co_await Tell("Look! We've discovered two new buildings!", 0, "SlimeTownGuide7", 785);
    co_await Tell(
        "Hurry and gather more magic crystals to upgrade the buildings! One day, we will restore Slime Village to its "
        "former glory!",
        2, "SlimeTownGuide8", 785);
}

}  // namespace kelvrax
