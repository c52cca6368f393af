/*
 * Follows guild raid rewards, the raid's page and the rank comparison against a test server and a
 * player file. The reward case loses answers on purpose: a stored trade is sent, its answer is
 * dropped, and the trade is sent again after a new sign-in. What was taken is kept per week, so
 * GuildRaid::BeginWeek decides which boxes and tasks count as taken. Other cases cut the
 * connection or fill the disk while the page is in use.
 */
#include "social/guild/raid/GuildRaid.h"

#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "TestServer.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/tables/GameTables.h"
#include "guild/GuildControl.h"
#include "heroes/SignedIn.h"
#include "net/guild/GuildApi.h"

using namespace kelvrax;

namespace {

struct Ann : TestServer, PlayerFile {
    Ann() {
        // The tables and the time are in place before the sign-in, and the guild is joined last
        // because that request needs a signed-in player.
        LoadGameTables();
        (*this)->SetTime(DateTimeUtility::Parse("2026-05-05 12:00:00"));
        SignIn("ann");
        Ask(GuildApi::RandomJoinGuild);
    }
};

// The question was stored and sent; then the game was closed before it had the answer.
template <class A, class B>
void AskAndLose(const Endpoint<A, B>& endpoint, const A& ask) {
    // The trade is stored before it is sent, and its requestId goes along, so that the second
    // sending can be known as the same question.
    const OpenTradeDto trade = OpenTrades::Open(endpoint.path, rec::ToJson(ask));
    bool lost = false;
    // The callback drops the answer and only notes that it came. The server has done its part by
    // then, while the player has been given nothing.
    endpoint.Send(
        ask, [&](const auto&) { lost = true; }, trade.requestId);
    REQUIRE(HttpPeer::WaitFor([&] { return lost; }));
    TestServer::SignIn("ann");
    OpenTrades::SendAgain();
}

}  // namespace

TEST_CASE_FIXTURE(Ann, "a fallen boss's box and a task's reward are given once, though their answers are lost") {
    const auto begun = *Ask(GuildRaidApi::GetCanStart, {.saveKey = 1000});
    // Damage equal to the boss's remaining health makes it fall, which is what puts its box within
    // reach.
    Ask(GuildRaidApi::SaveRaidInfo, {.saveKey = 1000, .currentDamage = begun.bossCurrentHp});
    const auto detail = *Ask(GuildRaidApi::GetMemberGuildRaidDetail);
    const int week = detail.yearWeekNum;
    GuildRaid::BeginWeek(week);
    const auto& boxes = detail.killBossRewards;
    const auto box = std::ranges::find(boxes, begun.bossIndex, &GuildRaidKillBossRewardDto::bossIndex);
    const auto content = RewardUtil::ParseRewards(box->rewards);
    const auto given = [&] { return MaterialDataManager::GetMaterialCount(content[0].first); };
    const int before = given();
    std::vector<RemoteMaterialDto> ask;
    // All goods of the box share one code made of week and boss, and differ only in material and
    // count.
    for (const auto& [material, count] : content)
        ask.push_back(
            {fmt::format("GuildRaidKillBoss.{}.{}", week, begun.bossIndex), count, fmt::format("mt.{}", material)});
    AskAndLose(GuildRaidApi::ReceiveKillBossRewards, ask);
    REQUIRE(HttpPeer::WaitFor([&] { return GuildRaid::BoxesTaken.Get() == begun.bossIndex; }));
    // Exactly one helping: a second gift for the repeated question would add the count twice.
    CHECK(HttpPeer::WaitFor([&] { return given() == before + content[0].second; }));

    const auto shards = [] { return MaterialDataManager::GetMaterialCount(22110); };
    const int owned = shards();  // some boxes have one, too
    const std::string code = fmt::format("Task_GuildCoin_2003_{}", week);
    // Coins and a shard go under one code, whose 2003 must then turn up in RaidTasksTaken.
    AskAndLose(GuildApi::AddGuildMaterials, {{code, 30, "GuildCoin"}, {code, 1, "mt.22110"}});
    REQUIRE(HttpPeer::WaitFor([&] { return !RaidTasksTaken.Get().empty(); }));
    CHECK(RaidTasksTaken.Get() == std::vector<std::int32_t>{2003});
    // The trade is settled by now, so a further sending must leave the shards at one more than
    // before.
    OpenTrades::SendAgain();
    CHECK(shards() == owned + 1);

    // The next week empties both records, otherwise its first boxes and tasks would look taken.
    GuildRaid::BeginWeek(week + 1);
    CHECK(GuildRaid::BoxesTaken.Get() == 0);
    CHECK(RaidTasksTaken.Get().empty());
}

TEST_CASE_FIXTURE(Ann, "who opens a fallen boss's box without a connection is told so") {
    const auto begun = *Ask(GuildRaidApi::GetCanStart, {.saveKey = 1000});
    Ask(GuildRaidApi::SaveRaidInfo, {.saveKey = 1000, .currentDamage = begun.bossCurrentHp});
    ServerTimeComponent::SetServerTime((*this)->Now());
    OpenUIForm(EnumUIForm::GuildRaidHome, *Ask(GuildRaidApi::GetMemberGuildRaidDetail));
    // The page was loaded over the working connection. From here on requests go to a port where no
    // test server listens.
    Requests::SetBaseUrl("http://127.0.0.1:1");
    REQUIRE_FALSE(HasUIForm(EnumUIForm::UITip));
    Tap(EnumUIForm::GuildRaidHome, "btnBoxRewards");
    CHECK(SignedIn::Comes([] { return HasUIForm(EnumUIForm::UITip); }));
    // The loading screen must go away as well, or the player would be stuck behind it.
    CHECK_FALSE(HasUIForm(EnumUIForm::NetLoading));
    engine::UIForms::CloseAll();
}

TEST_CASE("the raid's page is whole while the disk is full, also in a new week") {
    // Declared before the player, so the disk outlives the file that is written to it.
    FaultyDisk disk;
    const Ann ann;
    const auto detail = *Ann::Ask(GuildRaidApi::GetMemberGuildRaidDetail);
    disk.Set(FaultyDisk::Full);
    OpenUIForm(EnumUIForm::GuildRaidHome, detail);
    GuildRaidRankDto ranks;
    CHECK_NOTHROW(GuildRaid::CompareRanks(ranks));
    // Proves that a write was really refused, without which the case would pass for nothing.
    CHECK(disk.Happened());
    disk.Set(FaultyDisk::None);
    CHECK(SignedIn::Text(EnumUIForm::GuildRaidHome, "txtPersonalRank") == "—");
    engine::UIForms::CloseAll();
}

TEST_CASE_FIXTURE(Ann, "ranks tell how far guilds have come since they were seen last, in the same week") {
    // Shows one ranking to CompareRanks and returns what it wrote for guilds 7 and 8, with 0 where
    // it left no delta.
    const auto see = [](int week, int first, int second) {
        GuildRaidRankDto ranks{.yearWeekNum = week,
                               .guildRaidRankList = {{.rank = first, .guildId = 7}, {.rank = second, .guildId = 8}}};
        GuildRaid::CompareRanks(ranks);
        return std::pair(ranks.guildRaidRankList[0].rankDelta.value_or(0),
                         ranks.guildRaidRankList[1].rankDelta.value_or(0));
    };
    CHECK(see(20, 5, 2) == std::pair(0, 0));
    // Positive means upwards: guild 7 went from 5 to 1, which is 4, and guild 8 from 2 to 4, which
    // is -2.
    CHECK(see(20, 1, 4) == std::pair(4, -2));
    // Guild 7 hasn't moved and keeps its earlier 4, while guild 8 went from 4 to 3 and gets 1.
    CHECK(see(20, 1, 3) == std::pair(4, 1));
    // In another week the old places don't count, so falling from 1 to 9 gives no delta.
    CHECK(see(21, 9, 9) == std::pair(0, 0));
}
