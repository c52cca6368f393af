/*
 * Picks the first recorded guide that fits the player's situation and runs it: a line is said,
 * then a mask is laid around the tab or button to tap. HomePopups asks StartNext between its
 * popups and waits for IsOver before it shows more. The records in MemberDataManager decide the
 * order and last from one visit to the next, so a guide of several stages replaces or removes its
 * own record as it goes. Other features enter through the static methods, which find the home by
 * its instance.
 */
#include "home/popups/HomeGuides.h"

#include <algorithm>
#include <array>

#include "data/player/GuideSpines.h"
#include "data/player/MemberInfo.h"
#include "data/player/events/EventRun.h"
#include "framework/AppMetricaUtility.h"
#include "home/icons/HomeModelIcon.h"
#include "home/tabs/HomeBottomTab.h"
#include "home/worlds/HomeWorldSelect.h"
#include "ui/OpenUIForm.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/guide/PointAt.h"
#include "ui/guide/Say.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

void Report(const char* name, int number) {
    ReportEvent("tutorial", {{"step_name", std::string(name)}, {"step_number", number}});
}

Task<> ShowArena() {
    UIGuideParam qualified{.ModelEnum = "Arena",
                           .Text = "Congratulations! You have qualified to enter the Slime Arena!",
                           .TextWidthEnum = "PvpGuideOne",
                           .TEXT_WIDTH = 750};
    co_await Say(std::move(qualified));
    if (HomeModelIcon* home = HomeModelIcon::Instance()) co_await PointAt(home->ArenaButton());
    MemberDataManager::RemoveMemberGuideAnimRecord("Arena");  // else who finds it closed is led there again and again
}

}  // namespace

// Both are asked, as a guide's routine doesn't wait for the tap: LeadTo ends right after PointAt,
// while the mask is still open.
bool HomeGuides::IsOver() const {
    return !guiding_ && !GuideMaskNode::IsOpen();
}

// One that belongs elsewhere, or to another difficulty, keeps none behind it waiting.
bool HomeGuides::StartNext() {
    // Stops at the first guide that begins, so the order of the records is the order of
    // precedence. One that returns false stays recorded and is tried again next time.
    return std::ranges::any_of(MemberDataManager::GetMemberGuideAnimRecord(),
                               [this](const std::string& guide) { return Start(guide); });
}

// True tells HomePopups that a guide has taken over and that it should stop presenting. A name
// without a case here, such as "League", gives false and lets the next record have its turn.
bool HomeGuides::Start(const std::string& guide) {
    const std::string& difficulty = MemberInfo::Get().DifficultyMode;
    if (guide == "Talents") return Begin(ShowTalents());
    if (guide == "Shop") return StartShop();
    if (guide == "Slime") {
        Report("19_narrative_4", 19);
        return Begin(
            LeadTo(HomeTab::Slimes,
                   {"Slime", "It's time to teach you the real way to become stronger. Follow me!", "SlimeOne"}));
    }
    if (guide == "Equip") {
        Report("15_equip_window", 15);
        PointAt(HomeTab::Equipment);
        return true;
    }
    if (guide == "Idle Reward") return PointAtIdleRewards();
    // The two stages exclude each other by difficulty: ShowHardMode leaves "SlimeHard_Enter"
    // behind, which begins only once the player has switched to "Hard".
    if (guide == "SlimeHard" && difficulty == "Normal") return Begin(ShowHardMode());
    if (guide == "SlimeHard_Enter" && difficulty == "Hard") return Begin(ShowShadowlands());
    if (guide == "Artifacts")
        return Begin(LeadTo(HomeTab::Shop, {"Artifacts",
                                            "The ancient artifact has finally descended. Touch it to awaken its "
                                            "dormant power!",
                                            "ArtifactOne"}));
    if (guide == "ArtifactsEquip") {
        PointAt(HomeTab::Equipment);
        return true;
    }
    // Without a current arena run there is nothing to enter, so the record waits until there is
    // one.
    if (guide == "Arena" && !Runs::Find("arena").id.empty()) return Begin(ShowArena());
    return false;
}

// The result is true in any case, so that Start can return it directly. The routine belongs to the
// tabs; guiding_ is what IsOver looks at.
bool HomeGuides::Begin(Task<> guide) {
    guiding_ = tabs_.Run(std::move(guide));
    return true;
}

Task<> HomeGuides::Say(Line line) {
    UIGuideParam said{.ModelEnum = std::move(line.guide),
                      .Text = std::move(line.text),
                      .TextWidthEnum = std::move(line.width),
                      .TEXT_WIDTH = line.textWidth};
    // Qualified, because inside the class the plain name would find this method again.
    return kelvrax::Say(std::move(said));
}

void HomeGuides::PointAt(HomeTab tab) {
    // Nothing is pointed at when the player is already on the tab or can't open it yet.
    if (tabs_.Current() != tab && !tabs_.IsLocked(tab)) GuideMaskNode::CreateRectangleMask(&tabs_.ButtonOf(tab));
}

Task<> HomeGuides::LeadTo(HomeTab tab, Line line) {
    co_await Say(std::move(line));
    PointAt(tab);
}

Task<> HomeGuides::ShowTalents() {
    Report("07_narrative_2", 7);
    // Set before the first line, so that ReGoHome knows of this guide from its very start.
    atTalents_ = true;
    const Line trouble{"Talents", "Just a minor setback, don't lose heart! I'll show you the way to become stronger!",
                       "TalentsOne", 850};
    co_await Say(trouble);
    PointAt(HomeTab::Talents);
    Report("08_talant_window", 8);
}

bool HomeGuides::PointAtIdleRewards() {
    constexpr int IdleRewards = 4;
    HomeModelIcon* home = HomeModelIcon::Instance();
    HomeIconButton* icon = home ? home->FindUnlockModuleButton(IdleRewards) : nullptr;
    if (icon) icon->AlterGuide(true);
    return false;  // it keeps nobody from anything
}

Task<> HomeGuides::ShowHardMode() {
    const Line darkSide{"SlimeHard", "Young hero, your power has already touched the dark side of the world.",
                        "SlimeHardOne"};
    co_await Say(darkSide);
    // Changed between the two lines: once the first has been said, the next stage is recorded,
    // even if the player leaves during the second. It goes in front, so StartNext tries it before
    // the other guides.
    std::vector<std::string> guides = MemberDataManager::GetMemberGuideAnimRecord();
    std::erase(guides, "SlimeHard");
    guides.insert(guides.begin(), "SlimeHard_Enter");
    MemberDataManager::SetMemberGuideAnimRecord(guides);
    const Line follow{"SlimeHard", "Follow me, it's time to show you the real world.", "SlimeHardTwo"};
    co_await Say(follow);
    if (const HomeWorldSelect* worlds = HomeWorldSelect::Instance())
        GuideMaskNode::CreateRectangleMask(&worlds->DifficultyButton());
}

Task<> HomeGuides::ShowShadowlands() {
    // Removed before anything is said, so these lines aren't repeated if the player leaves
    // halfway.
    MemberDataManager::RemoveMemberGuideAnimRecord("SlimeHard_Enter");
    const Line shadows{"SlimeHard", "This is the hidden Shadowlands, where all enemies unleash their full power.",
                       "SlimeHardThree"};
    co_await Say(shadows);
    const Line retreat{"SlimeHard",
                       "If you find the enemies too strong, you can return to the previous world to gather strength.",
                       "SlimeHardFour"};
    co_await Say(retreat);
    // Present ended when this guide began, so the modules still due need a new round. That round
    // waits in IsFree until this routine is over.
    tabs_.Popups().Decide({});
}

// Works only while "Shop" is still recorded, the tab is open and the player is on another one.
// Otherwise it returns false and changes nothing.
bool HomeGuides::StartShop() {
    if (tabs_.IsLocked(HomeTab::Shop) || tabs_.Current() == HomeTab::Shop ||
        !Records<&GuideSpines::GuideSpine>::Has("Shop"))
        return false;
    // Must come before PointAt: it closes the mask of the talents' guide, and would otherwise
    // close the new one.
    ReGoHome();
    Report("12_shop_window", 12);
    PointAt(HomeTab::Shop);
    return true;
}

// Presents a module of the equipment's tab, then leads there.
void HomeGuides::LeadToEquip(std::string module, Line line) {
    HomeBottomTab* tabs = HomeBottomTab::Instance();
    if (!tabs) return;
    OpenUIForm(
        EnumUIForm::UnlockModule,
        UnlockUIFormParam{.UnlockEnum = std::move(module), .OnCompleted = [tabs = Ref<HomeBottomTab>(tabs), line] {
                              // The form may be completed long after it was opened, so the tabs
                              // are held by a Ref and asked for again; if the home is gone,
                              // nothing follows.
                              if (tabs) tabs->Run(tabs->Popups().Guides().LeadTo(HomeTab::Equipment, line));
                          }});
}

void HomeGuides::OpenGuideToEquip() {
    LeadToEquip("Equip",
                {"Shop", "It seems that you have acquired an excellent equipment. Lets try it on!", "ShopOne", 730});
}

void HomeGuides::OpenGuideArtifactToEquip() {
    LeadToEquip("ArtifactEquip", {"Artifacts",
                                  "Congrats! You got a powerful artifact. Let me teach you how to harness "
                                  "its power.",
                                  "ArtifactTwo"});
}

void HomeGuides::ReGoHome() {
    HomeBottomTab* tabs = HomeBottomTab::Instance();
    // The flag is taken and cleared in one step, so only the first call after the talents' guide
    // closes a mask. Later calls leave alone whatever another guide has opened.
    if (!tabs || !std::exchange(tabs->Popups().Guides().atTalents_, false)) return;
    GuideMaskNode::CloseGuideMask();
}

}  // namespace kelvrax
