/*
 * Answers what a member sees of the guild war: the season with today's rival, the flags on the
 * guild's page, the shop and the challenges left. Each answer makes its own War from the caller
 * and reads from it. Challenges left are counted from the battles on the own side's list rather
 * than kept as numbers, so a battle added there is at once a challenge spent.
 */
#include "server/guild/War.h"

#include "server/Letters.h"
#include "server/Serve.h"
#include "server/guild/WarDefences.h"
#include "server/people/Describe.h"
#include "server/store/EventShops.h"

namespace kelvrax::server {
namespace {

ChallengeInfo RivalToday(const War& war, const WarSide& rival) {
    ChallengeInfo today{.defenderArchive = war.round.Archive(rival),
                        .attackerLeft = war.ChallengesLeft(),
                        .attackerTotal = GuildRules::Get().war.challengesPerDay};
    for (const WarFighter& fighter : war.round.Deployed(rival)) {
        // Who has no defence isn't shown at all, so the list may be shorter than the deployed
        // side.
        if (!WarDefences::Has(war.caller.AllState(), fighter.member)) continue;
        auto who = Described<DefenderPlayerInfo>(war.guilds.CardOf(fighter.member));
        who.defenderMemberId = fighter.member;
        who.historicalMaxCombatPower = who.combatPower;
        who.defenderLeft = war.ChallengesLeftOf(fighter.member);
        who.defenderTotal = GuildRules::Get().war.perDefender;
        // Says only whether the defender still has challenges left; those of the caller are told
        // in attackerLeft. A former challenge doesn't rule out another.
        who.canChallenge = who.defenderLeft > 0;
        who.hasChallenged = war.HasChallenged(fighter.member);
        who.attackerPredictedWinWarPoint = GuildRules::Get().war.win;
        today.defenderPlayerList.push_back(std::move(who));
    }
    return today;
}

std::optional<GuildWarSchedule> SeasonInfo(Caller& caller, const GuildWarAsk::Own&) {
    // Has to come before War, whose constructor takes the own guild.
    if (!War::IsInGuild(caller)) return {};
    const War war(caller);
    const WarTree tree = war.Tree();
    GuildWarSchedule season = war.round.Season();
    season.guildArchive = war.round.Archive(war.round.Own());
    const WarStanding standing = war.round.StandingOf(war.guild);
    season.lastPromotionStatus = standing.came;
    season.lastRankGuildWarEnumFlag = standing.came != 0;
    season.lastRankGuildWarName = standing.before;
    season.guildJoinFlag = war.round.TakesPart(war.round.Own());
    season.signUpCountInfo = {.signUpNum = static_cast<std::int32_t>(war.round.SignedUp(war.round.Own()).size()),
                              .needSignUpNum = GuildRules::Get().war.signUps,
                              .guildTotalNum = static_cast<std::int32_t>(war.guild.members.size()),
                              .joined = war.HasJoined(),
                              .deployFlag = war.IsDeployed()};
    // Day 0 is left out, so that having no rival then isn't told as a bye.
    season.byeDay = war.round.Day() != 0 && !war.Rival();
    // Cleared first, so that without a rival nothing is left of what Season() may bring.
    season.challengeInfo.reset();
    if (const WarSide* rival = war.Rival()) season.challengeInfo = RivalToday(war, *rival);
    season.unlockedTalentIds = tree.Lit();
    season.memberTotalEnergy = tree.Mine().energy;
    season.memberReceiveEnergy = tree.Claimed();
    season.presetDefender = WarDefences::Own(caller);
    return season;
}

void ShowWar(Caller& caller, const Guild& guild, GuildDetailDto& detail) {
    // Guilds below the war's level keep these zeros.
    detail.guildWarSignUp = detail.guildWarCharge = detail.guildWarBattle = 0;
    if (guild.level < GuildRules::Get().war.guildLevel) return;
    const War war(caller);
    const GuildWarRoundTimeInfo& times = war.round.Times();
    detail.guildWarSignUp = war.round.IsWithin(times.roundStart, times.signUpEnd) && !war.HasJoined();
    detail.guildWarCharge =
        war.round.IsWithin(times.roundStart, times.prepareEnd) && war.Tree().Told().memberEnergyShardBalance > 0;
    // ChallengesLeft is 0 for who isn't deployed or has no rival, so neither needs a check here.
    detail.guildWarBattle = !war.round.IsLocked() && war.ChallengesLeft() > 0;
}
REGISTER_GUILD_DETAIL(ShowWar);

// Who was in a round gets what it has brought, also when nobody looks at the war.
const LettersDue warPrizes(WarRound::SendPrizes);

// Its coins can be spent until the next round.
std::optional<EventShopRun> WarShop(Caller& caller) {
    if (!War::IsInGuild(caller)) return {};
    const War war(caller);
    const GuildWarRoundTimeInfo& times = war.round.Times();
    return EventShopRun{war.round.Season().shopId, war.round.Id(), times.roundStart, times.roundEnd};
}
REGISTER_EVENT_SHOP(GuildWar, WarShop);

const Serve warSeason(GuildWarApi::GetCurrentSeasonInfo, SeasonInfo), myWar(GuildWarApi::GetMyGuildWarInfo, SeasonInfo);

}  // namespace

int War::ChallengesLeft() const {
    // Battles count from their beginning, whatever came of them: with 3 a day, one lost and one
    // left today leave 1.
    const int today = static_cast<int>(std::ranges::count_if(round.Own().battles, [this](const WarBattle& battle) {
        return battle.attacker == Me() && battle.day == round.Day() && IsPaidNow(battle);
    }));
    return IsDeployed() && Rival() ? std::max(GuildRules::Get().war.challengesPerDay - today, 0) : 0;
}

int War::ChallengesLeftOf(std::int64_t defender) const {
    // Over all days of the round and all attackers of the own guild, unlike ChallengesLeft, which
    // is the caller's for one day.
    const auto count = std::ranges::count_if(
        round.Own().battles, [&](const WarBattle& battle) { return battle.defender == defender && IsPaidNow(battle); });
    return std::max(GuildRules::Get().war.perDefender - static_cast<int>(count), 0);
}

bool War::HasChallenged(std::int64_t defender) const {
    // Without IsPaidNow: a battle from before roundStart counts here too.
    return std::ranges::any_of(round.Own().battles, [&](const WarBattle& battle) {
        return battle.attacker == Me() && battle.defender == defender;
    });
}

}  // namespace kelvrax::server
