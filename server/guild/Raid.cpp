// What a guild's members ask about its raid: attempts and their results, records, ranks.
#include "server/guild/Raid.h"

#include "server/Calendar.h"
#include "server/Serve.h"
#include "server/people/Growth.h"

namespace kelvrax::server {
namespace {

constexpr const char *Attempts = "raidAttempts", *Blessings = "raidBuff";
constexpr std::int64_t Hour = 3'600'000, Day = 24 * Hour;  // ms

// ---- attempts

// One that has begun and waits for its result
struct Attempt {
    // The key comes from the game with Start and finds the attempt again in Save and Cancel.
    std::int64_t key = 0, at = 0;  // ms
    std::int32_t boss = 0;         // its place in the week
    // What the boss had left when the attempt began; Save accepts no more damage than this.
    std::int64_t hp = 0;
    FIELDS(key, at, boss, hp)
};

bool CanStillCount(const Caller& caller, const Attempt& attempt) {
    return caller.Milliseconds() < attempt.at + Hour;  // the freeze before the end is as long
}
// Bosses fall in the order of their index: an attempt at boss 3 goes on while 2 have fallen and is
// lost with the third.
bool LostItsBoss(const RaidWeek& week, const Attempt& attempt) {
    return week.BossSince(attempt.at).fallen >= attempt.boss;
}

// Who never tells a result has the attempt back after an hour; at once, when somebody else has defeated the boss.
std::int64_t AttemptsLeft(Caller& caller, const RaidWeek& week) {
    std::int64_t left = GuildRules::Get().raid.fightsPerDay - week.DeedsOf(caller.Member().id).countToday;
    // Attempts that wait for a result are taken off as well, or a member could begin any number
    // before telling one. With 3 a day, one result told and one waiting, 1 is left. Attempts begun
    // on an earlier day don't count against today.
    for (const Attempt& attempt : caller.Load<std::vector<Attempt>>(Attempts))
        left -= attempt.at / Day == caller.Day() && CanStillCount(caller, attempt) && !LostItsBoss(week, attempt);
    // Keeps the answer at 0 if more was used than the rules now allow.
    return std::max<std::int64_t>(left, 0);
}

// Milliseconds since the last guild was left, or empty for a player with no such time stored.
std::optional<std::int64_t> SinceLastGuild(Caller& caller) {
    const std::int64_t left = caller.Trusted(caller.Load<LastGuild>(LastGuild::Stored).at);
    if (left == 0) return {};
    return caller.Milliseconds() - left;
}
bool HasChangedGuild(Caller& caller) {
    // No former guild becomes a day and 1 ms, which is just over the limit and so means no. Left
    // five hours ago, 18,000,000 is within 86,400,000 and means yes; exactly one day still does.
    return SinceLastGuild(caller).value_or(Day + 1) <= Day;
}

bool IsPast(const Caller& caller, const char* mark) {
    return caller.Now() >= Calendar::Get().Moment(mark, caller.Now());
}
void CheckTime(const Caller& caller) {
    // The later mark is asked first; the other way round, its refusal would be hidden by that of
    // the freeze.
    if (IsPast(caller, "raid.close")) throw Refusal(GuildCode::RaidSettling, "Places are being settled");
    if (IsPast(caller, "raid.freeze")) throw Refusal(GuildCode::RaidEnding, "The raid ends soon");
}

// A blessing of the fountain helps in one week only.
bool BringsOldBlessings(Caller& caller, const std::string& extra, std::int32_t week) {
    const auto blessings =
        rec::FromJson<GuildRaidStartExtDto>(extra).tempBuffs.value_or(std::vector<GuildRaidBuffHis>());
    // Each blessing keeps the week of its first use, and 0 means unused. One used in week 30 still
    // helps in week 30 and is old in week 31.
    const auto usedBefore = [&](const GuildRaidBuffHis& buff) {
        const auto used = caller.Load<std::int32_t>(Blessings, buff.buffId);
        return used != 0 && used != week;
    };
    // All are checked before the first is marked, so that a start turned down for one old blessing
    // doesn't use up the others.
    if (std::ranges::any_of(blessings, usedBefore)) return true;
    for (const GuildRaidBuffHis& buff : blessings) caller.Store(Blessings, week, buff.buffId);
    return false;
}

// Records a new attempt, but only when everything allows it. Some cases are refused by an
// exception, while others return the boss's state without recording anything, so an answer alone
// doesn't mean that an attempt was used.
GuildRaidStartInfoDto Start(Caller& caller, const GuildRaidAsk::Start& ask) {
    const Raid raid(caller);
    if (raid.guild.level < GuildRules::Get().raid.guildLevel) throw Refusal(GuildCode::RaidLocked, "Not open yet");
    if (HasChangedGuild(caller)) throw Refusal(GuildCode::RaidTomorrow, "The guild was changed today");
    CheckTime(caller);
    const RaidBoss now = raid.week.Boss();
    GuildRaidStartInfoDto info{.bossId = now.boss.bossId,
                               .bossIndex = now.boss.bossIndex,
                               .bossCurrentHp = now.hp,
                               .bossTotalHp = now.boss.hp,
                               .bossConfig = now.boss};
    auto attempts = caller.Load<std::vector<Attempt>>(Attempts);
    // A key that is already waiting gets the answer again without costing a second attempt. With
    // no hp left there is nothing to fight, and the client just sees how the boss stands.
    if (now.hp == 0 || std::ranges::count(attempts, ask.saveKey, &Attempt::key)) return info;
    if (AttemptsLeft(caller, raid.week) < 1) throw Refusal(GuildCode::Tomorrow, "No attempt is left today");
    info.buffStatus = BringsOldBlessings(caller, ask.extra.value_or("{}"), raid.week.Record().week);
    // Old blessings are reported in the answer instead of being refused, and the attempt isn't
    // used.
    if (info.buffStatus != 0) return info;
    // Attempts older than an hour no longer count in AttemptsLeft or Save; dropping them here
    // keeps the stored list short.
    std::erase_if(attempts, [&](const Attempt& old) { return !CanStillCount(caller, old); });
    attempts.push_back({ask.saveKey, caller.Milliseconds(), now.boss.bossIndex, now.hp});
    caller.Store(Attempts, attempts);
    return info;
}

void Forget(Caller& caller, std::int64_t key) {
    auto attempts = caller.Load<std::vector<Attempt>>(Attempts);
    std::erase_if(attempts, [key](const Attempt& attempt) { return attempt.key == key; });
    caller.Store(Attempts, attempts);
}

// An attempt that is no longer waiting isn't taken off in AttemptsLeft, so forgetting it gives it
// back. An unknown key changes nothing.
Nothing Cancel(Caller& caller, const GuildRaidAsk::Start& ask) {
    Forget(caller, ask.saveKey);
    return {};
}

// The same result may come again, when its answer was lost.
SaveRaidInfoRespDto Save(Caller& caller, const SaveRaidInfoReqDto& ask) {
    Raid raid(caller);
    const std::int64_t me = caller.Member().id;
    // -1 means that no battle with this key is stored yet; 0 can't serve for that, being a
    // possible result.
    std::int64_t best = 0, damage = -1;
    // Parts the battle with this key from the member's others, so that a repeated result isn't
    // measured against itself.
    for (const RaidBattle& battle : raid.week.Record().battles) {
        if (battle.member != me) continue;
        if (battle.key == ask.saveKey)
            damage = battle.damage;
        else
            best = std::max(best, battle.damage);
    }
    // A result that is already stored skips all this, and so isn't refused for a late repeat or
    // added twice.
    if (damage < 0) {
        const auto attempts = caller.Load<std::vector<Attempt>>(Attempts);
        const auto attempt = std::ranges::find(attempts, ask.saveKey, &Attempt::key);
        if (attempt == attempts.end()) throw Refusal(GuildCode::Tomorrow, "No such battle has begun");
        // CheckTime isn't asked here: a battle begun just before the freeze can still bring its
        // result within the hour.
        if (!CanStillCount(caller, *attempt)) throw Refusal(GuildCode::RaidLocked, "The result comes too late");
        if (LostItsBoss(raid.week, *attempt)) throw Refusal(GuildCode::BossFallen, "Another member was faster");
        // With 500 hp left at the start, a told 700 counts as 500, and a negative number as 0.
        damage = std::clamp<std::int64_t>(ask.currentDamage, 0, attempt->hp);
        // Entered under the time the attempt began, not the time its result arrived.
        raid.week.Add({me, ask.saveKey, attempt->at, damage});
        // The battle now counts among the deeds. Left waiting as well, it would cost the member
        // two attempts.
        Forget(caller, ask.saveKey);
    }
    return {.currentDamage = damage,
            .memberTotalDamage = raid.week.DeedsOf(me).damage,
            .hasExtraCount = AttemptsLeft(caller, raid.week) > 0,
            .isNewRecord = damage > best,
            .raidLevel = raid.week.Record().level};
}

// ---- how it stands

bool HasEther(const Raid& raid) {
    constexpr int World = 12;
    return Growth::PlaceOf(raid.guilds.CardOf(raid.caller.Member().id).waves).world >= World;
}

GuildRaidDetailDto Detail(Caller& caller, const GuildRaidAsk::Own&) {
    const Raid raid(caller);
    const RaidBoss now = raid.week.Boss();
    const GuildRaidRankDto ranking = raid.week.Ranking();
    const RaidRecord& record = raid.week.Record();
    // Begins with the values configured for the league, then puts the present state over them.
    GuildRaidDetailDto detail = raid.Configured();
    detail.bossConfig = now.boss;
    detail.bossCurrentHp = now.hp;
    for (const GuildMemberInfoDto& member : raid.guild.members)
        detail.todayParticipants += raid.week.DeedsOf(member.memberId).countToday > 0;
    detail.guildRaidRank = ranking.myGuildRaidRank->rank;
    // -1 tells the client that the member has no rank; OwnRank does the same.
    detail.personalRaidRank = ranking.myPersonalRaidRank ? ranking.myPersonalRaidRank->rank : -1;
    detail.remainRaidCount = AttemptsLeft(caller, raid.week);
    detail.raidLevel = record.level;
    detail.yearWeekNum = record.week;
    detail.lastPromotionStatus = record.came;
    detail.etherStatus = HasEther(raid);
    detail.exitGuildsFlag = HasChangedGuild(caller);
    return detail;
}

GuildRaidRecordDto Records(Caller& caller, const GuildRaidAsk::Own&) {
    const Raid raid(caller);
    GuildRaidRecordDto told;
    const auto add = [](std::vector<RaidDamageInfoDto>& rows, const GuildMemberInfoDto& who, std::int64_t damage,
                        int count) {
        // Goes by the number of battles, not by damage, so a member who fought and did 0 is listed
        // too.
        if (count > 0)
            rows.push_back({.memberId = who.memberId,
                            .name = who.name,
                            .avatar = who.avatar,
                            .region = who.country,
                            .CurrentAvatarFrameId = who.CurrentAvatarFrameId,
                            .CurrentAvatarFrameExpiredTime = who.CurrentAvatarFrameExpiredTime,
                            .raidDamage = damage,
                            .raidCount = count,
                            .memberStatus = who.memberStatus});
    };
    for (const GuildMemberInfoDto& who : raid.guild.members) {
        const RaidDeeds deeds = raid.week.DeedsOf(who.memberId);
        add(told.todayRaidDamageInfo, who, deeds.damageToday, deeds.countToday);
        add(told.cycleRaidDamageInfo, who, deeds.damage, deeds.count);
    }
    const auto rank = [&](std::vector<RaidDamageInfoDto>& rows, std::optional<RaidDamageInfoDto>& mine) {
        // Most damage first. Equal rows keep the order of the member list but get different ranks:
        // 500, 300, 300 become 1, 2, 3.
        std::ranges::stable_sort(rows, std::greater(), &RaidDamageInfoDto::raidDamage);
        for (std::size_t i = 0; i < rows.size(); ++i) {
            rows[i].rank = static_cast<std::int32_t>(i) + 1;
            // Copied after the rank is set. Without a battle the member has no row, and `mine`
            // stays as it was.
            if (rows[i].memberId == caller.Member().id) mine = rows[i];
        }
    };
    rank(told.todayRaidDamageInfo, told.myTodayRaidDamageInfo);
    rank(told.cycleRaidDamageInfo, told.myCycleRaidDamageInfo);
    return told;
}

GuildRaidTaskInfoDto TaskInfo(Caller& caller, const GuildRaidAsk::Own&) {
    const Raid raid(caller);
    // The damage is that of the whole guild, the number of battles the member's own.
    return {.totalDamage = raid.week.Damage(),
            .raidCount = raid.week.DeedsOf(caller.Member().id).count,
            .endTime = raid.week.Record().end};
}

GuildRaidRankDto Ranks(Caller& caller, const GuildRaidAsk::Own&) {
    return Raid(caller).week.Ranking();
}

GuildRaidPersonalRankDto OwnRank(Caller& caller, const GuildRaidAsk::PersonalRank&) {
    const GuildRaidRankDto ranking = Raid(caller).week.Ranking();
    return {ranking.myGuildRaidRank->rank, ranking.myPersonalRaidRank ? ranking.myPersonalRaidRank->rank : -1};
}

void ShowRaid(Caller& caller, const Guild& guild, GuildDetailDto& detail) {
    // Set before the level is checked, so that a guild too small for raids shows zeros.
    detail.raidTotalDamage = detail.remainRaidCount = 0;
    detail.lastExitGuildTime = SinceLastGuild(caller);
    if (guild.level < GuildRules::Get().raid.guildLevel) return;
    const Raid raid(caller);
    detail.raidTotalDamage = raid.week.Damage();
    // AttemptsLeft knows nothing of the freeze, so without this test it could show attempts that
    // Start would refuse.
    if (!IsPast(caller, "raid.freeze"))
        detail.remainRaidCount = AttemptsLeft(caller, raid.week);  // else none can begin
    detail.firstRaidStartTime = raid.week.Record().start;
    detail.etherStatus = HasEther(raid);
}
REGISTER_GUILD_DETAIL(ShowRaid);

const Serve raidServing[] = {
    {GuildRaidApi::GetMemberGuildRaidDetail, Detail}, {GuildRaidApi::GetCanStart, Start},
    {GuildRaidApi::CancelStartRaid, Cancel},          {GuildRaidApi::SaveRaidInfo, Save},
    {GuildRaidApi::GetGuildRaidTaskInfo, TaskInfo},   {GuildRaidApi::GetTodayGuildRaidRecord, Records},
    {GuildRaidApi::GetGuildRaidRank, Ranks},          {GuildRaidApi::GetMyPersonalRaidRank, OwnRank},
};

}  // namespace
}  // namespace kelvrax::server
