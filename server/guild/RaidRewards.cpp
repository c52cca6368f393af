// What a raid brings: boxes of fallen bosses, and tasks. The game gives what it keeps itself, the server its guild
// coins.
#include "data/EnumMaterial.h"
#include "server/Assets.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/TableText.h"
#include "server/guild/Raid.h"

namespace kelvrax::server {
namespace {

constexpr const char *Taken = "raidTaken", *CoinAsset = "mt.3024";
const Restored taken(Taken);

// Each thing once, whatever is asked together with it.
void TakeOnce(Caller& caller, const std::set<std::string>& things) {
    auto taken = caller.Load<std::map<std::string, std::int32_t>>(Taken);
    const int week = Guilds::WeekOf(caller.Now());
    std::erase_if(taken, [week](const auto& each) { return each.second < week - 1; });
    for (const std::string& thing : things)
        if (!taken.emplace(thing, week).second) throw Refusal(GuildCode::Claimed, thing + " was taken before");
    caller.Store(Taken, taken);
}

// "GuildRaidKillBoss.WEEK.BOSS" and what is in it, for each box that members can open.
std::map<std::string, std::string> OpenBoxes(const Raid& raid) {
    const RaidRecord& record = raid.week.Record();
    const int fallen = raid.week.Boss().fallen;
    std::map<std::string, std::string> open;
    const GuildRaidDetailDto all = raid.Configured();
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

const Serve takeBoxes(GuildRaidApi::ReceiveKillBossRewards, TakeBoxes), payTasks(GuildApi::AddGuildMaterials, PayTasks);

}  // namespace
}  // namespace kelvrax::server
