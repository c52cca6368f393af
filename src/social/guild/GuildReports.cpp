/*
 * Turns what happens in the guild into statistics events. Callers tell it of an action, a
 * donation, a purchase or a raid; the code adds the state it reads from GuildControl at that
 * moment and passes the result to ReportEvent, and for some actions also to Statistics. So a
 * report about leaving has to be made while the guild is still known. A raid takes two calls: the
 * start fills the shared RaidReport, and the finish reads it again after asking the server for the
 * ranks.
 */
#include "social/guild/GuildReports.h"

#include "data/EnumMaterial.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ReportOn.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/text/Texts.h"
#include "guild/GuildControl.h"
#include "social/guild/raid/GuildRaid.h"

namespace kelvrax::GuildReports {
namespace {

// The raid under way; its end is told with the league and the boss that it began with.
struct RaidReport : engine::Singleton<RaidReport> {
    // Written by guild_raid_start and read by AboutRaid for both raid events, so the finish
    // repeats the rank from before the raid under guild_rank, next to the new guild_position.
    std::int64_t rank = 0, boss = 0;
    // Empty until a raid starts with RaidDetail known; AboutRaid then gives the bare rank.
    std::optional<std::int32_t> level;
    std::vector<int> slimes;
};

// Without a guild detail, members, leader and power go out as 0 instead of being left out, so the
// event keeps the same keys.
Parameters AboutGuild() {
    std::int64_t members = 0, leader = 0, power = 0;
    if (const auto& guild = GuildControl::Instance().GuildDetail) {
        members = static_cast<std::int64_t>(guild->guildMembers.size());
        power = guild->fightingCapacity.value_or(0);
        // Roles arrive as text, hence the comparison with a string. A list without a leader leaves
        // leader_user at 0.
        const auto found = std::ranges::find(guild->guildMembers, "leader", &GuildMemberInfoDto::role);
        if (found != guild->guildMembers.end()) leader = found->memberId;
    }
    return {
        {"guild_id", GuildControl::GuildId()},   {"members", members},   {"leader_user", leader},
        {"language", engine::Texts::Language()}, {"guild_power", power}, {"guild_level", GuildControl::GuildLevel()}};
}

Parameters AboutRaid() {
    const RaidReport& raid = RaidReport::Instance();
    // With rank 12, guild_rank becomes the level's name followed by "_12", or just "12" when no
    // level is known. An unknown rank shows as -1.
    const std::string place = std::to_string(raid.rank);
    std::string slimes;
    // Ids that the tower table doesn't know are skipped. The comma depends on what has been
    // written so far and not on the index, so a skipped first id leaves no comma in front.
    for (const int id : raid.slimes)
        if (const auto* slime = GetData<DataTower>().GetTowerData(id))
            slimes += (slimes.empty() ? "" : ",") + slime->NameId;
    return AboutGuild() +
           Parameters{
               {"guild_rank", raid.level ? GuildDefinitions::GetLevelNameByLevel(*raid.level) + "_" + place : place},
               {"boss_id", raid.boss},
               {"slime_id", slimes}};
}

std::int64_t GuildCoins() {
    const auto& guild = GuildControl::Instance().GuildDetail;
    return guild ? guild->guildCoins.value_or(0) : 0;
}

// Tells of guild coins gained. Spending has a change of zero or less and is dropped here;
// ChangeGuildCoins reports it with the goods that were bought.
void GetGuildReward(const MaterialFlowEventArgs& flow) {
    if (flow.MaterialId != EnumMaterial::GuildCoin || flow.ChangedCount <= 0) return;
    // The balance is the guild detail's coins plus this gain: 120 held and 30 gained are told as
    // 150. That holds only while the detail doesn't contain the gain yet.
    ReportEvent("item_flow", {{"category", AppMetricaDataManager::getPropNameStr(flow.MaterialId)},
                              {"item_id", ReportText::Name(flow.Metrica.ItemId)},
                              {"source", flow.Metrica.Source},
                              {"value", flow.ChangedCount},
                              {"screen", flow.Metrica.Screen},
                              {"action", flow.Metrica.Action},
                              {"item_balance", GuildCoins() + flow.ChangedCount}});
}
const ReportOn<MaterialFlowEventArgs> coins("guild coins", GetGuildReward);

// Sends the second kind of event, with the guild id and the action first and the caller's own
// details after them.
void TellService(const char* action, const Parameters& more = {}) {
    Statistics::Track("guild_action",
                      Parameters{{"guild_id", GuildControl::GuildId()}, {"action_type", action}} + more);
}

engine::Task<> TellEnd(std::int64_t damage) {
    // The ask is built before the wait, so guild, member and week are those of the moment when the
    // raid ended.
    const GuildRaidAsk::PersonalRank ask{GuildControl::GuildId(), GuildControl::Instance().MemberId,
                                         GuildRaid::Week.Get()};
    const auto ranks = co_await GuildRaidApi::GetMyPersonalRaidRank(ask);
    const auto& known = GuildControl::Instance().RaidDetail;
    // The fresh answer comes first, then the ranks that the game already had, then -1 for unknown.
    // A failed request therefore still leads to a finish event.
    const std::int64_t guild = ranks   ? ranks->myGuildRaidRank
                               : known ? known->guildRaidRank
                                       : -1,
                       own = ranks   ? ranks->myPersonalRaidRank
                             : known ? known->personalRaidRank
                                     : -1;
    ReportEvent("guild_raid_finish",
                AboutRaid() + Parameters{{"personal_position", own}, {"guild_position", guild}, {"dmg", damage}});
}

}  // namespace

void clan_action(GuildActionEnum action, std::optional<std::int64_t> other) {
    // A guild id of 0 means no guild, and there is nothing to tell. Creation is let through even
    // then. Because of this check, Enter must be reported after the guild is set and Leave before
    // it is cleared.
    if (action != GuildActionEnum::Creation && GuildControl::GuildId() == 0) return;
    const std::string name = StringUtility::CamelCaseToUnderlineSnakeCase(rec::NameOf(action));
    // An action without another member sends other_user_id as empty text, so the key is present
    // either way.
    ReportEvent("clan_action", Parameters{{"guild_action", name}} + AboutGuild() +
                                   Parameters{{"other_user_id", other ? ReportValue(*other) : ReportValue("")},
                                              {"guild_role", std::string(rec::NameOf(GuildControl::MemberRole()))}});
    const auto& guild = GuildControl::Instance().GuildDetail;
    // Only these four actions go on to the service from here. Leaving and being kicked share
    // "exit" and differ in exit_type; a donation is sent by Donated, which knows the amounts.
    if (action == GuildActionEnum::Creation) TellService("create", {{"guild_name", guild ? guild->name : ""}});
    if (action == GuildActionEnum::Enter) TellService("join");
    if (action == GuildActionEnum::Leave) TellService("exit", {{"exit_type", "active"}});
    if (action == GuildActionEnum::Kick) TellService("exit", {{"exit_type", "kick"}});
}

void Donated(bool isFree, int times, const std::vector<RewardsDto>& rewards) {
    clan_action(GuildActionEnum::Donation);
    // Adds up the contribution among the rewards and ignores the rest: entries of 10 and 5
    // contribution beside some other material give 15.
    std::int64_t contribution = 0;
    for (const RewardsDto& reward : rewards)
        if (reward.Id() == EnumMaterial::GuildContribution) contribution += reward.GetCount();
    TellService("donate", {{"donate_item_id", isFree ? "free_donate" : "i_gem"},
                           {"donate_item_count", times},
                           {"gain_contribution", contribution}});
}

void ChangeInfo(const GuildDetailDto& before, const GuildReqDto& saved) {
    // Before must be the detail as it was prior to saving, or nothing differs. Each changed
    // setting gives its own event, in the order of this table: a new logo and a new name give
    // ChangeEmblem, then Renaming.
    const std::pair<bool, GuildActionEnum> changes[] = {
        {before.joinType != saved.JoinType, GuildActionEnum::ChangeJoinType},
        {before.logo != saved.Logo, GuildActionEnum::ChangeEmblem},
        {before.name != saved.Name, GuildActionEnum::Renaming},
        {before.announcement != saved.Announcement, GuildActionEnum::ChangeDescription},
        {before.language != saved.Language, GuildActionEnum::ChangeLanguage}};
    for (const auto& [changed, action] : changes)
        if (changed) clan_action(action);
}

void ChangeRole(GuildRoleEnum role, std::int64_t member) {
    // Other role changes, such as a return to plain member, are not reported.
    if (role == GuildRoleEnum::vice_leader) clan_action(GuildActionEnum::ViceLeaderAssignment, member);
}

void ChangeGuildCoins(std::int64_t before, std::int64_t now, int bought) {
    // The signed change goes to the two flow reports and the positive price to the shop: from 500
    // to 380 coins, value is -120 and the price 120.
    ReportEvent("item_flow", {{"category", "guild_coin"},
                              {"item_id", AppMetricaDataManager::getPropNameStr(bought)},
                              {"source", "guild_shop"},
                              {"value", now - before},
                              {"screen", "guild_window"},
                              {"action", "buy"},
                              {"item_balance", now}});
    SystemReports::Goods("material", "guild_coin", now - before, "buy", "guild_shop");
    ShopController::shop_action_buy(ShopEnum::GuildShop, ShopTabEnum::EquipmentShop,
                                    AppMetricaDataManager::getPropNameStr(bought), "guild_coins",
                                    static_cast<double>(before - now));
}

void guild_raid_start(const RaidGameConfig& raid, const std::vector<int>& slimes) {
    RaidReport& report = RaidReport::Instance();
    // The rank is reset first, so that without RaidDetail the event says -1 and not the rank of an
    // earlier raid.
    report.rank = -1;
    if (const auto& known = GuildControl::Instance().RaidDetail) {
        report.rank = known->guildRaidRank;
        report.level = known->raidLevel;
    }
    report.boss = raid.BossConfig.bossId;
    report.slimes = slimes;
    // Comes last because AboutRaid reads the fields filled above.
    ReportEvent("guild_raid_start", AboutRaid());
}

void guild_raid_finish(const SaveRaidInfoRespDto& result) {
    // Only the damage is handed over, by value, so the task doesn't need the result after this
    // call returns. Nobody waits for the task.
    TellEnd(result.currentDamage).Start();
}

}  // namespace kelvrax::GuildReports
