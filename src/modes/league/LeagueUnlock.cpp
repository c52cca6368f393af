// A season has begun: its badge shows, and flies to the button that leads to the league. The first time a guide points
// at that.
#include "data/player/GuideSpines.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Session.h"
#include "engine/motion/Tween.h"
#include "framework/StartStep.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "home/popups/HomePopups.h"
#include "home/worlds/HomeWorldSelect.h"
#include "modes/league/ChampionController.h"
#include "modes/league/ChampionDefinitions.h"
#include "modes/league/LeagueGuide.h"
#include "modes/league/LeagueReports.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/guide/Say.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

using engine::Tween;

Task<> LeadToLeague() {
    UIGuideParam open{.ModelEnum = "League",
                      .Text =
                          "The Slime League is now open!Join the battle every Wednesday and Saturday,so go and "
                          "fight!",
                      .SlimeExpression = 2,
                      .TextWidthEnum = "LeagueOne",
                      .TEXT_WIDTH = 750};
    co_await Say(std::move(open));
    // Asked for only after the speech has ended, since the home page may be gone by then; in that
    // case no mask is made.
    if (const HomeWorldSelect* worlds = HomeWorldSelect::Instance())
        GuideMaskNode::CreateRectangleMask(&worlds->ModeButton());
}

// Opens with the level's name, plays Present and closes by itself. Closing, and not the end of the
// animation, decides whether the guide follows.
class LeagueUnlock final : public Form<std::string> {  // the league's level, "Bronze"
    UI_NODE(Node, mainAnim);
    UI_NODE(Node, levelIcon);
    UI_NODE(Node, LevelIconNode);
    UI_NODE(Label, levelText);
    UI_NODE(Node, title);

    void OnOpen() override {
        // A name that is no rank falls back to Bronze, so the page has a badge to show in any
        // case.
        const RankEnum level = rec::FromName<RankEnum>(Param()).value_or(RankEnum::Bronze);
        PlaySound(EnumSound::tf_Remind);
        ChampionDefinitions::ShowRankIcon(LevelIconNode, level);
        ChampionDefinitions::ShowLevelName(levelText, level);
        Run(Present());  // first: whatever fails, the page closes by itself
        ChampionController::SetChampionshipStartStatus();
        // The level is captured by value because this may run after the page has closed.
        StoreNowOrLater([level] { LeagueReports::Begin(level); });
    }

    // The badge, its name and the title fade in, stand, and then the badge alone flies to the
    // league button. The fades are not awaited, so the 1.5 seconds include the first sixth. With
    // the flight it takes about 1.83 seconds, all in real time.
    Task<> Present() {
        constexpr float Arrive = 1.0f / 6, Shows = 1.5f, Flight = 1.0f / 3, Small = 0.4f;
        const HomeWorldSelect* worlds = HomeWorldSelect::Instance();
        mainAnim.SetActive(true);
        // Undoes what an earlier flight leaves behind, a badge scaled to 0.4 and moved to the
        // button.
        levelIcon.SetScale(1);
        levelIcon.MakeFrame().anchored = {};
        for (Node* part : {&levelIcon, &levelText.GetNode(), &title}) {
            part->SetAlpha(0);
            Tween::Fade(*part, 1, Arrive).SetRealTime();
        }
        co_await engine::RealSeconds(Shows);
        // Without the home page there is no button to fly to, and the page just closes.
        if (worlds) {
            for (Node* part : {&levelText.GetNode(), &title}) Tween::Fade(*part, 0, Arrive).SetRealTime();
            mainAnim.SetActive(false);
            Tween::Scale(levelIcon, Small, Flight).SetRealTime();
            Tween::Move(levelIcon, worlds->ModeButton().WorldPosition(), Flight).SetRealTime();
            // Scaling and moving run side by side for the same time, so one wait covers both
            // before the page closes.
            co_await engine::RealSeconds(Flight);
        }
        Close("");
    }

    void OnClose() override {
        const bool isWaiting = Records<&GuideSpines::GuideSpine>::Has("League");
        // If the season isn't being played, the record stays, and the guide can still come at a
        // later closing.
        if (!isWaiting || ChampionController::Status() != ChampionStatus::Playing) return;
        // Removed before the guide starts, so that it comes once even if the player breaks it off.
        StoreNowOrLater([] { MemberDataManager::RemoveMemberGuideAnimRecord("League"); });
        HomePopups::WaitFor(LeadToLeague().Start());
    }
};
REGISTER_FORM(LeagueUnlock);

// The detail is awaited first, because whether the guide is due is to be judged on the fresh
// answer. Both the home news and the unlock handler come through here.
Task<> LearnOfLeague() {
    co_await ChampionController::GetDetail();
    if (LeagueGuide::IsDue()) LeagueGuide::Unlock();
}

// Comes when the player is at home, and nothing else does.
struct LeagueNews : engine::Singleton<LeagueNews> {
    // Each wait can change the situation, so the conditions for the page are checked only after
    // the last one, when the home popups are free.
    static Task<> Tell() {
        co_await engine::RealSeconds(0.5f);  // others may come now
        if (LeagueGuide::IsDue()) co_await LearnOfLeague();
        co_await engine::Until(HomePopups::IsFree);
        if (!MemberDataManager::IsUnlocked("League") || !ChampionController::IsOpenCurrentDialog()) co_return;
        const auto& own = ChampionController::RefreshedCache()->championUserInfoDto;
        // The level travels as its name, which OnOpen turns back into a rank. A player without an
        // own entry yet starts at Bronze.
        OpenUIForm(EnumUIForm::LeagueUnlock, std::string(rec::NameOf(own ? own->Level() : RankEnum::Bronze)));
    }

private:
    // Every such event at home starts Tell anew; its checks decide whether anything is shown.
    void InitData() override {
        home_ = engine::Events::Subscribe<PopHomeDailyEventArgs>(
            [this](const PopHomeDailyEventArgs&) { telling_.Start(Tell()); });
    }
    engine::Routines telling_;
    engine::Subscription home_;
};
// Nothing else here asks for the instance, so without this step nobody would listen for the home
// event.
const StartStep news(StartTurn::Loads, "the league's news", [] { LeagueNews::Instance(); });

class LeagueUnlockHandler final : public SpecialUnlockHandler {
    // Starts the task without waiting for it, as this override is no coroutine itself.
    void HandleUnlock() override { LearnOfLeague().Start(); }
};
REGISTER_HOME_ICON(LeagueUnlockHandler, "Common", 38);

}  // namespace
}  // namespace kelvrax
