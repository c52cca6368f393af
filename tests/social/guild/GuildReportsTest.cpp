#include "social/guild/GuildReports.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "framework/AppMetricaUtility.h"
#include "social/guild/GuildControl.h"

using namespace kelvrax;

namespace {

struct Statistics {
    Statistics() {
        AppMetricaUtility::SetReceiver(
            [this](const std::string& name, const Parameters& values, bool) { told.emplace_back(name, values); });
    }
    ~Statistics() { AppMetricaUtility::SetReceiver({}); }
    template <class T>
    T Last(const std::string& key) const {
        const Parameters& values = told.back().second;
        return *std::ranges::find(values, key, [](const auto& each) { return each.first; })->second.template Get<T>();
    }
    std::vector<std::pair<std::string, Parameters>> told;
};

}  // namespace

TEST_CASE("What members do is told with their guild, each changed setting for itself, and nothing without a guild") {
    const Player player;
    Statistics statistics;
    GuildReports::clan_action(GuildActionEnum::Leave);
    CHECK(statistics.told.empty());

    GuildDetailDto guild{.id = 107, .name = "Snails", .logo = "1_1_1", .level = 4, .language = "English"};
    guild.guildMembers = {{.memberId = 8, .role = "member"}, {.memberId = 9, .role = "leader"}};
    GuildControl::Instance().GuildDetail = guild;
    GuildReports::ChangeInfo(guild, {.Name = "Slugs", .Logo = "1_1_1", .Language = "Chinese"});
    REQUIRE(statistics.told.size() == 2);
    CHECK(statistics.Last<std::string>("guild_action") == "change_language");
    CHECK(statistics.Last<std::int64_t>("leader_user") == 9);
    GuildReports::ChangeRole(GuildRoleEnum::member, 8);
    CHECK(statistics.told.size() == 2);
    GuildReports::ChangeRole(GuildRoleEnum::vice_leader, 8);
    CHECK(statistics.Last<std::string>("guild_action") == "vice_leader_assignment");
    CHECK(statistics.Last<std::int64_t>("other_user_id") == 8);
}

TEST_CASE("A raid is told with the league and place in which it began") {
    const Player player;
    Statistics statistics;
    GuildControl::Instance().GuildDetail = GuildDetailDto{.id = 107};
    GuildReports::guild_raid_start({.BossConfig = {.bossId = 30004}}, {101});
    CHECK(statistics.Last<std::string>("guild_rank") == "-1");
    GuildControl::Instance().RaidDetail = GuildRaidDetailDto{.guildRaidRank = 12, .raidLevel = 3};
    GuildReports::guild_raid_start({.BossConfig = {.bossId = 30004}}, {101});
    CHECK(statistics.Last<std::string>("guild_rank") == "Elite_12");
    CHECK(statistics.Last<std::int64_t>("boss_id") == 30004);
}
