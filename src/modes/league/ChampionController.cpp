/*
 * Keeps the server's last answer about the league and works out from it and the server's time
 * which phase the season is in, which runs are left and when the phase ends. GetDetail() fetches
 * an answer, and Keep() puts it into Season and the player's storage. Readers go through
 * RefreshedCache(), which first moves on to the next season if its time has come. The start, a new
 * day, the watched phases and a check every 30 seconds lead to fresh requests. Pointers from
 * Current() and Next() reach into that answer, so don't hold them across a wait.
 */
#include "modes/league/ChampionController.h"

#include "data/player/Dots.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/Value.h"
#include "data/player/events/EventRun.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/CrossDayComponent.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/storage/StoreNowOrLater.h"
#include "modes/league/ChampionRecords.h"
#include "modes/league/LeagueReports.h"

namespace kelvrax {
namespace {

using engine::Task;

const Value<bool> StartShown{"uiForm.championship.start.show."};  // by season

double Now() {
    return ServerTimeComponent::GetServerTimeTotalSeconds();
}

// What the whole league shares while the game runs: the last answer, the enemies of the player's
// group and the season already announced. known is empty until the first answer.
struct Season : engine::Singleton<Season> {
    std::optional<SeasonTimeDetailInfoResp> known;
    std::shared_ptr<ChampionGameConfig> enemies;
    std::int64_t announced = 0;  // also while nothing can be stored
    engine::Routines work;

private:
    void InitData() override {  // each day brings a run
        CrossDayComponent::Instance().AddCrossDayAction("league", [] {
            // Without an earlier answer a new day asks for nothing; CatchUp() sees to that case.
            if (Instance().known) Instance().work.Start(Renew());
        });
    }
    static Task<> Renew() { co_await ChampionController::GetDetail(); }
};

template <class T>
const T* Get(const std::optional<T>& value) {
    return value ? &*value : nullptr;
}

// What nobody has announced is announced now.
void Check(std::optional<SeasonTimeInfoDto>& season) {
    // A start of 0 stands for no season at all, and every later check relies on it being gone.
    if (season && season->startTs == 0) season.reset();
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    // A missing or future time becomes now, a past one stays: at 1000, none and 1500 both give
    // 1000, while 800 is kept. Afterwards showTs is always set, which the countdown to the next
    // league relies on.
    if (season) season->showTs = std::min(season->showTs.value_or(now), now);
}

// ---- what the server says

void Keep(SeasonTimeDetailInfoResp told) {
    Check(told.currentSeasonTime);
    Check(told.nextSeasonTime);
    auto& group = told.groupInfoDto;
    // The player's own entry also comes outside the group, and that one replaces the group's
    // before both are stored.
    if (group && told.championUserInfoDto) group->playerOwnInfo = told.championUserInfoDto;
    const auto store = [&] {
        KeyValueDataManager::SetUserType(static_cast<int>(told.userType));
        // Without a group or a current season the stored record is cleared, so an old one can't
        // pass for the present.
        if (!group || !told.currentSeasonTime) return ChampionDataManager::ClearLatestData();
        ChampionDataManager::SaveRankInfo(*group);
        ChampionDataManager::UpdateLocalData(*group);
    };
    // The page shows what was told also while it can't be stored; the next answer brings it again.
    PlayerWork::GoOn([&] { DBComponent::DoSaveInTrans(store, false); });
    // Must follow the storing, because store reads told by reference and the move empties it.
    Season::Instance().known = std::move(told);
    Fire(DotsChanged{});
}

// The server's count of express tickets holds. It may be older than what has just been won or used here, so the balance
// itself is asked for, which knows its age.
bool HasOtherTickets(const SeasonTimeDetailInfoResp& told) {
    const auto count = told.staticConfig ? told.staticConfig->quickStartCount : std::nullopt;
    return count && *count != MaterialDataManager::GetMaterialCount(EnumMaterial::ExpressTicket);
}

// The answer is kept before the tickets are asked for. The result tells only whether the detail
// came; how the ticket request ends doesn't change it.
Task<bool> AskForDetail() {
    const SeasonAsk ask{ChampionRemoteApi::Channel(), Texts::Language()};
    const auto answer = co_await ChampionRemoteApi::GetSeasonDetail(ask);
    if (!answer) co_return false;
    Keep(*answer);
    if (HasOtherTickets(*answer)) {
        std::vector<int> tickets(1, EnumMaterial::ExpressTicket);
        co_await MaterialSync::Instance().FetchRemoteMaterial(std::move(tickets));
    }
    co_return true;
}

// ---- its phases

std::string_view PhaseName(ChampionStatus status) {
    return rec::NameOf(status);
}

// Describes the season as a run whose phases each carry their end in milliseconds: playing lasts
// until the freeze, the freeze until the settlement. Without a current season the next one is
// watched, so its start isn't missed.
EventRun LeagueRun() {
    const SeasonTimeInfoDto* season = ChampionController::Current();
    if (!season) season = ChampionController::Next();
    if (!season) return {};
    return {std::to_string(season->championId),
            season->startTs,
            {{PhaseName(ChampionStatus::Playing), season->FrozeAtSec() * 1000},
             {PhaseName(ChampionStatus::Frozen), season->SettleAtSec() * 1000},
             {PhaseName(ChampionStatus::Settlement), season->RewardAtSec() * 1000},
             {PhaseName(ChampionStatus::Rewarding), season->EndAtSec() * 1000}}};
}

Task<> Renew() {
    co_await ChampionController::GetDetail();
}

const RunSource league("league", LeagueRun, Renew);
const Dot due("league", ChampionController::HasLeagueRedPoint);

// Features that open later ask when they do.
Task<> Load() {
    if (!MemberDataManager::IsUnlocked("League")) co_return;
    const bool answered = co_await ChampionController::GetDetail();
    // The stored wave is dropped only after an answer, since without one the phase may be unknown
    // or out of date.
    if (answered && ChampionController::Status() != ChampionStatus::Playing) LeagueReports::DeleteLeagueWorldWaveDto();
    // A battle that the game has left counts so far, whether the player returns to it or not.
    if (answered && !ChampionRecords::IsOver()) co_await ChampionController::SyncMaxWave();
}
const StartStep load(StartTurn::Loads, "the league", Load);

// What the start has missed without a connection, or a battle's end
Task<> CatchUp() {
    // With no answer yet the whole start is repeated. Otherwise only the best wave is checked and
    // sent.
    if (!ChampionController::RefreshedCache()) co_return co_await Load();
    co_await ChampionController::CheckAndSyncMaxWave();
}
// Adds up real time and starts a round once 30 s have passed. The first comes 30 s in, not at
// once, because the start has its own request.
const bool catchingUp = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Pause = 30;  // s
    if ((waited += frame.real) < Pause) return;
    waited = 0;
    Season::Instance().work.Start(CatchUp());
});

}  // namespace

// Brings the answer up to the present before anyone reads it. A season past its end goes together
// with its group, and the next one moves up once it starts. Both can happen in one call. The next
// season never replaces a current one that hasn't ended.
const SeasonTimeDetailInfoResp* ChampionController::RefreshedCache() {
    auto& known = Season::Instance().known;
    if (!known) return nullptr;
    auto &current = known->currentSeasonTime, &next = known->nextSeasonTime;
    if (current && Now() > static_cast<double>(current->EndAtSec())) {
        current.reset();
        known->groupInfoDto.reset();
    }
    // The exchange empties next, so the same season can't be both current and next.
    if (!current && next && Now() >= static_cast<double>(next->StartAtSec())) current = std::exchange(next, {});
    return &*known;
}

const SeasonTimeInfoDto* ChampionController::Current() {
    const auto* known = RefreshedCache();
    return known ? Get(known->currentSeasonTime) : nullptr;
}

const SeasonTimeInfoDto* ChampionController::Next() {
    const auto* known = RefreshedCache();
    return known ? Get(known->nextSeasonTime) : nullptr;
}

ChampionStatus ChampionController::Status() {
    const SeasonTimeInfoDto* season = Current();
    if (!season) return ChampionStatus::None;
    const auto isAfter = [](std::int64_t moment) { return Now() > static_cast<double>(moment); };
    // The moments are tested from the latest to the earliest, so the first one passed names the
    // phase. Five seconds after the settlement began, the reward time isn't reached and the result
    // is Settlement.
    if (isAfter(season->RewardAtSec())) {
        const MemberChampionDO* mine = ChampionDataManager::Last();
        // The stored record may belong to an earlier season, so its id has to match. Players
        // without a match, or whose type isn't Normal, have nothing to claim.
        const bool hasPlayed = mine && mine->ChampionId == season->championId;
        if (!hasPlayed || RefreshedCache()->userType != UserBlockType::Normal) return ChampionStatus::RewardNone;
        return mine->GotRewards ? ChampionStatus::Rewarded : ChampionStatus::Rewarding;
    }
    return isAfter(season->SettleAtSec())  ? ChampionStatus::Settlement
           : isAfter(season->FrozeAtSec()) ? ChampionStatus::Frozen
           : isAfter(season->StartAtSec()) ? ChampionStatus::Playing
                                           : ChampionStatus::None;
}

bool ChampionController::InGroup() {
    const SeasonTimeInfoDto* season = Current();
    const MemberChampionDO* mine = ChampionDataManager::Last();
    return season && mine && mine->ChampionId == season->championId && Status() != ChampionStatus::None;
}

ChampionStaticConfigDto ChampionController::Config() {
    const auto* known = RefreshedCache();
    auto runs = known && known->staticConfig ? *known->staticConfig : ChampionStaticConfigDto();
    // A start that is open here counts as at least one run: a count of 0 becomes 1, a count of 2
    // stays 2.
    if (IsStartOpen(ChampionStartModeEnum::Free)) runs.freeCount = std::max(runs.freeCount, 1);
    if (IsStartOpen(ChampionStartModeEnum::Ad)) runs.adCount = std::max(runs.adCount, 1);
    // Must come last, or the lines above could offer a run while no season is on.
    if (Status() == ChampionStatus::None) runs.freeCount = runs.adCount = 0;
    return runs;
}

Attempts ChampionController::Runs() {
    return {.left = Config().freeCount, .free = 1, .adverts = Config().adCount, .advertsADay = 1};
}

// Play may end some minutes after the settlement begins: a grace of 5 adds 300 seconds. Without a
// season it is 0.
std::int64_t ChampionController::PlayEndSec() {
    return Current() ? Current()->SettleAtSec() + Config().playGraceMinute * 60 : 0;
}

ChampionController::Countdown ChampionController::GetEndInStrAndCountDown() {
    const SeasonTimeInfoDto *season = Current(), *next = Next();
    switch (Status()) {
        case ChampionStatus::Playing:
        case ChampionStatus::Frozen:
            // Once frozen, only members of a group still see the time running out; for the others
            // the game is locked. Both count from the start to the settlement.
            return {Status() == ChampionStatus::Playing || InGroup() ? "Ends in:" : "Game Locked:",
                    season->StartAtSec(), season->SettleAtSec()};
        case ChampionStatus::Settlement:
            return {"Settlement Timer:", season->SettleAtSec(), season->RewardAtSec()};
        case ChampionStatus::Rewarding:
        case ChampionStatus::Rewarded:
        case ChampionStatus::RewardNone:
            return {"Claim Timer:", season->RewardAtSec(), season->EndAtSec()};
        default:
            if (!next) return {};
            // showTs is in milliseconds, the countdown in seconds. It runs from the announcement
            // to the start.
            return {"Next league begins:", *next->showTs / 1000, next->StartAtSec()};
    }
}

// Tries a second time at once if the first request fails. If both fail the old answer stays in
// use.
Task<bool> ChampionController::GetDetail() {
    bool answered = co_await AskForDetail();
    if (!answered) answered = co_await AskForDetail();
    Runs::Find("league");  // from now on its phases are watched, or whether there is an answer
    co_return answered;
}

Task<std::shared_ptr<ChampionGameConfig>> ChampionController::GetGameConfig() {
    const MemberChampionDO* mine = ChampionDataManager::Last();
    if (!mine) {
        engine::Log::Error("GetGameConfig failed, still not in group.");
        co_return nullptr;
    }
    auto& enemies = Season::Instance().enemies;
    // The enemies belong to one array, so they are fetched again when the player's record names
    // another, or when the list kept is empty.
    if (enemies && enemies->ArrayId == mine->ArrayId && !enemies->enemyConfig.empty()) co_return enemies;
    const ArrayAsk ask{mine->ArrayId, ChampionRemoteApi::Channel()};
    auto answer = co_await ChampionRemoteApi::GetGameConfig(ask);
    if (!answer) answer = co_await ChampionRemoteApi::GetGameConfig(ask);
    if (!answer) co_return nullptr;
    enemies = std::make_shared<ChampionGameConfig>(*answer);
    // Taken from the request, not from mine, because the stored record may have changed during the
    // wait.
    enemies->ArrayId = ask.arrayId;
    co_return enemies;
}

// No value means that the request failed; an empty list means that there is no history.
Task<std::optional<std::vector<ChampionUserHisDto>>> ChampionController::GetHistory() {
    const HistoryAsk ask{ChampionRemoteApi::FileTime(), ChampionRemoteApi::Channel()};
    const auto answer = co_await ChampionRemoteApi::GetHistory(ask);
    if (!answer) co_return std::nullopt;
    co_return *answer;
}

// The dot asks for action: a reward to claim, a free run, or for a member of a group a quick start
// with a ticket in hand. Runs that need an advert don't light it.
bool ChampionController::HasLeagueRedPoint() {
    if (!MemberDataManager::IsUnlocked("League") || !RefreshedCache()) return false;
    if (Status() == ChampionStatus::Rewarding) return true;
    if (Status() != ChampionStatus::Playing) return false;
    return Config().freeCount > 0 ||
           (InGroup() && CanQuickStart() && MaterialDataManager::GetMaterialCount(EnumMaterial::ExpressTicket) > 0);
}

// Both marks must be missing. The one in memory holds for this session even if the stored one
// hasn't been written yet.
bool ChampionController::IsOpenCurrentDialog() {
    return Status() == ChampionStatus::Playing && Season::Instance().announced != Current()->championId &&
           !StartShown.Get(Current()->championId);
}

bool ChampionController::SetChampionshipStartStatus() {
    if (!Current()) return false;
    // Set before the storing, which may come later, so the dialog doesn't open again in between.
    Season::Instance().announced = Current()->championId;
    StoreNowOrLater([season = Current()->championId] { StartShown.Set(season, true); });
    return true;
}

}  // namespace kelvrax
