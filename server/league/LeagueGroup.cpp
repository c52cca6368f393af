/*
 * Ranks the players and neighbours of a league group, shows the table to a player and settles it
 * at the season's end. Rows joins each player's stored part with the neighbours' waves, which are
 * reckoned from the time, then sorts them and adds place, reward and rise or fall. Told and Settle
 * both use it, so players are settled by the same rules as the table they see. Settle writes
 * places and levels per player, and LeagueLevelOf reads the level back.
 */
#include "server/league/LeagueGroup.h"

#include "server/Restored.h"
#include "server/people/Describe.h"
#include "server/people/Growth.h"

namespace kelvrax::server {
namespace {

constexpr const char *GroupRecord = "leagueGroup", *LevelRecord = "leagueLevel";

// Copies just these four fields; waves, place, group and the rest of the current part stay as they
// are.
const Restored taken(
    LeaguePart::Stored, +[](LeaguePart& now, const LeaguePart& then) {
        now.claimed = then.claimed;
        now.freeRuns = then.freeRuns;
        now.advertDay = then.advertDay;
        now.lastStarts = then.lastStarts;
    });

// A neighbour plays from Wednesday on, again on Friday, and most on Saturday evening.
int WaveOf(const LeagueRival& rival, const LeagueGroup& group, DateTime now) {
    using std::chrono::hours;
    const DateTime start{std::chrono::milliseconds(group.startTs)};
    if (now < DateTime(std::chrono::milliseconds(rival.since))) return 0;
    // Shares of the final wave, rounded down: a neighbour who ends at 33 stands at 26 in the first
    // 48 hours, at 29 until hour 90, and then at 33.
    const int share = now < start + hours(48) ? 80 : now < start + hours(90) ? 90 : 100;
    return rival.lastWave * share / 100;
}

struct Row {
    ChampionUserInfoDto shown;
    std::int64_t reachedAt = 0;  // of equal waves the first one counts; who hasn't played yet comes last
};

std::vector<Row> UnsortedRows(Caller& caller, const Neighbours& people, const LeagueGroup& group) {
    std::vector<Row> rows;
    for (const std::int64_t player : group.players) {
        const auto part = caller.AllState().Load<LeaguePart>(player, LeaguePart::Stored, std::to_string(group.season));
        // A player who isn't found still gets a row, with the id alone, so the places of the
        // others don't shift.
        Row& row = rows.emplace_back(LeagueRow(people.Find(player).value_or(PlayerCard{.memberId = player})));
        row.shown.maxWave = part.maxWave;
        row.shown.playCount = part.playCount;
        if (part.claimed) row.shown.claimReward = ChampionUserInfoDto::Claimed;
        row.reachedAt = part.maxWave > 0 ? part.maxWaveTs : INT64_MAX;
    }
    for (const LeagueRival& rival : group.rivals) {
        Row& row = rows.emplace_back(LeagueRow(rival.who));
        row.shown.maxWave = WaveOf(rival, group, caller.Now());
        row.shown.playCount = row.shown.maxWave > 0;
        // One less than the value for players without a wave: at equal waves a neighbour comes
        // after players who have reached that wave, but before those who haven't played.
        row.reachedAt = INT64_MAX - 1;
    }
    return rows;
}

}  // namespace

bool LeagueGroup::Has(State& state, std::int64_t id) {
    return state.Has(0, GroupRecord, std::to_string(id));
}

LeagueGroup LeagueGroup::Load(State& state, std::int64_t id) {
    return state.Load<LeagueGroup>(0, GroupRecord, std::to_string(id));
}

void LeagueGroup::Keep(State& state) const {
    state.Store(0, GroupRecord, *this, std::to_string(Id()));
}

void LeagueGroup::Forget(State& state, std::int64_t player) {
    // Goes through the player's parts of all seasons, as each names its own group. A group is
    // stored again only if the player was in it.
    for (const auto& [season, part] : state.LoadAll<LeaguePart>(player, LeaguePart::Stored)) {
        LeagueGroup group = Load(state, part.group);
        if (std::erase(group.players, player) > 0) group.Keep(state);
    }
}

double LeagueGroup::StrengthFor(const PlayerCard& who) {
    // An eighth of the player's strength, but at least 4: 80 gives 10, while 24 would give 3 and
    // is raised to 4.
    return std::max(4.0, Growth::StrengthAt(who.waves) / 8);
}

// In a group of 30 with 8 rising and 5 falling, places 1 to 8 rise, 26 to 30 fall and 9 to 25
// stay. At Glory nobody rises and at Bronze nobody falls, as the counts are 0 there.
int LeagueGroup::Result(int place) const {
    return place <= UpgradeCount()           ? UpgradeResultEnum::Upgrade
           : place > Size - DowngradeCount() ? UpgradeResultEnum::Downgrade
                                             : UpgradeResultEnum::Keep;
}

std::vector<ChampionUserInfoDto> LeagueGroup::Rows(Caller& caller, const Neighbours& people) const {
    std::vector<Row> rows = UnsortedRows(caller, people, *this);
    // The wave is negated to put the highest first, while the earlier time wins among equals. If
    // both are equal, the order in which the rows were added stays.
    std::ranges::stable_sort(rows, {}, [](const Row& row) { return std::pair(-*row.shown.maxWave, row.reachedAt); });
    const auto rewards = LeagueRewards(caller, level);
    std::vector<ChampionUserInfoDto> shown;
    for (Row& row : rows) {
        const int place = static_cast<int>(shown.size()) + 1;
        row.shown.rank = place;
        row.shown.rewards = LeagueReward(rewards, place);
        row.shown.upgradeResult = Result(place);
        row.shown.memberChampionLevel = level;
        shown.push_back(std::move(row.shown));
    }
    return shown;
}

ChampionGroupDto LeagueGroup::Told(Caller& caller, const Neighbours& people, const LeaguePart& part) const {
    ChampionGroupDto told{.groupId = Id(),
                          .token = part.token,
                          .championId = season,
                          .groupRank = level,
                          .arrayId = ArrayId(),
                          .queueIndex = number,
                          .maxPlayerCount = Size,
                          .upgradeCount = UpgradeCount(),
                          .downgradeCount = DowngradeCount(),
                          .groupPlayers = Rows(caller, people)};
    const std::string me = std::to_string(caller.Member().id);
    // The caller has to be among the group's players, or there is no row of theirs to copy. Ids
    // are compared as text, as the rows hold them.
    told.playerOwnInfo = *std::ranges::find(told.groupPlayers, me, &ChampionUserInfoDto::memberId);
    return told;
}

void LeagueGroup::Settle(Caller& caller) {
    State& state = caller.AllState();
    const std::string key = std::to_string(season);
    for (const ChampionUserInfoDto& row : Rows(caller, Neighbours(caller))) {
        const std::int64_t member = std::atoll(row.memberId.c_str());
        // Neighbours take up places in the table, but have no part or level to store.
        if (std::ranges::count(players, member) == 0) continue;
        auto part = state.Load<LeaguePart>(member, LeaguePart::Stored, key);
        part.place = *row.rank;
        state.Store(member, LeaguePart::Stored, part, key);
        // Starts from the group's level, not from the player's stored one, so settling again after
        // a break can't move anybody two levels.
        state.Store(member, LevelRecord, static_cast<std::int32_t>(level) + *row.upgradeResult);
    }
    // Set after all players are stored, so a group that was interrupted doesn't pass for settled.
    settled = true;
    Keep(state);
}

RankEnum LeagueLevelOf(State& state, std::int64_t member) {
    // Levels start at 1; a stored value below that is read as 1.
    return static_cast<RankEnum>(std::max(state.Load<std::int32_t>(member, LevelRecord), 1));
}

ChampionUserInfoDto LeagueRow(const PlayerCard& who) {
    auto row = Described<ChampionUserInfoDto>(who);
    row.memberStatus = UserBlockType::Normal;
    return row;
}

std::vector<SeasonRewardDto> LeagueRewards(const Caller& caller, RankEnum level) {
    return caller
        .Configured<SeasonTimeDetailInfoResp>("championshipSeason.getSeasonTimeInfo", {},
                                              {{"league level", std::to_string(static_cast<int>(level))}})
        .currentRewards;
}

std::string LeagueReward(const std::vector<SeasonRewardDto>& bands, int place) {
    // High is the better place and so the smaller number: a band with High 4 and Low 8 holds
    // places 4 to 8, both included. A place outside all bands gets an empty reward.
    const auto band = std::ranges::find_if(
        bands, [place](const SeasonRewardDto& each) { return each.High() <= place && place <= each.Low(); });
    return band == bands.end() ? "" : band->rewards;
}

}  // namespace kelvrax::server
