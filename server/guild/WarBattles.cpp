// Battles of the guild war: challenges, their results, and what is told of them and their fighters.
#include "server/Members.h"
#include "server/Serve.h"
#include "server/guild/WarDefences.h"
#include "server/people/Describe.h"

namespace kelvrax::server {
namespace {

// Results are kept for each caller by battle id, the number once for everybody, so that ids differ
// between guilds, too.
constexpr const char *Result = "warResult", *NumberOfBattles = "warBattles";

// The side's guild is written over the card's, so a battle shows whom somebody fights for in it. T
// needs the three guild fields.
template <class T>
T OfSide(const War& war, const WarSide& side, std::int64_t member) {
    auto card = Described<T>(war.guilds.CardOf(member));
    card.guildId = side.guild;
    card.guildName = side.name;
    card.guildLogo = side.logo;
    return card;
}

ChallengeMemberInfoResp CardOf(const War& war, const WarSide& side, std::int64_t member) {
    const std::optional<Guild> guild = war.guilds.Find(side.guild);
    auto card = OfSide<ChallengeMemberInfoResp>(war, side, member);
    card.signUpNum = static_cast<std::int32_t>(war.round.SignedUp(side).size());
    card.historicalMaxCombatPower = card.combatPower;
    // The talents come from the tree of the side's own guild, rival or not; if the guild isn't
    // found, they stay as described.
    if (guild) card.talentIds = WarTree(war.caller, war.guilds, war.round, *guild).Lit();
    return card;
}

// Ends a battle of the caller and scores it. It doesn't look whether the battle has ended before,
// so its callers must: EndBattle by the stored answer, LeaveBattle by end.
GuildWarUpdateBattleResultResp Settle(War& war, std::int64_t id, int result) {
    const auto battle = std::ranges::find(war.round.Own().battles, id, &WarBattle::id);
    if (battle == war.round.Own().battles.end() || battle->attacker != war.Me())
        throw Refusal(GuildWarCode::NoChance, "No such battle has begun");
    const GuildRules::Wars& rules = GuildRules::Get().war;
    battle->end = war.caller.Milliseconds();
    battle->result = result;
    // A battle without a day gets the day it ends on, at least 1; one that was left keeps 0.
    if (battle->day == 0 && result != WarBattle::Left) battle->day = std::max(war.round.Day(), 1);
    battle->points = result == WarBattle::Won ? rules.win : result == WarBattle::Lost ? rules.loss : 0;
    war.round.Store();
    const GuildWarUpdateBattleResultResp told{.battleResult = result,
                                              .attackerWarPointAwarded = battle->points,
                                              .currentGuildWarPointsAfterUpdate = war.round.Points(war.round.Own()),
                                              .guildWarWarPointsDelta = battle->points};
    // EndBattle repeats this answer. A battle that was left has one too, so a result that comes
    // late for it changes nothing.
    war.caller.Store(Result, told, std::to_string(id));
    return told;
}

// Who begins another battle has left the one before.
void LeaveBattle(War& war) {
    // One is enough to look for: Challenge calls this before it adds a battle, so it never adds a
    // second open one.
    const auto left = std::ranges::find_if(war.round.Own().battles, [&war](const WarBattle& battle) {
        return battle.attacker == war.Me() && battle.end == 0;
    });
    if (left != war.round.Own().battles.end()) Settle(war, left->id, WarBattle::Left);
}

GuildWarChallengeResp Challenge(Caller& caller, const GuildWarAsk::Challenge& ask) {
    War war(caller);
    const WarSide* rival = war.Rival();
    if (!rival || war.round.IsLocked()) throw Refusal(GuildWarCode::Locked, "Nobody fights now");
    if (war.ChallengesLeft() < 1) throw Refusal(GuildWarCode::NoChance, "No challenge is left today");
    const auto defence = WarDefences::Of(war, ask.defenderMemberId);
    if (!War::Has(war.round.Deployed(*rival), ask.defenderMemberId) || !defence ||
        war.ChallengesLeftOf(ask.defenderMemberId) < 1)
        throw Refusal(GuildWarCode::DefenderDone, "They can't be challenged");
    // Only after all refusals, so that a challenge that is refused doesn't end the battle still
    // running. The counts above stay right, as a battle that was left remains on the list.
    LeaveBattle(war);

    const double duel =
        war.guilds.People().DuelStrength(war.guilds.CardOf(war.Me()), war.guilds.CardOf(ask.defenderMemberId));
    auto told = caller.Configured<GuildWarChallengeResp>("guildWar.battle.challenge", {{"duel", duel}});
    // Taken from a counter and stored at once, since Settle and the stored results find a battle
    // by this id alone.
    told.battleRecordId = caller.AllState().Load<std::int64_t>(0, NumberOfBattles) + 1;
    caller.AllState().Store(0, NumberOfBattles, told.battleRecordId);
    told.presetDefender = defence;
    told.attackMember = CardOf(war, war.round.Own(), war.Me());
    told.defenderMember = CardOf(war, *rival, ask.defenderMemberId);
    // The day is that of the beginning: ChallengesLeft counts by it, even if the battle ends on
    // another.
    war.round.Own().battles.push_back({.id = told.battleRecordId,
                                       .attacker = war.Me(),
                                       .defender = ask.defenderMemberId,
                                       .start = caller.Milliseconds(),
                                       .day = war.round.Day()});
    war.round.Store();
    return told;
}

// The same result may come again, when its answer was lost.
GuildWarUpdateBattleResultResp EndBattle(Caller& caller, const GuildWarUpdateBattleResultReq& ask) {
    const std::string id = std::to_string(ask.battleRecordId);
    // Before War is made, so a repeated result is answered without being scored twice, even if the
    // round has moved on.
    if (caller.Has(Result, id)) return caller.Load<GuildWarUpdateBattleResultResp>(Result, id);
    War war(caller);
    return Settle(war, ask.battleRecordId, ask.battleResult);
}

// A battle that is over, and what both fighters had before it
struct Fought {
    WarBattle battle;
    // These point into the War's round, so a Fought must not outlive it; battle is a copy.
    const WarSide *attackers = nullptr, *defenders = nullptr;
    double attackerHad = 0, defenderHad = 0;
};

// Of the own guild, the earliest first: attacks and defences.
std::vector<Fought> AllFought(const War& war) {
    std::vector<Fought> all;  // of the whole group: rivals have won points against others, too
    for (int day = 1; day <= WarRound::Days; ++day)
        for (const WarSide& side : war.round.Sides()) {
            const WarSide* rival = war.round.Rival(side, day);
            if (!rival) continue;
            // These are the side's attacks; its defences come in with the rival's turn.
            for (const WarBattle& battle : war.round.Battles(side, day))
                if (battle.end != 0) all.push_back({battle, &side, rival});
        }
    std::ranges::stable_sort(all, {}, [](const Fought& fought) { return fought.battle.start; });
    // Needs the order by time: each battle sees what the ones before it brought. Who has 3 and
    // wins 2 gets attackerHad 3, and 5 in the next battle. Defenders win nothing but may have
    // points from their own attacks.
    std::map<std::int64_t, double> points;
    for (Fought& fought : all) {
        fought.defenderHad = points[fought.battle.defender];
        fought.attackerHad =
            std::exchange(points[fought.battle.attacker], points[fought.battle.attacker] + fought.battle.points);
    }
    const WarSide* own = &war.round.Own();
    // Only now, since fighters have won points in battles without the own guild. Compared by
    // address, so Own() must be one of Sides().
    std::erase_if(all, [own](const Fought& fought) { return fought.attackers != own && fought.defenders != own; });
    return all;
}

GuildWarBattlePlayerInfoResp Fighter(const War& war, const WarSide& side, std::int64_t member, double had,
                                     double gained) {
    auto fighter = OfSide<GuildWarBattlePlayerInfoResp>(war, side, member);
    fighter.warPointBefore = had;
    fighter.warPointAward = gained;
    fighter.warPoint = had + gained;
    return fighter;
}

std::vector<GuildWarBattleRecordResp> BattleRecords(Caller& caller, const GuildWarAsk::Records& ask) {
    const War war(caller);
    std::vector<Fought> all = AllFought(war);
    std::ranges::reverse(all);
    // Pages count from 1, and a page below that is the first. Page 3 with 20 rows begins at 40; of
    // 45 battles it shows 5, and a page beyond the end is empty.
    const auto rows = static_cast<std::size_t>(std::clamp(ask.rows, 1, 100)),
               first = std::min(static_cast<std::size_t>(std::max(ask.page - 1, 0)) * rows, all.size());
    std::vector<GuildWarBattleRecordResp> records;
    for (std::size_t i = first; i < std::min(first + rows, all.size()); ++i) {
        const auto& [battle, attackers, defenders, attackerHad, defenderHad] = all[i];
        const bool isOwn = attackers == &war.round.Own();
        // Whether it went well for the own guild: an attack won, or a rival's attack that wasn't,
        // be it lost or left.
        GuildWarBattleRecordResp record{.showResult = (battle.result == WarBattle::Won) == isOwn,
                                        .battleStartTime = battle.start,
                                        .battleEndTime = battle.end,
                                        .isOwnAttacker = isOwn};
        (isOwn ? record.ownGuild : record.otherGuild) =
            Fighter(war, *attackers, battle.attacker, attackerHad, battle.points);
        (isOwn ? record.otherGuild : record.ownGuild) = Fighter(war, *defenders, battle.defender, defenderHad, 0);
        records.push_back(std::move(record));
    }
    return records;
}

GuildWarMemberInfo MemberInfo(Caller& caller, const GuildWarAsk::Member& ask) {
    const War war(caller);
    const auto defence = WarDefences::Of(war, ask.memberId);
    if (!defence) throw Refusal(GuildWarCode::HasNoDefence, "They have no defence");
    const PlayerCard who = war.guilds.CardOf(ask.memberId);
    auto told = Described<GuildWarMemberInfo>(who);
    told.server = ZoneName;
    told.presetDefender = defence;
    std::map<std::int64_t, double> points;  // of all who fight in the group
    for (const WarSide& side : war.round.Sides()) {
        const std::optional<Guild> guild = war.guilds.Find(side.guild);
        // Ranks come from the side on whose list they are; if they are on none, these fields stay
        // as described.
        if (guild && War::Has(side.fighters, ask.memberId)) {
            const WarStanding standing = war.round.StandingOf(*guild);
            const GuildWarMajorRankDto &now = war.round.TierOf(standing.points),
                                       &best = war.round.TierOf(standing.best);
            told.currentRank = now.rankLevel.value_or(1);
            told.currentRankEnum = now.rankArenaEnum;
            told.bestRank = best.rankLevel.value_or(1);
            told.bestRankEnum = best.rankArenaEnum;
        }
        for (int day = 1; day <= WarRound::Days; ++day)
            for (const WarBattle& battle : war.round.Battles(side, day)) {
                points[battle.attacker] += battle.points;
                if (battle.attacker == ask.memberId)
                    (battle.result == WarBattle::Won ? told.victoryPoints : told.defeatPoints) +=
                        static_cast<std::int64_t>(battle.points);
            }
    }
    told.currentPoints = told.victoryPoints + told.defeatPoints;
    // Equal points share a place: with 5, 3, 3 and 1 the places are 1, 2, 2 and 4. Who has points
    // is in the map already, so the lookup adds nothing to it while it is being counted.
    if (told.currentPoints > 0)
        told.leaderboard = 1 + static_cast<std::int32_t>(std::ranges::count_if(
                                   points, [&](const auto& other) { return other.second > points[ask.memberId]; }));
    return told;
}

const Serve warBattles[] = {
    {GuildWarApi::Challenge, Challenge},
    {GuildWarApi::UpdateBattleResult, EndBattle},
    {GuildWarApi::GetWarBattleRecords, BattleRecords},
    {GuildWarApi::GetGuildWarMemberInfo, MemberInfo},
};

}  // namespace
}  // namespace kelvrax::server
