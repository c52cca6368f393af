// The league: a season a week in which the player fights endless waves for a place among 30. This is the game's picture
// of it, which follows the clock and asks the server again when a new phase or a new day has begun, and all that a run
// needs: the team, the start and its price, the waves reached, and the way back into a battle that the game has left.
//   const auto play = co_await ChampionController::TryStart(ChampionStartModeEnum::Free);
//   if (play) StartChampionGame(*play);
// Its phases are the run "league" (data/player/events/EventRun.h).
#pragma once

#include "data/player/Attempts.h"
#include "data/player/slimes/SlimeTeams.h"
#include "modes/league/ChampionDataManager.h"

namespace kelvrax {

NAMED_ENUM(ChampionStatus, None, Playing = 10, Frozen = 20, Settlement = 30, Rewarding = 40, Rewarded = 41,
           RewardNone = 42, Closed = 50)

struct ChampionStartPlayVO {  // a run that may begin
    ChampionStartModeEnum StartMode = ChampionStartModeEnum::Free;
    int StartWave = 1, BestWave = 0;  // BestWave: of the season, before it
    std::vector<int> TowerIds;
};

class ChampionController {
public:
    static constexpr int QuickStartLimitWave = 10, QuickStartReducedWave = 5;

    // ---- the season
    static const SeasonTimeDetailInfoResp* RefreshedCache();  // as it is now; null: the server hasn't told yet
    static const SeasonTimeInfoDto* Current();                // null: there is none
    static const SeasonTimeInfoDto* Next();
    static ChampionStatus Status();
    static bool InGroup();
    static ChampionStaticConfigDto Config();  // runs left, with one that never began, and what they cost
    static Attempts Runs();                   // the same, by what the next one costs; Tomorrow: gems
    static std::int64_t PlayEndSec();         // until then the server takes waves of the current season
    struct Countdown {
        std::string label;              // a term behind "Home/"; empty: there is nothing to wait for
        std::int64_t from = 0, to = 0;  // Unix seconds
    };
    static Countdown GetEndInStrAndCountDown();

    static engine::Task<bool> GetDetail();                                     // whether the server has answered
    static engine::Task<std::shared_ptr<ChampionGameConfig>> GetGameConfig();  // the group's enemies; null: no answer
    static engine::Task<std::optional<std::vector<ChampionUserHisDto>>> GetHistory();

    static bool HasLeagueRedPoint();
    static bool IsOpenCurrentDialog();  // the season has begun, and the player hasn't been told
    static bool SetChampionshipStartStatus();

    // ---- the team, one for each season
    static int TeamSize();  // as many as the season asks for, or as the player has for it
    static std::vector<MultiTowerSelectDataDto> SlimeSelections();
    static void SetSlimeSelections(const std::vector<MultiTowerSelectDataDto>& team);
    static std::vector<int> GetCheckedSlimeSelection();  // throws when nobody is chosen
    static bool CheckFightSlimes(bool popErr);           // the team may fight
    static bool CheckSlime(int towerId, bool popError);  // the season's rules let this slime fight

    // ---- a run
    enum class MatchResult { Matched, AlreadyInGroup, NoAnswer, NotNow };
    struct Match {
        MatchResult result;
        ChampionStartPlayVO play;
    };
    static engine::Task<Match> MatchAndPlay(bool ignoreTmpBuff = false);  // joins a group; that is the first run, too
    // What it costs is held now and taken by SetStartSuccess. None: the player knows why.
    static engine::Task<std::optional<ChampionStartPlayVO>> TryStart(ChampionStartModeEnum mode, int quickWave = 1);
    static bool IsStartOpen(ChampionStartModeEnum mode);  // the server may have counted one that never began
    static void SetStartSuccess(ChampionStartModeEnum mode, int wavesBefore);  // the battle stands
    static bool CanQuickStart();
    static int GetMaxWave();

    // This wave comes next: those before it count, and `run` tells how to go on with it. The summary is made when that
    // is the season's best.
    static void RecordWave(ChampionStartModeEnum mode, int wave, ChampionRecordDo run,
                           const std::function<ChampionSummaryDto()>& summary);
    static const ChampionRecordDo* GetRecordData();        // null: no battle was left
    static const ChampionRecordDo* CheckCrashAndResume();  // the same, if it can still go on; else it is forgotten
    static void SetSettled() { ChampionRecordDataManager::SetSettled(); }
    static void DeleteRecordGameData() { ChampionRecordDataManager::DeleteGameData(); }

    // The season's best wave goes to the server, now or later. 0: it knows; ErrorUploadFailedSettled: too late.
    static engine::Task<int> SyncMaxWave();
    static engine::Task<int> CheckAndSyncMaxWave();
    static engine::Task<std::optional<std::vector<RewardsDto>>> ClaimRewards();  // given already

    static bool IgnoreTmpBuff();  // this run does without the fountain's blessings for a while
    static void SetIgnoreTmpBuff(bool ignore);
    // Those that help in this run. None: it does without, or the fountain has never given any.
    static std::optional<std::vector<ChampionBuffHis>> GetTmpBuff();
};

}  // namespace kelvrax
