// Playing in the league: into a group, the start of each run, the waves that it reached.
#include "framework/encoding/EncryptUtility.h"
#include "server/Serve.h"
#include "server/league/LeagueSeason.h"
#include "server/people/Growth.h"

namespace kelvrax::server {
namespace {

constexpr int WrongRun = 400;
// One record for each blessing, holding the season in which it last helped.
constexpr const char* BuffRecord = "leagueBuff";

// How far the neighbours come follows from how far the player did.
int UsualWave(const std::map<std::string, LeaguePart>& parts) {
    // Used when there is no earlier season to take an average from.
    constexpr int AtFirst = 38;
    std::vector<LeaguePart> played;
    for (const auto& [season, part] : parts) played.push_back(part);
    // The latest start comes first, so the cut to two below keeps the newest seasons. Best waves
    // of 40 and 45 give 85 / 2 in whole numbers, which is 42.
    std::ranges::sort(played, std::greater(), &LeaguePart::startTs);
    played.resize(std::min<std::size_t>(played.size(), 2));
    int waves = 0;
    for (const LeaguePart& part : played) waves += part.maxWave;
    return played.empty() ? AtFirst : waves / static_cast<int>(played.size());
}

std::vector<LeagueRival> RivalsFor(Caller& caller, const Neighbours& people, const LeagueGroup& group) {
    const PlayerCard& me = people.Me();
    // A power below 1 counts as 1, which keeps the division and the logarithm further down
    // defined.
    const double mine = std::max(me.power, 1.0), usual = UsualWave(caller.LoadAll<LeaguePart>(LeaguePart::Stored));
    std::vector<PlayerCard> nearest = people.Near(mine, INT32_MAX);
    // Only made-up neighbours become rivals; real players get into a group through Join.
    std::erase_if(nearest, [](const PlayerCard& who) { return !Neighbours::IsMadeUp(who); });
    // One place is left for the player who opens the group.
    nearest.resize(std::min<std::size_t>(nearest.size(), LeagueGroup::Size - 1));
    std::vector<LeagueRival> rivals;
    for (PlayerCard& who : nearest) {
        const double luck = people.Luck(who, {"league", std::to_string(group.season)}) - 0.5;
        // Equal power and a draw of 0.5 give the usual wave itself. With a usual wave of 38, twice
        // the power and a draw of 0.75, it is 38 + 12.48 + 2.5, cut to 52.
        const double last = usual + 18 * std::log(std::max(who.power, 1.0) / mine) + 10 * luck;
        // A share of eight hours in milliseconds, added to the group's start. It is worked out
        // before the next line, which moves who away.
        const auto wakes = static_cast<std::int64_t>(people.Luck(who, {"wakes"}) * 8 * 3'600'000);
        rivals.push_back({std::move(who), std::max(static_cast<int>(last), 1), group.startTs + wakes});
    }
    return rivals;
}

// Players of this server meet before anybody else does.
LeagueGroup FindGroup(Caller& caller, const Neighbours& people, const SeasonTimeInfoDto& season, RankEnum level) {
    State& state = caller.AllState();
    LeagueGroup group{.season = season.championId,
                      .startTs = season.startTs,
                      .settleAt = season.SettleAtSec(),
                      .rewardAt = season.RewardAtSec(),
                      .level = level,
                      .number = 1};
    // Numbers are tried upwards from 1. The first stored group of this level with room for a
    // player is taken; a number without a stored group ends the search and goes to the new one.
    // Rivals don't count against the room, as Join makes them give way.
    for (; LeagueGroup::Has(state, group.Id()); ++group.number) {
        LeagueGroup open = LeagueGroup::Load(state, group.Id());
        if (open.level == level && open.players.size() < LeagueGroup::Size) return open;
    }
    // Strength and rivals are measured by the player who opens the group. Nothing is stored before
    // Join.
    group.strength = LeagueGroup::StrengthFor(people.Me());
    group.rivals = RivalsFor(caller, people, group);
    return group;
}

void Join(Caller& caller, LeagueGroup& group) {
    group.players.push_back(caller.Member().id);
    // A new group with Size - 1 rivals and its first player is exactly full and loses nobody.
    // After that each player who comes pushes out one rival, so one removal is enough.
    if (group.players.size() + group.rivals.size() > LeagueGroup::Size) group.rivals.pop_back();  // the least like them
    group.Keep(caller.AllState());
}

// ---- runs

// A blessing of the fountain helps in one season only.
void TakeBlessings(Caller& caller, std::int64_t season, const std::optional<std::string>& extra, bool unchecked) {
    if (!extra) return;
    const auto along = rec::FromJson<ChampionStartExtDto>(*extra).tempBuffs.value_or(std::vector<ChampionBuffHis>());
    for (const ChampionBuffHis& buff : along) {
        const auto usedIn = caller.Load<std::int64_t>(BuffRecord, buff.buffId);
        // Zero means that no season is on record. The current season passes again, so the same
        // blessing can come along on its later runs.
        if (usedIn != 0 && usedIn != season && !unchecked)
            throw Refusal(ChampionRemoteApi::DuplicateBuff, "This blessing has helped in an earlier season");
        caller.Store(BuffRecord, season, buff.buffId);
    }
}

// The key's Base64 between two letters.
std::string NewGroupToken() {
    return "k" + EncryptUtility::GenerateKey() + "k";
}

// Who asks again, as the answer was lost, is in the group already.
ChampionGroupDto Match(Caller& caller, const MatchAsk& ask) {
    LeagueSeason season = LeagueSeason::Of(caller);
    const Neighbours people(caller);
    State& state = caller.AllState();
    if (season.part) return LeagueGroup::Load(state, season.part->group).Told(caller, people, *season.part);
    if (!season.CanPlay(caller)) throw Refusal(LeagueSeason::NotNow, "Nobody can join the league now");
    // A refusal here comes before a group is looked for or stored.
    TakeBlessings(caller, season.Id(), ask.extra, ask.ignoreExtraCheck);
    const RankEnum level = LeagueLevelOf(state, caller.Member().id);
    // This has to come before Keep. The rivals' waves follow from the stored parts, and the new
    // part, with the latest start and no wave reached, would pull the average down.
    LeagueGroup group = FindGroup(caller, people, season.Time(), level);
    // Joining is the first free run too, so both counts begin at 1 and its code is noted. A free
    // Start that sends FirstStart is then taken for a repeat and counts nothing.
    season.part = {.group = group.Id(),
                   .level = level,
                   .token = NewGroupToken(),
                   .playCount = 1,
                   .freeRuns = 1,
                   .lastStarts = {{ChampionStartModeEnum::Free, ChampionRemoteApi::FirstStart}},
                   .startTs = season.Time().startTs};
    season.Keep(caller);
    Join(caller, group);
    return group.Told(caller, people, *season.part);
}

// What a run costs beside free ones and adverts, the game has taken by itself.
std::optional<bool> Start(Caller& caller, const StartedAsk& ask) {
    LeagueSeason season = LeagueSeason::Of(caller);
    const auto mode = rec::FromName<ChampionStartModeEnum>(ask.startType);
    if (!mode || !season.part || ask.championId != season.Id() || !season.CanPlay(caller))
        throw Refusal(LeagueSeason::NotNow, "No run can begin now");
    LeaguePart& part = *season.part;
    // A reference into the part, so the new code assigned below is kept along with it. A mode that
    // wasn't used before gets an empty code here.
    std::string& code = part.lastStarts[*mode];
    // The same code in the same mode repeats a request that was counted already, so it succeeds
    // without using up a run.
    if (!ask.uniqCode.empty() && code == ask.uniqCode) return true;
    const ChampionStaticConfigDto& runs = *season.told.staticConfig;
    // Both counts come from LeagueSeason::Of, which has taken off the runs noted in the part.
    // Other modes have no limit here.
    if ((mode == ChampionStartModeEnum::Free && runs.freeCount < 1) ||
        (mode == ChampionStartModeEnum::Ad && runs.adCount < 1))
        throw Refusal(LeagueSeason::NotNow, "No such run is left");
    TakeBlessings(caller, season.Id(), ask.extra, ask.ignoreExtraCheck);
    code = ask.uniqCode;
    ++part.playCount;
    if (mode == ChampionStartModeEnum::Free) ++part.freeRuns;
    // CountRuns compares this with the current day, so the advert run is used up until the day
    // changes.
    if (mode == ChampionStartModeEnum::Ad) part.advertDay = caller.Day();
    season.Keep(caller);
    return true;
}

ChampionPlayInfoDto RunIn(const std::string& text, const std::string& token) {
    try {
        // Takes off the two letters that NewGroupToken put around the key. Errors in cutting,
        // decrypting or parsing all end in the one refusal below.
        const std::string key = token.substr(1, token.size() - 2);
        return rec::FromJson<ChampionPlayInfoDto>(EncryptUtility::Decrypt(text, key));
    } catch (const std::exception&) {
        throw Refusal(WrongRun, "This isn't the group's key");
    }
}

Nothing Played(Caller& caller, const PlayedAsk& ask) {
    LeagueSeason season = LeagueSeason::Of(caller);
    // In seconds: a grace of 5 minutes adds 300 to the settling time, so a run that ends late can
    // still be reported.
    const std::int64_t until = season.Time().SettleAtSec() + season.told.staticConfig->playGraceMinute * 60;
    if (!season.part || ask.championId != season.Id() || caller.Milliseconds() / 1000 >= until)
        throw Refusal(ChampionRemoteApi::ErrorUploadFailedSettled, "The season takes no more waves");
    LeaguePart& part = *season.part;
    const ChampionPlayInfoDto played = RunIn(ask.encryptData, part.token);
    // The decrypted run has to name this season and this player, whatever the request around it
    // says.
    if (played.championId != season.Id() || played.userId != caller.Member().userId)
        throw Refusal(WrongRun, "This is somebody else's run");
    // An equal or lower wave is answered as a success but changes nothing, so maxWaveTs stays the
    // time at which the best wave was first reported.
    if (played.maxWave <= part.maxWave) return {};
    part.maxWave = played.maxWave;
    part.maxWaveTs = caller.Milliseconds();
    season.Keep(caller);
    return {};
}

const Serve match(ChampionRemoteApi::MathGroup, Match), start(ChampionRemoteApi::SetStarted, Start),
    played(ChampionRemoteApi::SyncMaxWave, Played);

}  // namespace
}  // namespace kelvrax::server
