// What a guild's members ask about its raid: attempts and their results, records, ranks, boxes, tasks.
#include "data/EnumMaterial.h"
#include "server/Assets.h"
#include "server/Calendar.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/TableText.h"
#include "server/guild/RaidWeek.h"
#include "server/people/Growth.h"

namespace kelvrax::server {
namespace {

constexpr const char *Attempts = "raidAttempts", *Taken = "raidTaken", *Blessings = "raidBuff";
const Restored taken(Taken);
constexpr std::int64_t Hour = 3'600'000, Day = 24 * Hour;  // ms

// A member and the week of the own guild
struct Raid {
    explicit Raid(Caller& caller) : caller(caller), guilds(caller), guild(guilds.Own()), week(caller, guilds, guild) {
        RaidWeek::SettleLeft(caller, guilds);
    }
    Caller& caller;
    Guilds guilds;
    Guild guild;
    RaidWeek week;
};

// ---- attempts

// One that has begun and waits for its result
struct Attempt {
    std::int64_t key = 0, at = 0;  // ms
    std::int32_t boss = 0;         // its place in the week
    std::int64_t hp = 0;
    FIELDS(key, at, boss, hp)
};

bool CanStillCount(const Caller& caller, const Attempt& attempt) {
    return caller.Milliseconds() < attempt.at + Hour;  // the freeze before the end is as long
}
bool LostItsBoss(const RaidWeek& week, const Attempt& attempt) {
    return week.BossSince(attempt.at).fallen >= attempt.boss;
}

// Who never tells a result has the attempt back after an hour; at once, when somebody else has defeated the boss.
std::int64_t AttemptsLeft(Caller& caller, const RaidWeek& week) {
    std::int64_t left = GuildRules::Get().raid.fightsPerDay - week.DeedsOf(caller.Member().id).countToday;
    for (const Attempt& attempt : caller.Load<std::vector<Attempt>>(Attempts))
        left -= CanStillCount(caller, attempt) && !LostItsBoss(week, attempt);
    return std::max<std::int64_t>(left, 0);
}

std::optional<std::int64_t> SinceLastGuild(Caller& caller) {
    const auto last = caller.Load<LastGuild>(LastGuild::Stored);
    if (last.at == 0) return {};
    return caller.Milliseconds() - last.at;
}
bool HasChangedGuild(Caller& caller) {
    return SinceLastGuild(caller).value_or(Day + 1) <= Day;
}

void CheckTime(const Caller& caller) {
    const auto isPast = [&](const char* mark) { return caller.Now() >= Calendar::Get().Moment(mark, caller.Now()); };
    if (isPast("raid.close")) throw Refusal(GuildCode::RaidSettling, "Places are being settled");
    if (isPast("raid.freeze")) throw Refusal(GuildCode::RaidEnding, "The raid ends soon");
}

// A blessing of the fountain helps in one week only.
bool BringsOldBlessings(Caller& caller, const std::string& extra, std::int32_t week) {
    const auto blessings =
        rec::FromJson<GuildRaidStartExtDto>(extra).tempBuffs.value_or(std::vector<GuildRaidBuffHis>());
    const auto usedBefore = [&](const GuildRaidBuffHis& buff) {
        const auto used = caller.Load<std::int32_t>(Blessings, buff.buffId);
        return used != 0 && used != week;
    };
    if (std::ranges::any_of(blessings, usedBefore)) return true;
    for (const GuildRaidBuffHis& buff : blessings) caller.Store(Blessings, week, buff.buffId);
    return false;
}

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
    if (now.hp == 0 || std::ranges::count(attempts, ask.saveKey, &Attempt::key)) return info;
    if (AttemptsLeft(caller, raid.week) < 1) throw Refusal(GuildCode::Tomorrow, "No attempt is left today");
    info.buffStatus = BringsOldBlessings(caller, ask.extra.value_or("{}"), raid.week.Record().week);
    if (info.buffStatus != 0) return info;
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

Nothing Cancel(Caller& caller, const GuildRaidAsk::Start& ask) {
    Forget(caller, ask.saveKey);
    return {};
}

// The same result may come again, when its answer was lost.
SaveRaidInfoRespDto Save(Caller& caller, const SaveRaidInfoReqDto& ask) {
    Raid raid(caller);
    const std::int64_t me = caller.Member().id;
    std::int64_t best = 0, damage = -1;
    for (const RaidBattle& battle : raid.week.Record().battles) {
        if (battle.member != me) continue;
        if (battle.key == ask.saveKey)
            damage = battle.damage;
        else
            best = std::max(best, battle.damage);
    }
    if (damage < 0) {
        const auto attempts = caller.Load<std::vector<Attempt>>(Attempts);
        const auto attempt = std::ranges::find(attempts, ask.saveKey, &Attempt::key);
        if (attempt == attempts.end()) throw Refusal(GuildCode::Tomorrow, "No such battle has begun");
        if (!CanStillCount(caller, *attempt)) throw Refusal(GuildCode::RaidLocked, "The result comes too late");
        if (LostItsBoss(raid.week, *attempt)) throw Refusal(GuildCode::BossFallen, "Another member was faster");
        damage = std::clamp<std::int64_t>(ask.currentDamage, 0, attempt->hp);
        raid.week.Add({me, ask.saveKey, attempt->at, damage});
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

// What is the same for all guilds of a league
GuildRaidDetailDto ConfiguredFor(const Raid& raid) {
    return raid.caller.Configured<GuildRaidDetailDto>("guildRaid.getMemberGuildRaidDetail",
                                                      {{"raidLevel", raid.week.Record().level}});
}

GuildRaidDetailDto Detail(Caller& caller, const GuildRaidAsk::Own&) {
    const Raid raid(caller);
    const RaidBoss now = raid.week.Boss();
    const GuildRaidRankDto ranking = raid.week.Ranking();
    const RaidRecord& record = raid.week.Record();
    GuildRaidDetailDto detail = ConfiguredFor(raid);
    detail.bossConfig = now.boss;
    detail.bossCurrentHp = now.hp;
    for (const GuildMemberInfoDto& member : raid.guild.members)
        detail.todayParticipants += raid.week.DeedsOf(member.memberId).countToday > 0;
    detail.guildRaidRank = ranking.myGuildRaidRank->rank;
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
        std::ranges::stable_sort(rows, std::greater(), &RaidDamageInfoDto::raidDamage);
        for (std::size_t i = 0; i < rows.size(); ++i) {
            rows[i].rank = static_cast<std::int32_t>(i) + 1;
            if (rows[i].memberId == caller.Member().id) mine = rows[i];
        }
    };
    rank(told.todayRaidDamageInfo, told.myTodayRaidDamageInfo);
    rank(told.cycleRaidDamageInfo, told.myCycleRaidDamageInfo);
    return told;
}

GuildRaidTaskInfoDto TaskInfo(Caller& caller, const GuildRaidAsk::Own&) {
    const Raid raid(caller);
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
    detail.raidTotalDamage = detail.remainRaidCount = 0;
    detail.lastExitGuildTime = SinceLastGuild(caller);
    if (guild.level < GuildRules::Get().raid.guildLevel) return;
    const Raid raid(caller);
    detail.raidTotalDamage = raid.week.Damage();
    detail.remainRaidCount = AttemptsLeft(caller, raid.week);
    detail.firstRaidStartTime = raid.week.Record().start;
    detail.etherStatus = HasEther(raid);
}
REGISTER_GUILD_DETAIL(ShowRaid);

// ---- rewards: the game gives what it keeps itself, the server its guild coins

// Each thing once, whatever is asked together with it.
void TakeOnce(Caller& caller, const std::set<std::string>& things) {
    auto taken = caller.Load<std::map<std::string, std::int32_t>>(Taken);
    const int week = Guilds::WeekOf(caller.Now());
    std::erase_if(taken, [week](const auto& each) { return each.second < week - 1; });
    for (const std::string& thing : things)
        if (!taken.emplace(thing, week).second) throw Refusal(GuildCode::Claimed, thing + " was taken before");
    caller.Store(Taken, taken);
}

constexpr const char* CoinAsset = "mt.3024";

// "GuildRaidKillBoss.WEEK.BOSS" and what is in it, for each box that members can open.
std::map<std::string, std::string> OpenBoxes(const Raid& raid) {
    const RaidRecord& record = raid.week.Record();
    const int fallen = raid.week.Boss().fallen;
    std::map<std::string, std::string> open;
    const GuildRaidDetailDto all = ConfiguredFor(raid);
    for (const GuildRaidKillBossRewardDto& box : all.killBossRewards) {
        const auto add = [&](int week) {
            open[fmt::format("GuildRaidKillBoss.{}.{}", week, box.bossIndex)] = box.rewards;
        };
        if (box.bossIndex <= fallen) add(record.week);
        if (box.bossIndex <= record.fallenBefore) add(record.week - 1);
    }
    return open;
}

// "mt.3024" and 40 add "3024&40".
void AddReward(std::string& rewards, const std::string& asset, std::int64_t count) {
    if (!rewards.empty()) rewards += '#';
    rewards += fmt::format("{}&{}", asset.substr(std::min<std::size_t>(asset.size(), 3)), count);
}

// What is asked for, by its code, must be open, with just those rewards, and is taken once.
void TakeAllowed(Caller& caller, const std::map<std::string, std::string>& asked,
                 const std::map<std::string, std::string>& open) {
    std::set<std::string> codes;
    for (const auto& each : asked) {
        const auto found = open.find(each.first);
        if (found == open.end() || found->second != each.second)
            throw Refusal(GuildCode::NotAllowed, "There is no such reward: " + each.first);
        codes.insert(each.first);
    }
    TakeOnce(caller, codes);
}

std::vector<AssetInfoDto> TakeBoxes(Caller& caller, const std::vector<RemoteMaterialDto>& ask) {
    std::map<std::string, std::string> asked;
    for (const RemoteMaterialDto& reward : ask)
        AddReward(asked[reward.uniqueCode], reward.assetCode, reward.changedCount);
    TakeAllowed(caller, asked, OpenBoxes(Raid(caller)));
    for (const RemoteMaterialDto& reward : ask)
        if (reward.assetCode == CoinAsset)
            Assets::Grant(caller, EnumMaterial::GuildCoin, reward.changedCount, reward.uniqueCode);
    return {Assets::Get(caller, CoinAsset)};
}

// "Task_GuildCoin_TASK_WEEK" and what the task brings, for each one that the guild's damage has reached. The damage of
// the week before isn't known any more; who asks for its tasks late has them.
std::map<std::string, std::string> ReachedTasks(const Raid& raid) {
    const std::int32_t week = raid.week.Record().week;
    const std::int64_t damage = raid.week.Damage();
    std::map<std::string, std::string> reached;
    for (const TableText::Row& row : TableText::Of("SettingTask")) {
        if (row.at("TaskCategory") != "GuildRaid") continue;
        const std::string key = "Task_GuildCoin_" + row.at("Id") + '_';
        if (std::atoll(row.at("TaskCondition").c_str()) <= damage)
            reached[key + std::to_string(week)] = row.at("TaskReward");
        reached[key + std::to_string(week - 1)] = row.at("TaskReward");
    }
    return reached;
}

AddGuildMaterialRespDto PayTasks(Caller& caller, const std::vector<AddMemberGuildCoinDto>& ask) {
    std::map<std::string, std::string> asked;
    for (const AddMemberGuildCoinDto& reward : ask)
        AddReward(asked[reward.AddKey], reward.AddType == "GuildCoin" ? CoinAsset : reward.AddType, reward.AddNum);
    TakeAllowed(caller, asked, ReachedTasks(Raid(caller)));
    AddGuildMaterialRespDto paid;
    for (const AddMemberGuildCoinDto& reward : ask) {
        if (reward.AddType != "GuildCoin") continue;
        Assets::Grant(caller, EnumMaterial::GuildCoin, reward.AddNum, reward.AddKey);
        paid.getCoins += reward.AddNum;
    }
    paid.guildCoins = Assets::Get(caller, CoinAsset).leftInTime;
    return paid;
}

const Serve raidServing[] = {
    {GuildRaidApi::GetMemberGuildRaidDetail, Detail},  {GuildRaidApi::GetCanStart, Start},
    {GuildRaidApi::CancelStartRaid, Cancel},           {GuildRaidApi::SaveRaidInfo, Save},
    {GuildRaidApi::GetGuildRaidTaskInfo, TaskInfo},    {GuildRaidApi::GetTodayGuildRaidRecord, Records},
    {GuildRaidApi::GetGuildRaidRank, Ranks},           {GuildRaidApi::GetMyPersonalRaidRank, OwnRank},
    {GuildRaidApi::ReceiveKillBossRewards, TakeBoxes}, {GuildApi::AddGuildMaterials, PayTasks},
};

}  // namespace
}  // namespace kelvrax::server
