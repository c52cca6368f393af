/*
 * Checks which lines GuildReports writes and what their fields hold. The reports take the guild
 * and the raid from GuildControl, so the cases fill GuildControl first and then read the written
 * lines back through Told. Where something is missing or unchanged, the cases pin down whether a
 * line is left out or carries a substitute.
 */
#include "social/guild/GuildReports.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "Told.h"
#include "guild/GuildControl.h"

using namespace kelvrax;

TEST_CASE("What members do is told with their guild, each changed setting for itself, and nothing without a guild") {
    const Player player;
    const Told told;
    GuildReports::clan_action(GuildActionEnum::Leave);
    CHECK(told.lines.empty());

    GuildDetailDto guild{.id = 107, .name = "Snails", .logo = "1_1_1", .level = 4, .language = "English"};
    guild.guildMembers = {{.memberId = 8, .role = "member"}, {.memberId = 9, .role = "leader"}};
    GuildControl::Instance().GuildDetail = guild;
    // Name and language differ from the guild's present values and the logo is the same, which
    // makes two lines and not three. The language comes last.
    GuildReports::ChangeInfo(guild, {.Name = "Slugs", .Logo = "1_1_1", .Language = "Chinese"});
    CHECK(told.All("clan_action").size() == 2);
    CHECK(told.Last("clan_action").Text("guild_action") == "change_language");
    // The leader is looked up among the members by role, hence 9 and not the first member's 8.
    CHECK(told.Last("clan_action").Number("leader_user") == 9);
    // Becoming a plain member writes nothing, so the number of lines stays at 2.
    GuildReports::ChangeRole(GuildRoleEnum::member, 8);
    CHECK(told.All("clan_action").size() == 2);
    GuildReports::ChangeRole(GuildRoleEnum::vice_leader, 8);
    CHECK(told.Last("clan_action").Text("guild_action") == "vice_leader_assignment");
    CHECK(told.Last("clan_action").Number("other_user_id") == 8);
}

TEST_CASE("The day's free donation is told apart from those that cost gems, which are counted by the gift") {
    const Player player;
    const Told told;
    GuildControl::Instance().GuildDetail = GuildDetailDto{.id = 107};
    Statistics::AfterSignIn("7", "Ann");
    // The first argument marks the free donation, which has its own item id in place of the gems'.
    GuildReports::Donated(true, 1, {});
    CHECK(told.Last("guild_action").Text("donate_item_id") == "free_donate");
    GuildReports::Donated(false, 3, {});
    CHECK(told.Last("guild_action").Text("donate_item_id") == "i_gem");
    CHECK(told.Last("guild_action").Number("donate_item_count") == 3);
}

TEST_CASE("A raid is told with the league and place in which it began") {
    const Player player;
    const Told told;
    GuildControl::Instance().GuildDetail = GuildDetailDto{.id = 107};
    GuildReports::guild_raid_start({.BossConfig = {.bossId = 30004}}, {101});
    // No raid detail is set yet, so the rank falls back to -1.
    CHECK(told.Last("guild_raid_start").Text("guild_rank") == "-1");
    GuildControl::Instance().RaidDetail = GuildRaidDetailDto{.guildRaidRank = 12, .raidLevel = 3};
    GuildReports::guild_raid_start({.BossConfig = {.bossId = 30004}}, {101});
    // Put together from the league's name for raidLevel 3 and the guild's rank 12.
    CHECK(told.Last("guild_raid_start").Text("guild_rank") == "Elite_12");
    CHECK(told.Last("guild_raid_start").Number("boss_id") == 30004);
}
