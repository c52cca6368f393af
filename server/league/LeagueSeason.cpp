/*
 * Builds what a player sees of the current season from the configured times and rules and the
 * player's own stored parts, and answers requests for the schedule, details, enemies, rewards and
 * history. The handlers start from LeagueSeason::Of, except History, which needs the parts alone.
 * Both ways lead through PartsOf, which settles groups whose reward time has come, so a request is
 * what sets off the settling. Of then picks the current part, counts the runs left and fills in
 * the rewards. A change to the part lasts only once Keep has stored it.
 */
#include "server/league/LeagueSeason.h"

#include "data/EnumMaterial.h"
#include "server/Assets.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

// Each of the caller's seasons; those that are over have their places.
std::map<std::string, LeaguePart> PartsOf(Caller& caller) {
    auto parts = caller.LoadAll<LeaguePart>(LeaguePart::Stored);
    bool isNews = false;
    for (const auto& [season, part] : parts) {
        // A place other than 0 means that this season is settled for the player, so its group
        // needn't be loaded.
        if (part.place != 0) continue;
        auto group = LeagueGroup::Load(caller.AllState(), part.group);
        if (group.settled || caller.Milliseconds() / 1000 < group.rewardAt) continue;
        group.Settle(caller);
        isNews = true;
    }
    // The map was read before the settling, so it is read again to bring in the new places.
    return isNews ? caller.LoadAll<LeaguePart>(LeaguePart::Stored) : parts;
}

// Free runs come on Wednesday and on Saturday, one for an advert each day.
void CountRuns(Caller& caller, const SeasonTimeInfoDto& season, const LeaguePart& part, ChampionStaticConfigDto& runs) {
    constexpr std::int64_t ToSaturday = 3 * 86'400;
    const std::int64_t since = caller.Milliseconds() / 1000 - season.StartAtSec();
    // Each comparison adds 1 once its day has come. Four days in, with one free run used, this is
    // 1 + 1 - 1 = 1; before the start it is 0.
    runs.freeCount = std::max((since >= 0) + (since >= ToSaturday) - part.freeRuns, 0);
    // This is 1 until Start notes the current day for an advert run, and 0 for the rest of that
    // day.
    runs.adCount = part.advertDay != caller.Day();
    const std::string tickets = "mt." + std::to_string(EnumMaterial::ExpressTicket);
    runs.quickStartCount =
        static_cast<std::int32_t>(std::max<std::int64_t>(Assets::Get(caller, tickets).leftInTime, 0));
}

// The player's own row tells the level that the next season is played on.
SeasonTimeDetailInfoResp Detail(Caller& caller, const SeasonAsk&) {
    LeagueSeason season = LeagueSeason::Of(caller);
    const Neighbours people(caller);
    ChampionUserInfoDto own = LeagueRow(people.Me());
    if (season.part) {
        const auto group = LeagueGroup::Load(caller.AllState(), season.part->group);
        season.told.groupInfoDto = group.Told(caller, people, *season.part);
        own = *season.told.groupInfoDto->playerOwnInfo;
    }
    // Set last, because the group's row may have replaced the one made at first.
    own.memberChampionLevel = LeagueLevelOf(caller.AllState(), caller.Member().id);
    season.told.championUserInfoDto = std::move(own);
    return season.told;
}

SeasonTimeScheduleResp Schedule(Caller& caller, const SeasonAsk&) {
    LeagueSeason season = LeagueSeason::Of(caller);
    ChampionUserInfoDto own = LeagueRow(Neighbours(caller).Me());
    own.memberChampionLevel = LeagueLevelOf(caller.AllState(), caller.Member().id);
    season.told.championUserInfoDto = std::move(own);
    return season.told;
}

const Serve schedule(ChampionRemoteApi::GetSchedule, Schedule), detail(ChampionRemoteApi::GetSeasonDetail, Detail);

// ---- enemies, rewards, history

ChampionGameConfig Enemies(Caller& caller, const ArrayAsk& ask) {
    const LeagueSeason season = LeagueSeason::Of(caller);
    double strength = LeagueGroup::StrengthFor(Neighbours(caller).Me());
    // All members of a group meet enemies of the strength stored with it. Without a group the
    // player's own strength is used, and Bronze as the level.
    if (season.part) strength = LeagueGroup::Load(caller.AllState(), season.part->group).strength;
    auto config =
        caller.Configured<ChampionGameConfig>("championshipSeason.getSeasonRankGameInfo", {{"leagueBase", strength}});
    const RankEnum level = season.part ? season.part->level : RankEnum::Bronze;
    config.ArrayId = ask.arrayId;
    config.rankName = rec::NameOf(level);
    for (MonsterBaseAttributeConfigurationDto& enemy : config.enemyBaseConfig) enemy.RankEnum = config.rankName;
    return config;
}

std::string Claim(Caller& caller, const ClaimAsk& ask) {
    LeagueSeason season = LeagueSeason::Of(caller);
    // Of has settled the group by now if it was due, so place 0 means that no place has been given
    // yet. The claimed mark lets a reward be taken once.
    if (!season.part || ask.championId != season.Id() || season.part->place == 0 || season.part->claimed)
        throw Refusal(LeagueSeason::NotNow, "There is no reward to take");
    season.part->claimed = true;
    season.Keep(caller);
    // The level is the one that this season was played on, which may differ from the player's
    // present one.
    return LeagueReward(LeagueRewards(caller, season.part->level), season.part->place);
}

std::vector<ChampionUserHisDto> History(Caller& caller, const HistoryAsk&) {
    std::vector<ChampionUserHisDto> seasons;
    // Seasons still without a place are left out; the sort below puts the newest first.
    for (const auto& [season, part] : PartsOf(caller))
        if (part.place != 0) seasons.push_back({part.level, part.startTs, part.maxWave, part.place});
    std::ranges::sort(seasons, std::greater(), &ChampionUserHisDto::startTime);
    return seasons;
}

const Serve enemies(ChampionRemoteApi::GetGameConfig, Enemies), claim(ChampionRemoteApi::ClaimRewards, Claim),
    history(ChampionRemoteApi::GetHistory, History);

}  // namespace

LeagueSeason LeagueSeason::Of(Caller& caller) {
    // This comes before the level is read, so that seasons which are over are settled by then.
    const auto parts = PartsOf(caller);
    const RankEnum level = LeagueLevelOf(caller.AllState(), caller.Member().id);
    const Caller::Texts own{{"league level", std::to_string(static_cast<int>(level))}};
    LeagueSeason season{caller.Configured<SeasonTimeDetailInfoResp>("championshipSeason.getSeasonTimeInfo", {}, own),
                        {}};
    // Keep stores the part under the same text of the season's id. Without a match the part stays
    // empty, which means that the player hasn't joined.
    if (const auto part = parts.find(std::to_string(season.Id())); part != parts.end()) season.part = part->second;
    CountRuns(caller, season.Time(), season.part.value_or(LeaguePart()), *season.told.staticConfig);
    // Who has joined sees the rewards of the level they joined on, others those of their present
    // level.
    season.told.currentRewards = LeagueRewards(caller, season.part ? season.part->level : level);
    return season;
}

void LeagueSeason::Keep(Caller& caller) const {
    // The part must be set, as the optional is read without a check. What was told isn't stored;
    // Of builds it anew each time.
    caller.Store(LeaguePart::Stored, *part, std::to_string(Id()));
}

bool LeagueSeason::CanPlay(const Caller& caller) const {
    const std::int64_t now = caller.Milliseconds() / 1000;
    // The start itself counts as inside, the end doesn't. A member has until the settling, anybody
    // else until the freeze.
    return Time().StartAtSec() <= now && now < (part ? Time().SettleAtSec() : Time().FrozeAtSec());
}

// Neighbours rise with the days that they have played; those in the caller's group are where it is.
ChampionMemberDetailDto LeagueLevels(Caller& caller, const Neighbours& people, const PlayerCard& who) {
    constexpr double DaysEach = 30;
    State& state = caller.AllState();
    if (Neighbours::IsMadeUp(who)) {
        // 75 days of growth give 1 + 2 = 3; from 180 days on the level stays at 7.
        const int level = std::clamp(1 + static_cast<int>(people.GrowthDay(who) / DaysEach), 1, 7);
        const LeagueSeason season = LeagueSeason::Of(caller);
        const auto isWho = [&who](const LeagueRival& rival) { return rival.who.memberId == who.memberId; };
        // A neighbour outside the caller's group has the level worked out from growth, both as the
        // present and as the best one.
        if (!season.part || std::ranges::none_of(LeagueGroup::Load(state, season.part->group).rivals, isWho))
            return {level, level};
        const int shared = static_cast<int>(season.part->level);
        return {shared, std::max(shared, level)};
    }
    ChampionMemberDetailDto levels{static_cast<int>(LeagueLevelOf(state, who.memberId)), 1};
    // The best level is the highest of the seasons played and the present level, which may be
    // above them all.
    for (const auto& [season, part] : state.LoadAll<LeaguePart>(who.memberId, LeaguePart::Stored))
        levels.BestLevel = std::max(levels.BestLevel, static_cast<int>(part.level));
    levels.BestLevel = std::max(levels.BestLevel, levels.MemberChampionLevel);
    return levels;
}

}  // namespace kelvrax::server
