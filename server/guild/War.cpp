// What a guild's members ask about its war: sign-ups, deployment, battles and their results, places.
#include "server/Describe.h"
#include "server/EventShops.h"
#include "server/Growth.h"
#include "server/Letters.h"
#include "server/Members.h"
#include "server/Serve.h"
#include "server/guild/WarTree.h"

namespace kelvrax::server {
namespace {

constexpr const char *Defence = "warDefence", *Result = "warResult", *NumberOfBattles = "warBattles";

// A member and the round of the own guild
struct War {
    explicit War(Caller& caller) : caller(caller), guilds(caller), guild(guilds.Own()), round(caller, guilds, guild) {}

    std::int64_t Me() const { return caller.Member().id; }
    bool HasJoined() const { return Has(round.Own().fighters, Me()); }
    bool IsDeployed() const { return round.TakesPart(round.Own()) && Has(round.Deployed(round.Own()), Me()); }
    static bool Has(const std::vector<WarFighter>& fighters, std::int64_t member) {
        return std::ranges::count(fighters, member, &WarFighter::member) > 0;
    }
    const WarSide* Rival() const { return round.Rival(round.Own(), round.Day()); }

    int ChallengesLeft() const {
        const int today = static_cast<int>(std::ranges::count_if(round.Own().battles, [this](const WarBattle& battle) {
            return battle.attacker == Me() && battle.day == round.Day();
        }));
        return IsDeployed() && Rival() ? std::max(GuildRules::Get().war.challengesPerDay - today, 0) : 0;
    }
    // By players: neighbours spare each other.
    int ChallengesLeftOf(std::int64_t defender) const {
        const auto count = std::ranges::count(round.Own().battles, defender, &WarBattle::defender);
        return std::max(GuildRules::Get().war.perDefender - static_cast<int>(count), 0);
    }
    bool HasChallenged(std::int64_t defender) const {
        return std::ranges::any_of(round.Own().battles, [&](const WarBattle& battle) {
            return battle.attacker == Me() && battle.defender == defender;
        });
    }

    Caller& caller;
    Guilds guilds;
    Guild guild;
    WarRound round;
};

bool IsInGuild(Caller& caller) {
    return Guilds::Of(caller.AllState(), caller.Member().id) != 0;
}

// ---- defences

std::optional<PresetAAllDataDto> DefenceOf(const War& war, std::int64_t member) {
    const PlayerCard who = war.guilds.CardOf(member);
    if (Neighbours::IsMadeUp(who)) return war.guilds.People().Team(who, 2);
    State& state = war.caller.AllState();
    if (!state.Has(member, Defence)) return {};
    return state.Load<PresetAAllDataDto>(member, Defence);
}

std::optional<GuildDefenderResp> OwnDefence(Caller& caller, const GuildWarAsk::Own&) {
    if (!caller.Has(Defence)) return {};
    const auto kept = caller.Load<PresetAAllDataDto>(Defence);
    return GuildDefenderResp{.presetTalentDefender = kept.presetTalentDefender.value_or(""),
                             .presetEquipDefender = kept.presetEquipDefender.value_or(""),
                             .presetRuneDefender = kept.presetRuneDefender.value_or(""),
                             .presetSlimeDefender = kept.presetSlimeDefender.value_or(""),
                             .presetBuffDefender = kept.presetBuffDefender.value_or(""),
                             .presetSkillReleaseModeDefender = kept.presetSkillReleaseModeDefender.value_or(""),
                             .presetBonusValueDefender = kept.presetBonusValueDefender.value_or(0),
                             .presetCombatPower = kept.presetCombatPower};
}

GuildWarApi::Done KeepDefence(Caller& caller, const GuildWarAsk::Defence& ask) {
    caller.Store(Defence, rec::FromJson<PresetAAllDataDto>(ask.presetDefender));
    return true;
}
GuildWarApi::Done KeepPower(Caller& caller, const GuildWarAsk::DefencePower& ask) {
    auto kept = caller.Load<PresetAAllDataDto>(Defence);
    kept.presetCombatPower = ask.presetCombatPower;
    caller.Store(Defence, kept);
    return true;
}
template <auto Part>
GuildWarApi::Done KeepPart(Caller& caller, const GuildWarAsk::DefencePart& ask) {
    auto kept = caller.Load<PresetAAllDataDto>(Defence);
    kept.*Part = ask.dataStr;
    if (ask.presetCombatPower) kept.presetCombatPower = ask.presetCombatPower;
    caller.Store(Defence, kept);
    return true;
}

// ---- where the war stands

ChallengeInfo RivalToday(const War& war, const WarSide& rival) {
    ChallengeInfo today{.defenderArchive = war.round.Archive(rival),
                        .attackerLeft = war.ChallengesLeft(),
                        .attackerTotal = GuildRules::Get().war.challengesPerDay};
    for (const WarFighter& fighter : war.round.Deployed(rival)) {
        if (fighter.member < Neighbours::FirstId && !war.caller.AllState().Has(fighter.member, Defence)) continue;
        auto who = Described<DefenderPlayerInfo>(war.guilds.CardOf(fighter.member));
        who.defenderMemberId = fighter.member;
        who.combatPower = who.historicalMaxCombatPower = static_cast<std::int64_t>(fighter.power);
        who.defenderLeft = war.ChallengesLeftOf(fighter.member);
        who.defenderTotal = GuildRules::Get().war.perDefender;
        who.canChallenge = who.defenderLeft > 0;
        who.hasChallenged = war.HasChallenged(fighter.member);
        who.attackerPredictedWinWarPoint = GuildRules::Get().war.win;
        today.defenderPlayerList.push_back(std::move(who));
    }
    return today;
}

std::optional<GuildWarSchedule> SeasonInfo(Caller& caller, const GuildWarAsk::Own& ask) {
    if (!IsInGuild(caller)) return {};
    const War war(caller);
    const WarTree tree(caller, war.guilds, war.round, war.guild);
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
    season.byeDay = war.round.Day() != 0 && !war.Rival();
    season.challengeInfo.reset();
    if (const WarSide* rival = war.Rival()) season.challengeInfo = RivalToday(war, *rival);
    season.unlockedTalentIds = tree.Lit();
    season.memberTotalEnergy = tree.Mine().energy;
    season.memberReceiveEnergy = tree.Mine().claimed;
    season.presetDefender = OwnDefence(caller, ask);
    return season;
}

void ShowWar(Caller& caller, const Guild& guild, GuildDetailDto& detail) {
    detail.guildWarSignUp = detail.guildWarCharge = detail.guildWarBattle = 0;
    if (guild.level < GuildRules::Get().war.guildLevel) return;
    const War war(caller);
    const GuildWarRoundTimeInfo& times = war.round.Times();
    const GuildWarMajorRankDto& tier = war.round.TierOf(war.round.StandingOf(guild).points);
    detail.rankGuildWarEnum = tier.rankArenaEnum;
    detail.rankGuildWarName = tier.rankArenaName;
    detail.guildWarSignUp = war.round.IsWithin(times.roundStart, times.signUpEnd) && !war.HasJoined();
    detail.guildWarCharge = war.round.IsWithin(times.roundStart, times.prepareEnd) &&
                            WarTree(caller, war.guilds, war.round, guild).Told().memberEnergyShardBalance > 0;
    detail.guildWarBattle = !war.round.IsLocked() && war.ChallengesLeft() > 0;
}
REGISTER_GUILD_DETAIL(ShowWar);

// Who was in a round gets what it has brought, also when nobody looks at the war.
const LettersDue warPrizes([](Caller& caller) {
    if (IsInGuild(caller)) War{caller};
});

// ---- signing up and deployment

SignUpMemberResp SignUp(Caller& caller, const GuildWarAsk::Own&) {
    War war(caller);
    if (war.guild.level < GuildRules::Get().war.guildLevel) throw Refusal(GuildWarCode::NotInWar, "Not open yet");
    if (!war.round.IsWithin(war.round.Times().roundStart, war.round.Times().signUpEnd))
        throw Refusal(GuildWarCode::Locked, "It is too late for this round");
    if (!war.HasJoined()) {
        war.round.Own().fighters.push_back({war.Me(), caller.Milliseconds(), war.guilds.CardOf(war.Me()).power});
        war.round.Store();
    }
    return {static_cast<std::int32_t>(war.round.SignedUp(war.round.Own()).size()),
            static_cast<std::int32_t>(war.guild.members.size())};
}

std::vector<GuildMemberSignUpItemResp> SignUps(Caller& caller, const GuildWarAsk::Own&) {
    const War war(caller);
    const std::vector<WarFighter> signedUp = war.round.SignedUp(war.round.Own());
    std::vector<GuildMemberSignUpItemResp> rows;
    for (const GuildMemberInfoDto& who : war.guild.members)
        rows.push_back({.memberId = who.memberId,
                        .avatarUrl = who.avatar,
                        .nickName = who.name,
                        .currentAvatarFrameId = who.CurrentAvatarFrameId.value_or(0),
                        .currentAvatarFrameExpiredTime = who.CurrentAvatarFrameExpiredTime.value_or(0),
                        .nickColor = who.nickColor.value_or(0),
                        .nickExpiredTime = who.nickExpiredTime.value_or(0),
                        .combatPower = who.fightingCapacity.value_or(0),
                        .signUpStatus = War::Has(signedUp, who.memberId)});
    return rows;
}

std::vector<DeployMemberInfoResp> Candidates(const War& war) {
    const std::vector<WarFighter> deployed = war.round.Deployed(war.round.Own());
    std::vector<WarFighter> signedUp = war.round.SignedUp(war.round.Own());
    std::ranges::stable_sort(signedUp, std::greater(), &WarFighter::power);
    std::vector<DeployMemberInfoResp> rows;
    for (const WarFighter& fighter : signedUp) {
        const GuildMemberInfoDto* who = war.guild.Find(fighter.member);
        const PlayerCard card = war.guilds.CardOf(fighter.member);
        auto row = Described<DeployMemberInfoResp>(card);
        row.sortOrder = static_cast<std::int32_t>(rows.size()) + 1;
        row.combatPower = static_cast<std::int64_t>(fighter.power);
        row.deployFlag = War::Has(deployed, fighter.member);
        row.memberRole = who ? who->role : "";
        if (!who)
            row.memberFlag = DeployMemberInfoResp::HasLeft;
        else if (!Neighbours::IsMadeUp(card) && !war.caller.AllState().Has(fighter.member, Defence))
            row.memberFlag = DeployMemberInfoResp::HasNoDefence;
        rows.push_back(std::move(row));
    }
    return rows;
}

std::int32_t Required(const War& war) {
    const auto signedUp = static_cast<std::int32_t>(war.round.SignedUp(war.round.Own()).size());
    return std::min(signedUp, GuildRules::Get().war.deployed);
}

void CheckDeployment(const War& war) {
    if (!war.round.IsWithin(war.round.Times().prepareStart, war.round.Times().prepareFreezeStart))
        throw Refusal(GuildWarCode::Locked, "Teams can't be changed now");
}

DeploySignUpMemberListResp Deployment(Caller& caller, const GuildWarAsk::Own&) {
    const War war(caller);
    CheckDeployment(war);
    DeploySignUpMemberListResp page{.members = Candidates(war),
                                    .canEditDeploy = war.guild.RoleOf(war.Me()) != GuildRoleEnum::member};
    page.membersSelected = {
        static_cast<std::int32_t>(std::ranges::count(page.members, 1, &DeployMemberInfoResp::deployFlag)),
        Required(war)};
    return page;
}

SaveDeployResp Deploy(Caller& caller, const SaveDeployReq& ask) {
    War war(caller);
    war.guilds.Led();
    CheckDeployment(war);
    const std::set<std::int64_t> chosen(ask.selectedMemberIds.begin(), ask.selectedMemberIds.end());
    if (static_cast<std::int32_t>(chosen.size()) != Required(war))
        throw Refusal(GuildWarCode::WrongNumber, "So many can't fight");
    SaveDeployResp saved{.members = Candidates(war)};
    for (const std::int64_t member : chosen) {
        const auto row = std::ranges::find(saved.members, member, &DeployMemberInfoResp::memberId);
        if (row == saved.members.end() || row->memberFlag == DeployMemberInfoResp::HasLeft)
            saved.deployCode = GuildWarCode::MemberGone;
        else if (row->memberFlag == DeployMemberInfoResp::HasNoDefence)
            saved.deployCode = GuildWarCode::HasNoDefence;
    }
    if (saved.deployCode != 0) return saved;
    war.round.Own().chosen.assign(chosen.begin(), chosen.end());
    war.round.Store();
    saved.members = Candidates(war);
    return saved;
}

// ---- the days

WarScheduleMatchResp MatchOf(const War& war, const WarSide& side, int day) {
    const double points = war.round.Points(side, day);
    const WarSide* rival = war.round.Rival(side, day);
    return {side.guild, side.name, side.logo, points, rival && points > war.round.Points(*rival, day)};
}

std::vector<WarScheduleDayResp> Schedule(Caller& caller, const GuildWarAsk::Own&) {
    const War war(caller);
    std::vector<WarScheduleDayResp> days;
    for (int day = 1; day <= WarRound::Days; ++day) {
        const GuildWarRoundBattleTimeInfo& times = war.round.Times().battleTimeInfo.at(std::to_string(day));
        WarScheduleDayResp told{.battleIndex = day, .weekNum = times.weekNum};
        const std::int64_t now = caller.Milliseconds();
        told.battleFlag = now < times.battleStart ? 0 : now < times.freezeStart ? 1 : 2;
        std::set<const WarSide*> met;
        for (const WarSide& side : war.round.Sides()) {
            const WarSide* rival = war.round.Rival(side, day);
            if (met.contains(&side)) continue;
            met.insert(rival);
            const bool isOwn = &side == &war.round.Own() || rival == &war.round.Own();
            if (!rival) {
                told.byeDay = told.byeDay || isOwn;
                if (isOwn || !told.byeGuild) told.byeGuild = MatchOf(war, side, day);
                continue;
            }
            const bool swaps = rival == &war.round.Own();  // the own one comes first
            const WarScheduleMatchResp a = MatchOf(war, swaps ? *rival : side, day),
                                       b = MatchOf(war, swaps ? side : *rival, day);
            (isOwn ? told.attackerGuild : told.otherBattleAttackerGuild) = a;
            (isOwn ? told.defenderGuild : told.otherBattleDefenderGuild) = b;
        }
        days.push_back(std::move(told));
    }
    return days;
}

// ---- battles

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
    if (guild) card.talentIds = WarTree(war.caller, war.guilds, war.round, *guild).Lit();
    return card;
}

GuildWarUpdateBattleResultResp Settle(War& war, std::int64_t id, int result) {
    const auto battle = std::ranges::find(war.round.Own().battles, id, &WarBattle::id);
    if (battle == war.round.Own().battles.end() || battle->attacker != war.Me())
        throw Refusal(GuildWarCode::NoChance, "No such battle has begun");
    const GuildRules::Wars& rules = GuildRules::Get().war;
    battle->end = war.caller.Milliseconds();
    battle->result = result;
    battle->points = result == WarBattle::Won ? rules.win : result == WarBattle::Lost ? rules.loss : 0;
    war.round.Store();
    const GuildWarUpdateBattleResultResp told{.battleResult = result,
                                              .attackerWarPointAwarded = battle->points,
                                              .currentGuildWarPointsAfterUpdate = war.round.Points(war.round.Own()),
                                              .guildWarWarPointsDelta = battle->points};
    war.caller.Store(Result, told, std::to_string(id));
    return told;
}

// Who begins another battle has left the one before.
void LeaveBattle(War& war) {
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
    const auto defence = DefenceOf(war, ask.defenderMemberId);
    if (!War::Has(war.round.Deployed(*rival), ask.defenderMemberId) || !defence ||
        war.ChallengesLeftOf(ask.defenderMemberId) < 1)
        throw Refusal(GuildWarCode::DefenderDone, "They can't be challenged");
    LeaveBattle(war);

    const auto strength = [&war](std::int64_t member) {
        return Growth::On(war.guilds.People().GrowthDay(war.guilds.CardOf(member))).power;
    };
    const double weaker = std::min(strength(war.Me()), strength(ask.defenderMemberId));
    auto told = caller.Configured<GuildWarChallengeResp>("guildWar.battle.challenge",
                                                         {{"duel", 1.05 * std::pow(weaker, 1.08)}});
    told.battleRecordId = caller.AllState().Load<std::int64_t>(0, NumberOfBattles) + 1;
    caller.AllState().Store(0, NumberOfBattles, told.battleRecordId);
    told.presetDefender = defence;
    told.attackMember = CardOf(war, war.round.Own(), war.Me());
    told.defenderMember = CardOf(war, *rival, ask.defenderMemberId);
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
    if (caller.Has(Result, id)) return caller.Load<GuildWarUpdateBattleResultResp>(Result, id);
    War war(caller);
    return Settle(war, ask.battleRecordId, ask.battleResult);
}

// A battle that is over, and what both fighters had before it
struct Fought {
    WarBattle battle;
    const WarSide *attackers = nullptr, *defenders = nullptr;
    double attackerHad = 0, defenderHad = 0;
};

// Of the own guild, the earliest first: attacks and defences.
std::vector<Fought> AllFought(const War& war) {
    std::vector<Fought> all;
    const WarSide& own = war.round.Own();
    for (int day = 1; day <= WarRound::Days; ++day) {
        const WarSide* rival = war.round.Rival(own, day);
        if (!rival) continue;
        for (const auto& [attackers, defenders] : {std::pair(&own, rival), std::pair(rival, &own)})
            for (const WarBattle& battle : war.round.Battles(*attackers, day))
                if (battle.end != 0) all.push_back({battle, attackers, defenders});
    }
    std::ranges::stable_sort(all, {}, [](const Fought& fought) { return fought.battle.start; });
    std::map<std::int64_t, double> points;
    for (Fought& fought : all) {
        fought.defenderHad = points[fought.battle.defender];
        fought.attackerHad =
            std::exchange(points[fought.battle.attacker], points[fought.battle.attacker] + fought.battle.points);
    }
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
    const auto rows = static_cast<std::size_t>(std::clamp(ask.rows, 1, 100)),
               first = std::min(static_cast<std::size_t>(std::max(ask.page - 1, 0)) * rows, all.size());
    std::vector<GuildWarBattleRecordResp> records;
    for (std::size_t i = first; i < std::min(first + rows, all.size()); ++i) {
        const auto& [battle, attackers, defenders, attackerHad, defenderHad] = all[i];
        const bool isOwn = attackers == &war.round.Own();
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
    const auto defence = DefenceOf(war, ask.memberId);
    if (!defence) throw Refusal(GuildWarCode::HasNoDefence, "They have no defence");
    const PlayerCard who = war.guilds.CardOf(ask.memberId);
    auto told = Described<GuildWarMemberInfo>(who);
    told.server = ZoneName;
    told.presetDefender = defence;
    std::map<std::int64_t, double> points;  // of all who fight in the group
    for (const WarSide& side : war.round.Sides()) {
        if (War::Has(side.fighters, ask.memberId)) {
            const GuildArchive archive = war.round.Archive(side);
            told.currentRank = told.bestRank = archive.rankLevel;
            told.currentRankEnum = told.bestRankEnum = archive.rankGuildWarEnum;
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
    if (told.currentPoints > 0)
        told.leaderboard = 1 + static_cast<std::int32_t>(std::ranges::count_if(
                                   points, [&](const auto& other) { return other.second > points[ask.memberId]; }));
    return told;
}

// ---- the shop: its coins can be spent until the next round

std::optional<EventShopRun> WarShop(Caller& caller) {
    if (!IsInGuild(caller)) return {};
    const War war(caller);
    const GuildWarRoundTimeInfo& times = war.round.Times();
    return EventShopRun{war.round.Season().shopId, war.round.Id(), times.roundStart, times.roundEnd};
}
REGISTER_EVENT_SHOP(GuildWar, WarShop);

// ---- places

GuildWarGroupRankResp Ranked(const War& war, std::vector<GuildWarGroupRankItemDto> rows) {
    std::ranges::stable_sort(rows, std::greater(), &GuildWarGroupRankItemDto::value);
    GuildWarGroupRankResp told{.server = ZoneName};
    for (GuildWarGroupRankItemDto& row : rows) {
        row.rank = static_cast<std::int32_t>(&row - rows.data()) + 1;
        if (row.guildId != std::to_string(war.guild.record.id)) continue;
        told.mineRank = row.rank;
        told.mineRankInfo = row;
    }
    constexpr std::size_t Most = 100;
    rows.resize(std::min(rows.size(), Most));
    told.rankList = std::move(rows);
    return told;
}

GuildWarGroupRankResp GroupRank(Caller& caller, const GuildWarAsk::Rank&) {
    const War war(caller);
    std::vector<GuildWarGroupRankItemDto> rows;
    for (const WarSide& side : war.round.Sides())
        rows.push_back({0, std::to_string(side.guild), side.name, side.logo, war.round.Points(side)});
    return Ranked(war, std::move(rows));
}

GuildWarGroupRankResp SeasonRank(Caller& caller, const GuildWarAsk::Rank&) {
    const War war(caller);
    std::vector<GuildWarGroupRankItemDto> rows;
    for (const Guild& guild : war.guilds.All())
        rows.push_back({0, std::to_string(guild.record.id), guild.record.name, guild.record.logo,
                        static_cast<double>(war.round.StandingOf(guild).points)});
    return Ranked(war, std::move(rows));
}

// ---- the tree

void CheckCharging(const War& war) {
    if (!war.round.IsWithin(war.round.Times().roundStart, war.round.Times().prepareEnd))
        throw Refusal(GuildWarCode::NotPreparing, "The tree rests");
}

GetGuildTalentTreeResp Tree(Caller& caller, const GuildWarAsk::Own&) {
    const War war(caller);
    return WarTree(caller, war.guilds, war.round, war.guild).Told();
}
GetGuildTalentTreeResp DonateShards(Caller& caller, const GuildWarAsk::Donation& ask) {
    const War war(caller);
    CheckCharging(war);
    WarTree tree(caller, war.guilds, war.round, war.guild);
    tree.Donate(ask.donateEnergy);
    return tree.Told();
}
GetGuildTalentTreeResp Charge(Caller& caller, const GuildWarAsk::Charge& ask) {
    const War war(caller);
    war.guilds.Led();
    CheckCharging(war);
    WarTree tree(caller, war.guilds, war.round, war.guild);
    tree.Charge(ask.talentId, ask.consumeEnergy);
    return tree.Told();
}

GuildWarChargeInfo Boxes(Caller& caller, const GuildWarAsk::Own&) {
    const War war(caller);
    return {war.round.Season().chargeBoxList, WarTree(caller, war.guilds, war.round, war.guild).Mine().energy};
}
ClaimChargeChestsResp OpenChargeBoxes(Caller& caller, const GuildWarAsk::Chests& ask) {
    const War war(caller);
    return WarTree(caller, war.guilds, war.round, war.guild).Claim(ask.memberReceiveEnergy);
}

std::vector<GuildWarTalentRankItemDto> ChargeRows(const War& war, bool today) {
    std::vector<GuildWarTalentRankItemDto> rows;
    for (const WarTree::Charged& place : WarTree(war.caller, war.guilds, war.round, war.guild).Places(today)) {
        const PlayerCard who = war.guilds.CardOf(place.member);
        rows.push_back(Described<GuildWarTalentRankItemDto>(who));
        rows.back().rank = static_cast<std::int32_t>(rows.size());
        rows.back().points = place.energy;
        rows.back().guildName = war.guild.record.name;
        rows.back().guildLogo = war.guild.record.logo;
        rows.back().server = ZoneName;
        const auto team = war.guilds.People().Slimes(who, 1);
        if (team.empty()) continue;
        rows.back().slimeId = team.front().towerId;
        rows.back().slimeSkin = team.front().skinId;
        if (team.front().artifactData) rows.back().artifactId = team.front().artifactData->artifactId;
    }
    return rows;
}

GuildWarTalentRankResp ChargeRank(Caller& caller, const GuildWarAsk::Rank&) {
    const War war(caller);
    GuildWarTalentRankResp told{
        .rankList = ChargeRows(war, false), .server = ZoneName, .todayRankList = ChargeRows(war, true)};
    const auto mine = [&war](const auto& rows, auto& rank, auto& info) {
        const auto found = std::ranges::find(rows, std::to_string(war.Me()), &GuildWarTalentRankItemDto::memberId);
        if (found == rows.end()) return;
        rank = found->rank;
        info = *found;
    };
    mine(told.rankList, told.mineRank, told.mineRankInfo);
    mine(told.todayRankList, told.todayMineRank, told.todayMineRankInfo);
    return told;
}

const Serve warServing[] = {
    {GuildWarApi::GetCurrentSeasonInfo, SeasonInfo},
    {GuildWarApi::GetMyGuildWarInfo, SeasonInfo},
    {GuildWarApi::SignUpMember, SignUp},
    {GuildWarApi::GetGuildMemberSignUpList, SignUps},
    {GuildWarApi::GetSignUpMemberList, Deployment},
    {GuildWarApi::SaveDeploy, Deploy},
    {GuildWarApi::GetWarSchedule, Schedule},
    {GuildWarApi::Challenge, Challenge},
    {GuildWarApi::UpdateBattleResult, EndBattle},
    {GuildWarApi::GetWarBattleRecords, BattleRecords},
    {GuildWarApi::GetGuildWarMemberInfo, MemberInfo},
    {GuildWarApi::getGuildGroupRank, GroupRank},
    {GuildWarApi::GetGuildWarRank, SeasonRank},
    {GuildWarApi::GetChargeRank, ChargeRank},
    {GuildWarApi::GetChargeChestInfo, Boxes},
    {GuildWarApi::ClaimChargeChests, OpenChargeBoxes},
    {GuildWarApi::GetGuildTalentTree, Tree},
    {GuildWarApi::DonateChargeEnergy, DonateShards},
    {GuildWarApi::ChargeTalentTreeFromWarehouse, Charge},
    {GuildWarApi::GetGuildDefender, OwnDefence},
    {GuildWarApi::UpdatePresetDefender, KeepDefence},
    {GuildWarApi::UpdateDefenderPresetCombatPower, KeepPower},
    {GuildWarApi::UpdateDefenderEquip, KeepPart<&PresetAAllDataDto::presetEquipDefender>},
    {GuildWarApi::UpdateDefenderInscription, KeepPart<&PresetAAllDataDto::presetRuneDefender>},
    {GuildWarApi::UpdateDefenderTower, KeepPart<&PresetAAllDataDto::presetSlimeDefender>},
};

}  // namespace
}  // namespace kelvrax::server
