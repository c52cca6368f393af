/*
 * Holds the game's copy of the player's arena season and answers what the arena needs to know
 * about phase, rank, rewards and battles. Server data comes in by three ways: SetCachedUserArchive
 * replaces everything, SetSeason refreshes what the schedule carries, and Settle applies the
 * result of a battle; each ends by firing DotsChanged. known_ tells whether the player's own part
 * has arrived, and guards the remembered rank and offers against being written from defaults. What
 * is kept with the player is filed under the season, so it reads as empty once another season
 * begins.
 */
#include "modes/arena/ArenaSeason.h"

#include <set>

#include "data/player/Dots.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/CrossDayComponent.h"
#include "framework/StartStep.h"
#include "framework/events/ArenaEvents.h"
#include "framework/text/NumberUtil.h"
#include "modes/arena/ArenaPass.h"
#include "modes/arena/ArenaReports.h"
#include "modes/arena/ArenaTickets.h"

namespace kelvrax {
namespace {

// One entry, by what it belongs to: with another season it is gone.
template <class T>
class Latest {
public:
    consteval explicit Latest(const char* key) : value_(key) {}
    // An entry filed under another key reads as T{}, that is 0 or an empty list.
    T Get(const std::string& of) const {
        const auto stored = value_.Get();
        const auto found = stored.find(of);
        return found == stored.end() ? T{} : found->second;
    }
    // Writes a map with this one entry, which drops the others: after a Set for "ArenaId8",
    // nothing is left of "ArenaId7".
    void Set(const std::string& of, const T& now) const { value_.Set({{of, now}}); }

private:
    Value<std::map<std::string, T>> value_;
};

const Latest<std::int32_t> LastRank{"pvp.rank.last"}, LastLevel{"pvp.rank.last.level"};
const Latest<std::vector<std::int64_t>> Offered{"pvp.matchable.players.id"};
const PerSeason<ArenaSeason::Slimes> Sent{"pvp.slm.select"};

// The result tells only whether the request succeeded. A successful answer without a season is
// still true and leaves the present data as it is.
engine::Task<bool> AskForSeason() {
    const auto answer = co_await PvpGameApi::GetCurrentSeasonInfo();
    if (answer && *answer) ArenaSeason::Instance().SetSeason(**answer);
    co_return bool(answer);
}
engine::Task<> Renew() {
    co_await AskForSeason();
}

const RunSource runs(
    "arena", [] { return ArenaSeason::Instance().Run(); }, Renew);

const StartStep season(StartTurn::Loads, "the arena's season", [] {
    // Registered before the first request, so the daily renewal is in place even if that request
    // fails.
    CrossDayComponent::Instance().AddCrossDayAction("arena", [] { Renew().Start(); });  // new free battles
    return AskForSeason();
});

const Dot dot("arena", [] {
    const ArenaSeason& arena = ArenaSeason::Instance();
    if (KeyValueDataManager::IsVipPlus() || !MemberDataManager::IsUnlocked("Arena")) return false;
    return arena.CanPvpBattle() || arena.HasClaimableRankReward() || ArenaPass::Rewards().HasReward();
});

}  // namespace

void ArenaSeason::InitData() {
    heard_ = engine::Events::Subscribe<ArenaBattleEventArgs>(
        [this](const ArenaBattleEventArgs& battle) { Settle(*battle.result); });
}

// Sends the player's present power along. The cached data is replaced only if the answer has
// content; otherwise it stays and the caller has just the code to go by.
engine::Task<int> ArenaSeason::InitUserArchive() {
    const PvpGameApi::Power ask{static_cast<std::int64_t>(MemberInfo::Get().FightingCapacity)};
    const auto answer = co_await PvpGameApi::InitUserArchive(ask);
    if (answer && *answer) Instance().SetCachedUserArchive(**answer);
    co_return answer.Code();
}

// Parts the server left out become defaults, so an empty answer resets the season and the player's
// archive. Report is skipped then, or default points would overwrite the stored rating.
void ArenaSeason::SetCachedUserArchive(InitUserArchiveResp told) {
    told_ = std::move(told);
    season_ = told_.arenaSchedule.value_or(ArenaSchedule{});
    archive_ = told_.arenaUserArchive.value_or(ArenaUserArchive{});
    known_ = told_.arenaUserArchive.has_value();
    if (known_) Report();
    Fire(DotsChanged{});
}

void ArenaSeason::SetSeason(ArenaSchedule season) {
    // Has to come before season_ is overwritten, because ArenaId() reads from it. With another id
    // the old rank, rewards and known_ are dropped; with the same id, whatever the schedule does
    // not carry is kept.
    if (season.arenaId != ArenaId()) SetCachedUserArchive({});
    season_ = std::move(season);
    archive_.points = season_.points;
    archive_.presetSlimeDefender = season_.presetSlimeDefender;
    archive_.presetEquipDefender = season_.presetEquipDefender;
    archive_.presetRuneDefender = season_.presetRuneDefender;
    told_.remainingFreeBattleCount = season_.remainingFreeBattleCount;
    told_.passPoint = season_.passPoint;
    told_.highestClaimedRankLevel = season_.highestClaimedRankLevel;
    told_.availableRankLevel = season_.availableRankLevel;
    Fire(DotsChanged{});
}

// ---- the season

EventRun ArenaSeason::Run() const {
    // Id 0 stands for no season and gives an empty run.
    if (ArenaId() == 0) return {};
    return {
        std::to_string(ArenaId()),
        season_.battleStartTime,
        {{Battle, season_.battleEndTime}, {Freeze, season_.freezeEndTime}, {Settlement, season_.settlementEndTime}}};
}

std::string_view ArenaSeason::TimeText(bool isEntry) const {
    const std::string_view phase = Phase();
    if (phase == Battle || (phase == Freeze && isEntry)) return "Ends in:";
    if (phase == Freeze) return "Game Locked:";
    return phase == Settlement ? "Settlement Timer:" : "";
}

// ---- the player's arena

RankArenaEnum ArenaSeason::EnumOf(const std::optional<ArenaConfigRank>& rank) {
    auto arena = RankArenaEnum::BedrockArena;
    if (rank) rec::SetText(rec::TypeOf<RankArenaEnum>(), &arena, rank->rankArenaEnum);
    return arena;
}

std::string ArenaSeason::IconOf(RankArenaEnum arena) {
    return fmt::format("arena.{}", static_cast<int>(arena));
}

// From 100 to 250 points, a player with 160 is at 60 / 150 = 0.4. An empty or reversed range gives
// 0 instead of a division by zero, and points outside the range are clamped.
float ArenaSeason::CurrentRankPointSlider() const {
    if (!told_.rankConfig) return 0;
    const auto from = static_cast<float>(told_.rankConfig->minPoints),
               to = static_cast<float>(told_.rankConfig->maxPoints);
    return from < to ? std::clamp((static_cast<float>(CurrentPoints()) - from) / (to - from), 0.f, 1.f) : 0;
}

std::string ArenaSeason::CurrentRankPointProgressText() const {
    if (!told_.rankConfig) return {};
    // Both numbers count from the start of the rank: 160 points between 100 and 250 are 60 of 150.
    const auto above = [from = told_.rankConfig->minPoints](std::int64_t points) {
        return NumberUtil::Short(static_cast<double>(points - from));
    };
    return above(CurrentPoints()) + " / " + above(told_.rankConfig->maxPoints);
}

// ---- battles

bool ArenaSeason::CanPvpBattle() const {
    return IsInBattlePeriod() && ArenaTickets::GetAvailableTicketCount() > 0;
}

// Runs for each ArenaBattleEventArgs through the subscription made in InitData. The answer brings
// new totals, not differences, so they are assigned and not added.
void ArenaSeason::Settle(const UpdateBattleResultResp& result) {
    archive_.points = result.currentPoints;
    archive_.highestPoints = std::max(archive_.highestPoints, archive_.points);
    archive_.rank = result.currentRank;
    // The two configs change together, so the next rank always belongs to the current one. Without
    // a current config in the answer, both stay.
    if (result.attackerRankConfig) {
        told_.rankConfig = result.attackerRankConfig;
        told_.nextRankConfig = result.nextRankConfig;
    }
    // Only ever rises: falling from level 5 to 4 leaves the reward for 5 claimable.
    told_.availableRankLevel = std::max(told_.availableRankLevel, result.currentRank);
    // A missing claim status means 0, while missing pass points on the next line mean unchanged.
    told_.firstVictoryClaimStatus = result.firstVictoryClaimStatus.value_or(0);
    told_.passPoint = result.passPoint.value_or(told_.passPoint);
    Report();
    Fire(DotsChanged{});
}

void ArenaSeason::Report() const {
    ArenaReports::SetArenaRatingGlobal(CurrentPoints());
    ArenaReports::SetArenaLeagueGlobal(CurrentRankLevel());
}

// ---- what is kept with the player

std::string ArenaSeason::SeasonKey() const {
    return fmt::format("ArenaId{}", ArenaId());
}
// Includes the arena as well as the season, so offers stored under this key are no longer found
// once the player changes arena.
std::string ArenaSeason::RankKey() const {
    return fmt::format("ArenaId{}_CurrentRank{}", ArenaId(), told_.rankConfig ? told_.rankConfig->rankArenaEnum : "");
}

RankArenaEnum ArenaSeason::LastRankEnum() const {
    return static_cast<RankArenaEnum>(LastRank.Get(SeasonKey()));
}
int ArenaSeason::LastRankLevel() const {
    return LastLevel.Get(SeasonKey());
}
void ArenaSeason::RememberRank() {
    // Without the player's data the rank would be a default, and storing it would make the next
    // comparison show a change that never took place.
    if (!known_) return;
    LastRank.Set(SeasonKey(), static_cast<std::int32_t>(CurrentRankEnum()));
    LastLevel.Set(SeasonKey(), CurrentRankLevel());
}

ArenaSeason::Slimes ArenaSeason::SlimeSelections() const {
    const Slimes slimes = Sent.Get(ArenaId());
    // The stored choice is dropped whole, not shortened: four slimes where three may fight give
    // none.
    return static_cast<int>(slimes.size()) > DeployableSlimeCount() ? Slimes{} : slimes;
}
void ArenaSeason::SetSlimeSelections(const Slimes& slimes) {
    if (ArenaId() != 0 && static_cast<int>(slimes.size()) <= DeployableSlimeCount()) Sent.Set(ArenaId(), slimes);
}

std::vector<std::int64_t> ArenaSeason::MatchablePlayersId() const {
    return Offered.Get(RankKey());
}
void ArenaSeason::SetMatchablePlayersId(const std::vector<std::int64_t>& members) {
    constexpr std::size_t MaxRounds = 5;
    if (!known_) return;
    // Rounds live in memory only, while the latest is also stored. A sixth round pushes out the
    // oldest.
    rounds_.push_back(members);
    if (rounds_.size() > MaxRounds) rounds_.erase(rounds_.begin());
    Offered.Set(RankKey(), members);
}
std::vector<std::int64_t> ArenaSeason::GetExcludedPlayerIds() const {
    std::vector<std::int64_t> all;
    // The set finds duplicates and the vector keeps the order: rounds 1, 2 and 2, 3 give 1, 2, 3.
    std::set<std::int64_t> known;
    for (const auto& round : rounds_)
        for (const std::int64_t member : round)
            if (known.insert(member).second) all.push_back(member);
    return all;
}

}  // namespace kelvrax
