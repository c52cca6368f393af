// The league: each season players of one level meet in groups of 30, and whoever comes further in endless waves stands
// higher. A group is reckoned from whoever opens it and kept, so all in it see the same rivals; players who come later
// take the places of neighbours. When the season is over, the first request of anybody in a group settles it.
#include "server/League.h"
#include "server/Describe.h"

#include "data/EnumMaterial.h"
#include "framework/encoding/EncryptUtility.h"
#include "net/ChampionApi.h"
#include "server/Assets.h"
#include "server/Growth.h"
#include "server/Restored.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

constexpr int GroupSize = 30, Rising = 8, Falling = 5;
constexpr int WrongRun = 400, NotNow = 409;
// Membership is kept by player and season, LevelRecord by player, BuffRecord by player and
// blessing. Groups belong to nobody and are stored under member 0 with their Id().
constexpr const char *Membership = "league", *GroupRecord = "leagueGroup", *LevelRecord = "leagueLevel",
                     *BuffRecord = "leagueBuff";

// A player's season, by the season's id.
struct Part {
    // The Id() of the group, under which GroupRecord holds it.
    std::int64_t group = 0;
    RankEnum level = RankEnum::Bronze;  // on which it was played
    // Handed out on joining; RunIn takes from it the key that opens this player's runs.
    std::string token;
    std::int32_t maxWave = 0;
    std::int64_t maxWaveTs = 0;  // ms
    // playCount counts every kind of run, freeRuns the free ones alone. Joining counts as the
    // first of both.
    std::int32_t playCount = 0, freeRuns = 0;
    std::int32_t advertDay = 0;  // on which the last run for an advert began
    std::string lastStart;       // its code: a start whose answer was lost comes again
    std::int64_t startTs = 0;
    std::int32_t place = 0;  // once it is settled
    bool claimed = false;
    FIELDS(group, level, token, maxWave, maxWaveTs, playCount, freeRuns, advertDay, lastStart, startTs, place, claimed)
};
// Copies claimed alone and leaves the rest of now untouched. The plus turns the lambda into a
// plain function pointer.
const Restored leagueClaims(
    Membership, +[](Part& now, const Part& then) { now.claimed = then.claimed; });

// Holds no progress of its own: WaveOf derives the present wave from lastWave and the clock, so
// nothing has to be stored while a neighbour "plays".
struct Rival {  // a neighbour
    PlayerCard who;
    std::int32_t lastWave = 0;  // at the season's end
    std::int64_t since = 0;     // ms; when he plays first
    FIELDS(who, lastWave, since)
};

// Players and rivals together fill at most GroupSize places. The players' waves aren't in here but
// in each one's Part. Id() joins season and number, so season 12 and number 4 give 12004; ids stay
// distinct while number is below 1000.
struct Group {
    std::int64_t season = 0, startTs = 0, settleAt = 0, rewardAt = 0;  // the latter in Unix seconds
    RankEnum level = RankEnum::Bronze;
    std::int32_t number = 0;
    double strength = 0;  // of its enemies
    std::vector<std::int64_t> players;
    std::vector<Rival> rivals;
    bool settled = false;
    FIELDS(season, startTs, settleAt, rewardAt, level, number, strength, players, rivals, settled)

    std::int64_t Id() const { return season * 1000 + number; }
    // The same for all groups of one level in a season: season 12 and level 3 give 123.
    std::int64_t ArrayId() const { return season * 10 + static_cast<int>(level); }
    int UpgradeCount() const { return level == RankEnum::Glory ? 0 : Rising; }
    int DowngradeCount() const { return level == RankEnum::Bronze ? 0 : Falling; }
    // With 30 places, 1 to 8 rise, 9 to 25 stay and 26 to 30 fall. On the top level the first
    // count is 0 and on the lowest the second, so neither test can hold there.
    int Result(int place) const {
        return place <= UpgradeCount()                ? UpgradeResultEnum::Upgrade
               : place > GroupSize - DowngradeCount() ? UpgradeResultEnum::Downgrade
                                                      : UpgradeResultEnum::Keep;
    }
};

std::int64_t Seconds(const Caller& caller) {
    return caller.Milliseconds() / 1000;
}

std::string Key(std::int64_t id) {
    return std::to_string(id);
}

// Anything below 1 counts as the first level, so a stored 0 does no harm.
RankEnum LevelOf(State& state, std::int64_t member) {
    return static_cast<RankEnum>(std::max(state.Load<std::int32_t>(member, LevelRecord), 1));
}

// A neighbour plays from Wednesday on, again on Friday, and most on Saturday evening.
int WaveOf(const Rival& rival, const Group& group, DateTime now) {
    using std::chrono::hours;
    // Shares of the final wave: one who ends at 50 shows 40 in the first 48 hours, 45 until hour
    // 90, then 50. The division rounds down, so a final wave of 1 shows as 0 until the last step.
    const DateTime start{std::chrono::milliseconds(group.startTs)};
    if (now < DateTime(std::chrono::milliseconds(rival.since))) return 0;
    const int share = now < start + hours(48) ? 80 : now < start + hours(90) ? 90 : 100;
    return rival.lastWave * share / 100;
}

// ---- the rows of a group

ChampionUserInfoDto LeagueRow(const PlayerCard& who) {
    auto row = Described<ChampionUserInfoDto>(who);
    row.memberStatus = UserBlockType::Normal;
    return row;
}

// Takes the level as a parameter because a season is paid by the level it was played on, which may
// differ from the player's level once the group is settled.
std::vector<SeasonRewardDto> RewardsOf(const Caller& caller, RankEnum level) {
    return caller
        .Configured<SeasonTimeDetailInfoResp>("championshipSeason.getSeasonTimeInfo", {},
                                              {{"league level", Key(static_cast<int>(level))}})
        .currentRewards;
}

// High() is the better place and so the smaller number: a band with High 4 and Low 10 covers place
// 7. A place outside all bands earns an empty text.
std::string RewardOf(const std::vector<SeasonRewardDto>& bands, int place) {
    const auto band = std::ranges::find_if(
        bands, [place](const SeasonRewardDto& each) { return each.High() <= place && place <= each.Low(); });
    return band == bands.end() ? "" : band->rewards;
}

struct Row {
    ChampionUserInfoDto shown;
    std::int64_t reachedAt = 0;  // of equal waves the first one counts; who hasn't played yet comes last
};

// Everybody, the furthest first.
std::vector<ChampionUserInfoDto> RowsOf(Caller& caller, const Neighbours& people, const Group& group) {
    std::vector<Row> rows;
    for (const std::int64_t player : group.players) {
        // Read afresh for each player, so a new wave shows to the whole group without the group
        // being stored again.
        const auto part = caller.AllState().Load<Part>(player, Membership, Key(group.season));
        // A player whose card isn't found still gets a row with the bare id; left out, everybody
        // behind would move up a place.
        Row& row = rows.emplace_back(LeagueRow(people.Find(player).value_or(PlayerCard{.memberId = player})));
        row.shown.maxWave = part.maxWave;
        row.shown.playCount = part.playCount;
        if (part.claimed) row.shown.claimReward = ChampionUserInfoDto::Claimed;
        row.reachedAt = part.maxWave > 0 ? part.maxWaveTs : INT64_MAX;
    }
    for (const Rival& rival : group.rivals) {
        Row& row = rows.emplace_back(LeagueRow(rival.who));
        row.shown.maxWave = WaveOf(rival, group, caller.Now());
        row.shown.playCount = row.shown.maxWave > 0;
        // One less than for a player who hasn't played: at equal waves a neighbour stands behind a
        // player who reached them, but ahead of one who is still at 0.
        row.reachedAt = INT64_MAX - 1;
    }
    // The wave is negated to put the highest first. Neighbours with equal waves tie completely,
    // and the stable sort keeps them in their stored order, so places don't jump between requests.
    std::ranges::stable_sort(rows, {}, [](const Row& row) { return std::pair(-*row.shown.maxWave, row.reachedAt); });
    const auto rewards = RewardsOf(caller, group.level);
    std::vector<ChampionUserInfoDto> shown;
    for (Row& row : rows) {
        // The place is the position in the sorted list, so equal waves still get different places
        // and rewards.
        const int place = static_cast<int>(shown.size()) + 1;
        row.shown.rank = place;
        row.shown.rewards = RewardOf(rewards, place);
        row.shown.upgradeResult = group.Result(place);
        row.shown.memberChampionLevel = group.level;
        shown.push_back(std::move(row.shown));
    }
    return shown;
}

// ---- the end of a season

void Settle(Caller& caller, Group& group) {
    // Settles for every player in the group, not just the caller who happened to ask first. The
    // places are written into each Part and don't change with later requests.
    State& state = caller.AllState();
    const Neighbours people(caller);
    for (const ChampionUserInfoDto& row : RowsOf(caller, people, group)) {
        const std::int64_t member = std::atoll(row.memberId.c_str());
        // Neighbours have rows too, but no season of their own to store.
        if (std::ranges::count(group.players, member) == 0) continue;
        auto part = state.Load<Part>(member, Membership, Key(group.season));
        part.place = *row.rank;
        state.Store(member, Membership, part, Key(group.season));
        // Reckoned from the group's level, not from the stored one, so doing it twice wouldn't
        // move a player two steps. The result's number is the step itself.
        state.Store(member, LevelRecord, static_cast<std::int32_t>(group.level) + *row.upgradeResult);
    }
    // Marked last, so a settlement that broke off halfway is done again from the start.
    group.settled = true;
    state.Store(0, GroupRecord, group, Key(group.Id()));
}

// Each of the caller's seasons; those that are over have their places.
std::map<std::string, Part> PartsOf(Caller& caller) {
    auto parts = caller.LoadAll<Part>(Membership);
    bool isNews = false;
    for (const auto& [season, part] : parts) {
        // A place of 0 means not settled yet, as places begin at 1. Settled seasons are skipped
        // without loading their group.
        if (part.place != 0) continue;
        auto group = caller.AllState().Load<Group>(0, GroupRecord, Key(part.group));
        if (group.settled || Seconds(caller) < group.rewardAt) continue;
        Settle(caller, group);
        isNews = true;
    }
    // Settle writes through the state and not into parts, so the copies here are stale after it
    // and are loaded again.
    return isNews ? caller.LoadAll<Part>(Membership) : parts;
}

// ---- what a season says

// Free runs come on Wednesday and on Saturday, one for an advert each day.
void CountRuns(Caller& caller, const SeasonTimeInfoDto& season, const Part& part, ChampionStaticConfigDto& runs) {
    constexpr std::int64_t ToSaturday = 3 * 86'400;
    const std::int64_t since = Seconds(caller) - season.StartAtSec();
    // Each comparison adds 0 or 1: one run from the start, a second after three days, less those
    // used. On the fourth day with one used that is 1 + 1 - 1 = 1. A run that wasn't used on
    // Wednesday is still there on Saturday.
    runs.freeCount = std::max((since >= 0) + (since >= ToSaturday) - part.freeRuns, 0);
    // 1 or 0: an advert run is left unless the last one began on this very day.
    runs.adCount = part.advertDay != caller.Day();
    const std::string tickets = "mt." + Key(EnumMaterial::ExpressTicket);
    runs.quickStartCount =
        static_cast<std::int32_t>(std::max<std::int64_t>(Assets::Get(caller, tickets).leftInTime, 0));
}

// What the endpoints start from: the configured answer filled in for the caller, and the caller's
// own part, which is empty until they join a group. Time() needs the configuration to hold a
// current season.
struct Season {
    SeasonTimeDetailInfoResp told;
    std::optional<Part> part;

    const SeasonTimeInfoDto& Time() const { return *told.currentSeasonTime; }
    std::int64_t Id() const { return Time().championId; }
    // Runs begin as long as the places aren't being settled; who isn't in a group by the freeze stays out.
    bool CanPlay(std::int64_t now) const {
        return Time().StartAtSec() <= now && now < (part ? Time().SettleAtSec() : Time().FrozeAtSec());
    }
};

Season SeasonOf(Caller& caller) {
    // Comes before LevelOf, because settling a finished season may change the caller's level, and
    // the season below is asked for by that level.
    const auto parts = PartsOf(caller);
    const RankEnum level = LevelOf(caller.AllState(), caller.Member().id);
    const Caller::Texts own{{"league level", Key(static_cast<int>(level))}};
    Season season{caller.Configured<SeasonTimeDetailInfoResp>("championshipSeason.getSeasonTimeInfo", {}, own), {}};
    if (const auto part = parts.find(Key(season.Id())); part != parts.end()) season.part = part->second;
    // Who hasn't joined is counted with an empty Part, so no free run and no advert counts as
    // used.
    CountRuns(caller, season.Time(), season.part.value_or(Part()), *season.told.staticConfig);
    // Once joined, the level of the group decides, so the rewards shown are those that Claim will
    // pay.
    season.told.currentRewards = RewardsOf(caller, season.part ? season.part->level : level);
    return season;
}

ChampionGroupDto Shown(Caller& caller, const Neighbours& people, const Group& group, const Part& part) {
    ChampionGroupDto told{.groupId = group.Id(),
                          .token = part.token,
                          .championId = group.season,
                          .groupRank = group.level,
                          .arrayId = group.ArrayId(),
                          .queueIndex = group.number,
                          .maxPlayerCount = GroupSize,
                          .upgradeCount = group.UpgradeCount(),
                          .downgradeCount = group.DowngradeCount(),
                          .groupPlayers = RowsOf(caller, people, group)};
    // The caller has to be among the group's players already, since the row found is used without
    // a check. Match therefore joins first and shows afterwards.
    const auto own = std::ranges::find(told.groupPlayers, Key(caller.Member().id), &ChampionUserInfoDto::memberId);
    told.playerOwnInfo = *own;
    return told;
}

// The player's own row tells the level that the next season is played on.
SeasonTimeDetailInfoResp Detail(Caller& caller, const SeasonAsk&) {
    Season season = SeasonOf(caller);
    const Neighbours people(caller);
    ChampionUserInfoDto own = LeagueRow(people.Me());
    if (season.part) {
        const auto group = caller.AllState().Load<Group>(0, GroupRecord, Key(season.part->group));
        season.told.groupInfoDto = Shown(caller, people, group, *season.part);
        own = *season.told.groupInfoDto->playerOwnInfo;
    }
    // A row from the group carries the group's level; after settling, the player's own may be a
    // step away from it.
    own.memberChampionLevel = LevelOf(caller.AllState(), caller.Member().id);
    season.told.championUserInfoDto = std::move(own);
    return season.told;
}

// Like Detail, but without the group, so no rows have to be reckoned and sorted.
SeasonTimeScheduleResp Schedule(Caller& caller, const SeasonAsk&) {
    Season season = SeasonOf(caller);
    ChampionUserInfoDto own = LeagueRow(Neighbours(caller).Me());
    own.memberChampionLevel = LevelOf(caller.AllState(), caller.Member().id);
    season.told.championUserInfoDto = std::move(own);
    return season.told;
}

const Serve schedule(ChampionRemoteApi::GetSchedule, Schedule), detail(ChampionRemoteApi::GetSeasonDetail, Detail);

// ---- groups

double StrengthFor(const PlayerCard& who) {
    return std::max(4.0, Growth::StrengthAt(who.waves) / 8);
}

// How far the neighbours come follows from how far the player did.
int UsualWave(const std::map<std::string, Part>& parts) {
    // The mean of the best waves of the two latest seasons, rounded down: 40 and 51 give 45. A
    // player without any season gets this number.
    constexpr int AtFirst = 38;
    std::vector<Part> played;
    for (const auto& [season, part] : parts) played.push_back(part);
    // The map is ordered by the ids as text, where "10" comes before "9", so the latest seasons
    // have to be found by their start.
    std::ranges::sort(played, std::greater(), &Part::startTs);
    played.resize(std::min<std::size_t>(played.size(), 2));
    int waves = 0;
    for (const Part& part : played) waves += part.maxWave;
    return played.empty() ? AtFirst : waves / static_cast<int>(played.size());
}

std::vector<Rival> RivalsFor(Caller& caller, const Neighbours& people, const Group& group) {
    const PlayerCard& me = people.Me();
    // Neither power may fall below 1, as the logarithm of their ratio is taken further down.
    const double mine = std::max(me.power, 1.0), usual = UsualWave(caller.LoadAll<Part>(Membership));
    std::vector<PlayerCard> nearest = people.Near(mine, INT32_MAX);
    // Real players aren't drawn as rivals; they come in through Join.
    std::erase_if(nearest, [](const PlayerCard& who) { return !Neighbours::IsMadeUp(who); });
    // One place is left for the player who opens the group.
    nearest.resize(std::min<std::size_t>(nearest.size(), GroupSize - 1));
    std::vector<Rival> rivals;
    for (PlayerCard& who : nearest) {
        const double luck = people.Luck(who, {"league", Key(group.season)}) - 0.5;
        // Equal power and a luck of 0.5 give just the usual wave. From a usual 40, a neighbour of
        // twice the power comes to about 52 and one of half the power to about 27; a luck of 0.9
        // adds 4.
        const double last = usual + 18 * std::log(std::max(who.power, 1.0) / mine) + 10 * luck;
        // A luck of 0.5 means four hours after the start, in milliseconds. Until then WaveOf shows
        // 0.
        const auto wakes = static_cast<std::int64_t>(people.Luck(who, {"wakes"}) * 8 * 3'600'000);
        // last had to be reckoned before this line, as who is moved away here. Nobody ends below
        // wave 1.
        rivals.push_back({std::move(who), std::max(static_cast<int>(last), 1), group.startTs + wakes});
    }
    return rivals;
}

// Players of this server meet before anybody else does.
Group FindGroup(Caller& caller, const Neighbours& people, const SeasonTimeInfoDto& season, RankEnum level) {
    State& state = caller.AllState();
    Group group{.season = season.championId,
                .startTs = season.startTs,
                .settleAt = season.SettleAtSec(),
                .rewardAt = season.RewardAtSec(),
                .level = level,
                .number = 1};
    // Numbers run from 1 without gaps and are shared by all levels of a season, so the first free
    // one ends the search and each group's level has to be compared. If 1 is full and 2 is of
    // another level, a new group gets 3.
    for (; state.Has(0, GroupRecord, Key(group.Id())); ++group.number) {
        Group open = state.Load<Group>(0, GroupRecord, Key(group.Id()));
        // Only players are counted, since rivals give way to them. An open group keeps the
        // strength and the rivals of whoever opened it.
        if (open.level == level && open.players.size() < GroupSize) return open;
    }
    // The new group isn't stored yet; Join does that once the player is in it.
    group.strength = StrengthFor(people.Me());
    group.rivals = RivalsFor(caller, people, group);
    return group;
}

void Join(Caller& caller, Group& group) {
    group.players.push_back(caller.Member().id);
    // The opener and 29 rivals make 30 and all stay; the second player makes 31 and the last rival
    // goes. With fewer than 30 players before joining, a sum above 30 means that a rival is there
    // to remove.
    if (group.players.size() + group.rivals.size() > GroupSize) group.rivals.pop_back();  // the least like them
    caller.AllState().Store(0, GroupRecord, group, Key(group.Id()));
}

// ---- runs

// A blessing of the fountain helps in one season only.
void TakeBlessings(Caller& caller, std::int64_t season, const std::optional<std::string>& extra, bool unchecked) {
    if (!extra) return;
    const auto along = rec::FromJson<ChampionStartExtDto>(*extra).tempBuffs.value_or(std::vector<ChampionBuffHis>());
    for (const ChampionBuffHis& buff : along) {
        // The record holds the season in which the blessing last helped, and 0 means none. Using
        // it again within that season passes, so it serves for several runs.
        const auto usedIn = caller.Load<std::int64_t>(BuffRecord, buff.buffId);
        if (usedIn != 0 && usedIn != season && !unchecked)
            throw Refusal(ChampionRemoteApi::DuplicateBuff, "This blessing has helped in an earlier season");
        // Also overwritten when the check is waived, so from then on the blessing belongs to the
        // present season.
        caller.Store(BuffRecord, season, buff.buffId);
    }
}

// The key's Base64 between two letters.
std::string NewGroupToken() {
    return "k" + EncryptUtility::GenerateKey() + "k";
}

// Who asks again, as the answer was lost, is in the group already.
ChampionGroupDto Match(Caller& caller, const MatchAsk& ask) {
    const Season season = SeasonOf(caller);
    const Neighbours people(caller);
    State& state = caller.AllState();
    // Answers with the stored group and the same token, so runs already encrypted with its key can
    // still be read.
    if (season.part)
        return Shown(caller, people, state.Load<Group>(0, GroupRecord, Key(season.part->group)), *season.part);
    if (!season.CanPlay(Seconds(caller))) throw Refusal(NotNow, "Nobody can join the league now");
    // May refuse, so it comes before anything about the group is stored.
    TakeBlessings(caller, season.Id(), ask.extra, ask.ignoreExtraCheck);
    const RankEnum level = LevelOf(state, caller.Member().id);
    // Has to come before the new Part is stored: RivalsFor averages the latest seasons, and this
    // one with its wave 0 would pull the neighbours down.
    Group group = FindGroup(caller, people, season.Time(), level);
    // Joining is itself the first run, a free one, and Start isn't needed for it. On the first day
    // CountRuns then gives 1 + 0 - 1 = 0.
    const Part part{.group = group.Id(),
                    .level = level,
                    .token = NewGroupToken(),
                    .playCount = 1,
                    .freeRuns = 1,
                    .startTs = season.Time().startTs};
    caller.Store(Membership, part, Key(season.Id()));
    Join(caller, group);
    return Shown(caller, people, group, part);
}

// What a run costs beside free ones and adverts, the game has taken by itself.
std::optional<bool> Start(Caller& caller, const StartedAsk& ask) {
    Season season = SeasonOf(caller);
    if (!season.part || ask.championId != season.Id() || !season.CanPlay(Seconds(caller)))
        throw Refusal(NotNow, "No run can begin now");
    Part& part = *season.part;
    // The same code again is the same start, so it succeeds without counting another run. An empty
    // code is never taken for a repeat.
    if (!ask.uniqCode.empty() && part.lastStart == ask.uniqCode) return true;
    const auto mode = rec::FromName<ChampionStartModeEnum>(ask.startType);
    const ChampionStaticConfigDto& runs = *season.told.staticConfig;
    // A start type that names no mode is refused, while the modes other than Free and Ad pass
    // without a count being checked.
    if (!mode || (mode == ChampionStartModeEnum::Free && runs.freeCount < 1) ||
        (mode == ChampionStartModeEnum::Ad && runs.adCount < 1))
        throw Refusal(NotNow, "No such run is left");
    // After the checks and before part is touched: if it refuses, the run isn't counted.
    TakeBlessings(caller, season.Id(), ask.extra, ask.ignoreExtraCheck);
    part.lastStart = ask.uniqCode;
    ++part.playCount;
    if (mode == ChampionStartModeEnum::Free) ++part.freeRuns;
    if (mode == ChampionStartModeEnum::Ad) part.advertDay = caller.Day();
    // part refers into the local season, so the changes above last only through this line.
    caller.Store(Membership, part, Key(season.Id()));
    return true;
}

ChampionPlayInfoDto RunIn(const std::string& text, const std::string& token) {
    try {
        // Drops the letter at either end that NewGroupToken put there: "kABCk" gives "ABC". An
        // empty token makes substr throw, which ends in the same refusal as a wrong key or broken
        // JSON.
        const std::string key = token.substr(1, token.size() - 2);
        return rec::FromJson<ChampionPlayInfoDto>(EncryptUtility::Decrypt(text, key));
    } catch (const std::exception&) {
        throw Refusal(WrongRun, "This isn't the group's key");
    }
}

Nothing Played(Caller& caller, const PlayedAsk& ask) {
    Season season = SeasonOf(caller);
    // Waves are taken for some minutes after the places begin to be settled, so a run that began
    // in time can still finish. A grace of 10 adds 600 seconds.
    const std::int64_t until = season.Time().SettleAtSec() + season.told.staticConfig->playGraceMinute * 60;
    if (!season.part || ask.championId != season.Id() || Seconds(caller) >= until)
        throw Refusal(ChampionRemoteApi::ErrorUploadFailedSettled, "The season takes no more waves");
    Part& part = *season.part;
    const ChampionPlayInfoDto played = RunIn(ask.encryptData, part.token);
    // The group's key alone isn't enough: the content has to name this season and this player as
    // well.
    if (played.championId != season.Id() || played.userId != caller.Member().userId)
        throw Refusal(WrongRun, "This is somebody else's run");
    // An equal wave is dropped too, otherwise the time would move on and the player would lose the
    // tie against others who reached it later.
    if (played.maxWave <= part.maxWave) return {};
    part.maxWave = played.maxWave;
    // By the server's clock on arrival; the order of equal waves in RowsOf rests on it.
    part.maxWaveTs = caller.Milliseconds();
    caller.Store(Membership, part, Key(season.Id()));
    return {};
}

const Serve match(ChampionRemoteApi::MathGroup, Match), start(ChampionRemoteApi::SetStarted, Start),
    played(ChampionRemoteApi::SyncMaxWave, Played);

// ---- enemies, rewards, history

ChampionGameConfig Enemies(Caller& caller, const ArrayAsk& ask) {
    const Season season = SeasonOf(caller);
    double strength = StrengthFor(Neighbours(caller).Me());
    // The group's stored strength counts, so all its players meet equal enemies even as their own
    // waves grow. The reckoned one serves who isn't in a group.
    if (season.part) strength = caller.AllState().Load<Group>(0, GroupRecord, Key(season.part->group)).strength;
    auto config =
        caller.Configured<ChampionGameConfig>("championshipSeason.getSeasonRankGameInfo", {{"leagueBase", strength}});
    const RankEnum level = season.part ? season.part->level : RankEnum::Bronze;
    config.ArrayId = ask.arrayId;
    config.rankName = rec::NameOf(level);
    // Each enemy has to carry the same name of the rank as the configuration around it.
    for (MonsterBaseAttributeConfigurationDto& enemy : config.enemyBaseConfig) enemy.RankEnum = config.rankName;
    return config;
}

std::string Claim(Caller& caller, const ClaimAsk& ask) {
    Season season = SeasonOf(caller);
    // SeasonOf has settled the group by now if it was due, so a place of 0 means that the time
    // hasn't come. Only the current season can be claimed.
    if (!season.part || ask.championId != season.Id() || season.part->place == 0 || season.part->claimed)
        throw Refusal(NotNow, "There is no reward to take");
    season.part->claimed = true;
    // Stored before the reward is handed out, so a second request is refused and can't collect it
    // again.
    caller.Store(Membership, *season.part, Key(season.Id()));
    return RewardOf(RewardsOf(caller, season.part->level), season.part->place);
}

std::vector<ChampionUserHisDto> History(Caller& caller, const HistoryAsk&) {
    std::vector<ChampionUserHisDto> seasons;
    for (const auto& [season, part] : PartsOf(caller))
        if (part.place != 0) seasons.push_back({part.level, part.startTs, part.maxWave, part.place});
    // The latest first; the map's order by id as text wouldn't give that.
    std::ranges::sort(seasons, std::greater(), &ChampionUserHisDto::startTime);
    return seasons;
}

const Serve enemies(ChampionRemoteApi::GetGameConfig, Enemies), claim(ChampionRemoteApi::ClaimRewards, Claim),
    history(ChampionRemoteApi::GetHistory, History);

}  // namespace

// Neighbours rise with the days that they have played.
ChampionMemberDetailDto LeagueLevels(State& state, const Neighbours& people, const PlayerCard& who) {
    constexpr double DaysEach = 30;
    if (Neighbours::IsMadeUp(who)) {
        // One level for each 30 days, from 1 to 7: day 75 gives 1 + 2 = 3, and from day 180 on it
        // stays at 7. The present and the best level are the same, as a neighbour never falls.
        const int level = std::clamp(1 + static_cast<int>(people.GrowthDay(who) / DaysEach), 1, 7);
        return {level, level};
    }
    ChampionMemberDetailDto levels{static_cast<int>(LevelOf(state, who.memberId)), 1};
    for (const auto& [season, part] : state.LoadAll<Part>(who.memberId, Membership))
        levels.BestLevel = std::max(levels.BestLevel, static_cast<int>(part.level));
    // A player who has just risen hasn't played on the new level yet, so no Part shows it and the
    // present level has to be compared too.
    levels.BestLevel = std::max(levels.BestLevel, levels.MemberChampionLevel);
    return levels;
}

}  // namespace kelvrax::server
