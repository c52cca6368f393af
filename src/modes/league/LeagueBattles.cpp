/*
 * Turns a choice made on the league's page into a change of scene. A fresh start and a resumed
 * battle both take the enemies from ChampionController, lay the current season's rules over them
 * and end in Enter, which packs it all into one event and fires it through the transition. A test
 * battle asks the server for enemies and rules itself and joins the others at Enter. Resuming
 * depends on the record of the interrupted battle, which stays until the player declines it here
 * or other code clears it.
 */
#include "modes/league/LeagueBattles.h"

#include "data/player/tasks/Deeds.h"
#include "engine/app/Events.h"
#include "framework/events/NavigationEvents.h"
#include "modes/league/ChampionRecords.h"
#include "modes/league/LeagueReports.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax::LeagueBattles {
namespace {

using Mode = ChampionStartModeEnum;

// Scenes go by the season's slime count: one gives 701, two 702, three or more 703. With no season
// known it is 701.
int GetSceneId(const SeasonTimeInfoDto* season) {
    constexpr int ForOne = 701;
    return ForOne + (season ? std::min(season->GetSlimeCount(), 3) - 1 : 0);
}

// The season's rules come with the enemies.
ChampionGameConfig WithRules(ChampionGameConfig enemies) {
    const SeasonTimeInfoDto* season = ChampionController::Current();
    enemies.WorldEffectConfig = season && season->effects ? *season->effects : ChampionWorldEffectConfig();
    return enemies;
}

// The lambda keeps its own copy of the arguments, so they outlive this call however late the
// transition runs it.
void Enter(ChampionGameConfig enemies, const ChampionStartPlayVO& play, std::int64_t silver = 0) {
    const ChangeSceneEventArgs to{.SceneId = GetSceneId(ChampionController::Current()),
                                  .CurrentWorldId = 1,
                                  .FightTowerIdList = play.TowerIds,
                                  .gameMode = GameMode::Champion,
                                  .IsChampion = true,
                                  .ChampionGameConfig = std::make_shared<ChampionGameConfigDto>(std::move(enemies)),
                                  .StartMode = static_cast<int>(play.StartMode),
                                  .StartWave = play.StartWave,
                                  .BestWave = play.BestWave,
                                  .SilverCoins = silver};
    CATransition::Show([to] { engine::Fire(to); });
}

// False: the enemies aren't known.
Task<bool> StartChampionGameByCrash() {
    const auto enemies = co_await ChampionController::GetGameConfig();
    // Looked up after the wait, so the pointer isn't held while the task is suspended. No record
    // means there is nothing left to resume, which counts as done: false would make OfferToResume
    // ask again.
    const ChampionRecordDo* left = ChampionController::GetRecordData();
    if (!left) co_return true;
    if (!enemies) co_return false;
    ChampionController::SetIgnoreTmpBuff(left->IgnoreTmpBuff);
    ChampionGameConfig config = WithRules(*enemies);
    // Has to follow WithRules, which replaces the whole WorldEffectConfig and would wipe the saved
    // state of the effects.
    config.WorldEffectConfig.StatusData = left->EffectData;
    Enter(std::move(config), {Mode::ResumeAfterCrash, left->StartWave, left->MaxWave, left->SlimeIds},
          left->SilverCount);
    co_return true;
}

}  // namespace

Task<> StartChampionGame(ChampionStartPlayVO play) {
    const auto enemies = co_await ChampionController::GetGameConfig();
    if (!enemies) {
        ShowNoAnswer();
        co_return;
    }
    LeagueReports::league_action_start_battle(play.StartMode, enemies->ArrayId, enemies->rankName, play.BestWave);
    Did(Deed::League);
    Enter(WithRules(*enemies), play);
}

// Asks again after each failed start, for as long as a record is there. A battle that began
// returns at once and skips the sync below; declining deletes the record and goes on to it.
Task<> OfferToResume() {
    while (ChampionController::CheckCrashAndResume()) {
        const bool goesOn = co_await AskForTap(
            "Friendly Reminder", "You have a league match in progress. Would you like to return to the game?",
            "Confirm", "Cancel", EnumUIForm::GetTimeFailed);
        if (!goesOn) {
            ChampionController::DeleteRecordGameData();
            break;
        }
        const bool began = co_await StartChampionGameByCrash();
        if (began) co_return;
        ShowNoAnswer();
    }
    // What was reached counts, as at a battle's end.
    if (!ChampionRecords::IsOver()) co_await ChampionController::SyncMaxWave();
}

Task<> TestBattle(std::int64_t arrayId) {
    // An id of 0 stands for no group. The team is checked before the server is asked.
    if (arrayId == 0 || !ChampionController::CheckFightSlimes(true)) co_return;
    const ArrayAsk ask{arrayId, ChampionRemoteApi::Channel()};
    const auto enemies = co_await ChampionRemoteApi::GetGameConfig(ask);
    const auto rules = co_await ChampionRemoteApi::GetEffectConfigByArrayId(ask);
    if (!enemies) co_return;
    ChampionGameConfig config = *enemies;
    config.WorldEffectConfig = *rules;
    Enter(std::move(config), {Mode::Test, 0, 0, ChampionController::GetCheckedSlimeSelection()});
}

}  // namespace kelvrax::LeagueBattles
