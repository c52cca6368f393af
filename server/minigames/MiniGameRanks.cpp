// The rankings of the mini-games' runs. A third of the neighbours plays with in each run; they collect points whenever
// they play. When a run has ended, letters bring what the places earn.
#include <set>

#include "net/minigames/MiniGameRankApi.h"
#include "server/Calendar.h"
#include "server/Letters.h"
#include "server/Members.h"
#include "server/Serve.h"
#include "server/guild/Guilds.h"
#include "server/minigames/MiniGames.h"
#include "server/people/Describe.h"

namespace kelvrax::server {
namespace {

using Config = MiniGameDetailInfoResp;

constexpr const char* Settled = "miniGameSettled";  // by run: the place at its end

struct GameRun {
    std::string track;
    int id = 0;  // new for each run, also among the games
    DateTime start, end;
    // Must look like MiniGames::RunKey, since the scores are stored under that key.
    std::string Key() const { return fmt::format("{}.{}", track, id); }
};

// By the week of its opening; none: no game ran then.
std::optional<GameRun> FindRun(int id) {
    const Calendar& calendar = Calendar::Get();
    // Id 1 is the week of 1 January 2024 and id 3 that of 15 January. The week only tells where to
    // search; calendar.Id decides which run it is.
    const DateTime week =
        DateTime(std::chrono::sys_days(std::chrono::year(2024) / 1 / 1)) + std::chrono::days(7 * (id - 1));
    for (const MiniGameKeys& game : AllMiniGameKeys)
        for (const Calendar::Run& run : calendar.Around(game.run, week))
            if (calendar.Id(game.run, run) == id)
                return GameRun{game.run, id, run.start, run.start + calendar.Length(game.run)};
    return std::nullopt;
}

Config ConfigOf(Caller& caller, const std::string& track) {
    for (Config& config : caller.Configured<std::vector<Config>>("miniGame.getMiniGameConfigs"))
        if (MiniGames::Named(config.miniGameEnum).run == track) return std::move(config);
    throw Refusal(404, "There is no such game");
}

// One run as it stands at the caller's time. Players' points are read once, when the board is
// built; those of neighbours are worked out from their visits whenever they are asked for, and
// aren't stored.
class RunBoard {
public:
    RunBoard(Caller& caller, GameRun run)
        : run_(std::move(run)),
          config_(ConfigOf(caller, run_.track)),
          guilds_(caller),
          players_(caller.AllState().OfEverybody<std::int64_t>(MiniGames::Scores, run_.Key())) {
        constexpr double VisitsOfAWeek = 24;
        // The last reward of the pass sets the pace: if it needs 12000 points, a visit brings
        // about 500. Without a pass the default of 1000 stays.
        if (config_.passRewardDto && !config_.passRewardDto->passRewardList.empty())
            pointsEachVisit_ = config_.passRewardDto->passRewardList.back().point / VisitsOfAWeek;
        constexpr std::size_t Playing = 90;
        std::vector<std::pair<double, std::int64_t>> drawn;
        // The 90 neighbours with the lowest luck play. The key of the run goes into the luck, so
        // each run has its own draw; equal luck is decided by the member's id.
        for (const PlayerCard& who : People().All())
            if (Neighbours::IsMadeUp(who)) drawn.emplace_back(People().Luck(who, {"plays", run_.Key()}), who.memberId);
        std::ranges::sort(drawn);
        // Without the minimum, resize would fill up a shorter list with member 0.
        drawn.resize(std::min(drawn.size(), Playing));
        for (const auto& [luck, member] : drawn) playing_.insert(member);
    }

    // With the caller's own place, however far down.
    Board Ranked(int rows = 100) const {
        return People().Ranked([this](const PlayerCard& who) { return static_cast<double>(Counted(who)); }, rows);
    }
    // Doesn't ask whether a neighbour was drawn to play; Counted does that for the ranking of
    // players.
    std::int64_t PointsOf(const PlayerCard& who) const {  // -1: none yet
        if (!Neighbours::IsMadeUp(who)) {
            const auto found = players_.find(who.memberId);
            return found == players_.end() ? -1 : found->second;
        }
        const std::vector<DateTime> visits = People().Visits(who, run_.start);
        // Visits from the start of the run count, up to but not including its end.
        const auto played = std::ranges::count_if(visits, [this](DateTime at) { return at < run_.end; });
        // Zeal sets neighbours apart: with 500 points a visit, a luck of 0.5 and 10 visits it is
        // 500 * 0.8 * 10 = 4000.
        const double zeal = 0.3 + People().Luck(who, {"zeal", run_.Key()});
        return played == 0 ? -1 : static_cast<std::int64_t>(pointsEachVisit_ * zeal * static_cast<double>(played));
    }
    // Both ends of a band belong to it, bands lacking an end are passed over, and the first that
    // fits wins. An empty text means no prize.
    std::string PrizeFor(int place) const {
        for (const IslandRankingRewardDto& band : config_.rankRewards)
            if (band.lowRank && band.highRank && *band.lowRank <= place && place <= *band.highRank) return band.rewards;
        return "";
    }

    IslandRankInfoDto Row(const Board::Place& place) const {
        const PlayerCard& who = place.who;
        auto row = Described<IslandRankInfoDto>(who);
        row.rank = place.place;
        // The -1 of those without points is for sorting only and is shown as 0.
        row.points = std::max<std::int64_t>(static_cast<std::int64_t>(place.value), 0);
        DescribeSlime(row, People().Slimes(who, 3).front());
        return row;
    }

    const Guilds& AllGuilds() const { return guilds_; }

private:
    const Neighbours& People() const { return guilds_.People(); }
    std::int64_t Counted(const PlayerCard& who) const {
        return !Neighbours::IsMadeUp(who) || playing_.contains(who.memberId) ? PointsOf(who) : -1;
    }

    // The order matters: members are initialised as declared here, and both the configuration and
    // the players' points need run_ first.
    const GameRun run_;
    const Config config_;
    const Guilds guilds_;
    const std::map<std::int64_t, std::int64_t> players_;
    std::set<std::int64_t> playing_;  // of the neighbours
    double pointsEachVisit_ = 1000;
};

GameRun Asked(const MiniGameRankAsk& ask) {
    const auto run = FindRun(ask.cycleId);
    if (!run) throw Refusal(404, "No game has run then");
    return *run;
}

// The caller's row comes apart from the others, so it is there even when the place is below the
// rows shown.
void RankPlayers(const RunBoard& board, std::vector<IslandRankInfoDto>& rows, std::optional<IslandRankInfoDto>& mine) {
    const Board ranked = board.Ranked();
    for (const Board::Place& place : ranked.rows) rows.push_back(board.Row(place));
    mine = board.Row(ranked.mine);
}

MiniGameRankRespDto RankIsland(Caller& caller, const MiniGameRankAsk& ask) {
    MiniGameRankRespDto answer;
    RankPlayers(RunBoard(caller, Asked(ask)), answer.rankList, answer.mine);
    return answer;
}

MiniGameGolfRankRespDto RankAll(Caller& caller, const MiniGameRankAsk& ask) {
    const RunBoard board(caller, Asked(ask));
    MiniGameGolfRankRespDto answer;
    RankPlayers(board, answer.personalRankList, answer.mine);
    std::vector<MiniGameGuildRankInfoDto>& rows = answer.guildRankInfos;
    for (const Guild& guild : board.AllGuilds().All()) {
        MiniGameGuildRankInfoDto& row = rows.emplace_back();
        row.guildId = guild.record.id;
        row.guildName = guild.record.name;
        row.guildLogo = guild.record.logo;
        // A member without points has -1, which must not lower the sum of the guild.
        for (const GuildMemberInfoDto& member : guild.members)
            row.points += std::max<std::int64_t>(board.PointsOf({.memberId = member.memberId}), 0);
    }
    // Guilds with equal points keep the order of All() and still get different ranks.
    std::ranges::stable_sort(rows, std::greater(), &MiniGameGuildRankInfoDto::points);
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i].rank = static_cast<int>(i) + 1;
    const std::int64_t own = Guilds::Of(caller.AllState(), caller.Member().id);
    const auto mine = std::ranges::find(rows, own, &MiniGameGuildRankInfoDto::guildId);
    // Copied before the list is cut, so a guild in place 140 still learns its rank.
    if (mine != rows.end()) answer.mineGuild = *mine;
    constexpr std::size_t Shown = 100;
    rows.resize(std::min(rows.size(), Shown));
    return answer;
}

// ---- how a run ended

IslandSeasonRewardsDto EndOf(Caller& caller, const MiniGameRankAsk& ask) {
    const GameRun run = Asked(ask);
    IslandSeasonRewardsDto answer{.serverId = ZoneName};
    // Until the run is settled, the answer has neither place nor prize.
    if (!caller.Has(Settled, run.Key())) return answer;
    answer.finalRankIndex = caller.Load<std::int32_t>(Settled, run.Key());
    answer.rewards = RunBoard(caller, run).PrizeFor(*answer.finalRankIndex);
    return answer;
}

// Goes through the caller's own scores, so a run in which the caller has none is passed over. Each
// run is settled once, after its end.
void SendGamePrizes(Caller& caller) {
    for (const auto& [key, points] : caller.LoadAll<std::int64_t>(MiniGames::Scores)) {
        if (caller.Has(Settled, key)) continue;
        // The id follows the dot: "golf.132" gives 132.
        const auto run = FindRun(std::atoi(key.substr(key.find('.') + 1).c_str()));
        if (!run || caller.Now() < run->end) continue;
        Caller then = caller.At(run->end);  // without neighbours who came later
        const RunBoard board(then, *run);
        // No rows are needed here, only the caller's own place.
        const std::int32_t place = board.Ranked(0).mine.place;
        const std::string prize = board.PrizeFor(place);
        if (!prize.empty())
            Letters::Send(caller.AllState(), caller.Member().id, run->track + "Rank", {place}, prize,
                          "miniGame." + key);
        // Stored even if the place earns nothing, else the board would be built again each time.
        // EndOf reads the place from here.
        caller.Store(Settled, place, key);
    }
}
const LettersDue gamePrizes(SendGamePrizes);

const Serve rankServing[] = {{MiniGameApi::GetIslandRankList, RankIsland},
                             {MiniGameApi::GetMiniGameRankList, RankAll},
                             {MiniGameApi::GetFinalRankIndex, EndOf}};

}  // namespace
}  // namespace kelvrax::server
