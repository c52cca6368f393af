// The end of a league battle: the wave reached, which the server hears of if it is the season's best.
#include "battle/results/ResultForm.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "modes/league/ChampionController.h"
#include "modes/league/ChampionDefinitions.h"
#include "modes/league/ChampionLevelControl.h"
#include "modes/league/LeagueReports.h"
#include "ui/CATransition.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

constexpr int LeagueHome = 700;

// Shows the result once, on opening, and may then keep asking about the upload while the player
// reads it. Both buttons lead back to the league's scene.
class LeagueGameOver final : public Form<ModeResult> {
    UI_NODE(Button, btnClose);
    UI_NODE(Button, tabBtn);
    UI_NODE(Node, Bg);
    UI_NODE(Node, NewBg);
    UI_NODE(Node, newLabel);
    UI_NODE(Node, huizhangIcon);
    UI_NODE(Label, levelText);
    UI_NODE(Label, waveNum);
    UI_NODE(Node, timeOutTip);

    void OnInit() override {
        for (Button* close : {&btnClose, &tabBtn}) Click(*close, &LeagueGameOver::OnCloseClick);
    }
    void OnOpen() override {
        // The battle may have run at another speed; the result is shown at normal speed.
        engine::Clock::SetSpeed(1);
        SoundExtension::PlaySound(EnumSound::tf_NoLadder);
        // Null if the level is gone or isn't a league level. There is nothing to show then, so the
        // form closes straight into the league's scene.
        const auto* level = dynamic_cast<const ChampionLevelControl*>(Param().level.Get());
        if (!level) return OnCloseClick();
        Show(*level);
        // Reports the season's best including this battle: with a best of 12, reaching wave 9
        // reports 12 and reaching 14 reports 14.
        LeagueReports::league_action_end_battle(level->CurRankEnum(),
                                                std::max(level->BestWave(), level->CurrentWaveIndex()));
        LeagueReports::stage_level_finish(*Param().level);
        // A battle that ran past its time isn't uploaded from here; the player sees timeOutTip
        // instead.
        if (!level->HasTimeOut()) Run(SyncMaxWave());
        std::vector<RevealStep> steps{{1, "titleText"}, {8, "huizhangIcon"}, {10, "levelText"}, {15, "waveLabel"},
                                      {15, "waveNum"},  {15, "waveLabelBg"}, {24, "btnClose"},  {24, "tabBtn"}};
        // These two steps need the same conditions as in Show, which switches the nodes on.
        if (level->CurrentWaveIndex() > level->BestWave()) steps.push_back({17, "newLabel"});
        if (level->HasTimeOut()) steps.push_back({20, "timeOutTip"});
        RevealInSteps(*this, steps);
        // Moves the guide on from "start a battle" to "League2", which LeagueGuide explains on the
        // league's page. It does so just when League1 is the first step waiting, so later battles
        // change nothing.
        const std::vector<std::string> guide = ChampionDataManager::GetLeagueGuideStepRecord();
        if (!guide.empty() && guide.front() == "League1")
            StoreNowOrLater([] { ChampionDataManager::UpdateMemberGuideStepRecord("League1", "League2"); });
    }
    void Show(const ChampionLevelControl& level) {
        const int wave = level.CurrentWaveIndex();
        // Equalling the best isn't a new one: with a best of 12, wave 12 keeps the plain
        // background and wave 13 brings the new one.
        const bool isNew = wave > level.BestWave();
        Bg.SetActive(!isNew);
        for (Node* node : {&NewBg, &newLabel}) node->SetActive(isNew);
        timeOutTip.SetActive(level.HasTimeOut());
        waveNum.SetText(fmt::format("<color=#{}>{}</color>", isNew ? "FFEE79" : "FFFBDD", wave));
        ChampionDefinitions::ShowLevelName(levelText, level.CurRankEnum());
        ChampionDefinitions::ShowRankIcon(huizhangIcon, level.CurRankEnum());
        ShowTeam(*this, level.Team().TowerIdList());
    }

    // What can't be sent now stays marked, and goes with the next look at the season.
    Task<> SyncMaxWave() {
        // Ends on success, on a refusal because the season is already settled, or when the player
        // declines another try. Other codes lead to the question.
        for (bool again = true; again;) {
            int code = 0;
            {
                // Lives in a block of its own so that the waiting display is gone before
                // AskToRetry puts its question.
                const NetWait wait;
                code = co_await ChampionController::SyncMaxWave();
            }
            if (code == ChampionRemoteApi::ErrorUploadFailedSettled) timeOutTip.SetActive(true);
            if (code == 0 || code == ChampionRemoteApi::ErrorUploadFailedSettled) co_return;
            again = co_await AskToRetry();
        }
    }

    void OnCloseClick() override {
        Close();
        CATransition::Show([] { Fire(ChangeSceneEventArgs{.SceneId = LeagueHome, .CurrentWorldId = 1}); });
    }
};
REGISTER_FORM(LeagueGameOver);

}  // namespace
}  // namespace kelvrax
