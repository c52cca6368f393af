/*
 * Checks the rules for guild names, what the player knows of a guild after joining, losing the
 * connection and quitting, and when the raid's red dots may light. The middle test talks to a
 * TestServer and waits for its answers, while the last one writes GuildDetail directly and reads
 * what follows from it.
 */
#include "guild/GuildControl.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/GameTables.h"
#include "server/people/NeighbourRows.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("A guild's name is checked before the server is asked, by its letters as other devices count them") {
    struct Name {
        const char* text;
        bool good;
    };
    // The limits are 2 and 18 units: a to r makes 18 and passes, a to s makes 19 and fails. Units
    // are those of UTF-16, not bytes: 夜 takes three bytes in UTF-8 but counts as one, so it is too
    // short alone.
    const Name names[] = {{"", false},
                          {"a", false},
                          {"ab", true},
                          {"abcdefghijklmnopqr", true},
                          {"abcdefghijklmnopqrs", false},
                          {" ab", false},
                          {"ab ", false},
                          {"a\nb", false},
                          {"夜", false},
                          {"夜宵", true},
                          {"\U0001F40C", true}};  // a snail takes two
    for (const Name& name : names) {
        CAPTURE(name.text);
        CHECK(GuildControl::IsNameLegal(name.text) == name.good);
    }
    for (const server::NeighbourRow& guild : server::NeighbourRows("guild")) {  // a player may come to lead it
        CAPTURE(guild.text);
        CHECK(GuildControl::IsNameLegal(guild.text));
    }
    engine::UIForms::CloseAll();
}

TEST_CASE("The guild is known after joining, and its level makes the player better") {
    LoadGameTables();
    TestServer server;
    const PlayerFile file;
    server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    TestServer::SignIn("ann");
    const auto refresh = [] {
        // The flag comes in as a parameter because a coroutine keeps its parameters in its own
        // frame, while captures live in the lambda object.
        const auto asking = [](bool* done) -> engine::Task<> {
            co_await GuildControl::GetMemberGuildDetail();
            *done = true;
        };
        bool done = false;
        asking(&done).Start();
        // The coroutine writes to a local of this lambda, so refresh must not return before the
        // flag is set.
        REQUIRE(HttpPeer::WaitFor([&] { return done; }));
    };
    refresh();
    CHECK(GuildControl::GuildId() == 0);
    CHECK(GuildControl::Instance().PendingInvitationCount == 1);
    CHECK(PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType::GameGoldDropRate) == 0);
    const auto joined = TestServer::Ask(GuildApi::RandomJoinGuild);
    refresh();
    CHECK(GuildControl::GuildId() == joined->guildDetail->id);
    CHECK(GuildControl::GuildLevel() == joined->guildDetail->level);
    CHECK(PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType::GameGoldDropRate) > 0);

    Requests::SetBaseUrl("http://127.0.0.1:1");  // the connection is lost for a moment: its screens are still open
    // The request gets no answer, and the guild known before stays. After QuitGuild below the
    // server does answer, and that clears it.
    refresh();
    CHECK(GuildControl::GuildId() == joined->guildDetail->id);
    CHECK(PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType::GameGoldDropRate) > 0);
    Requests::SetBaseUrl(server->Url());

    TestServer::Ask(GuildApi::QuitGuild);
    refresh();
    CHECK(GuildControl::GuildLevel() == 0);
}

TEST_CASE("The raid's red dots wait until a day after a change of guild, when the player is let in") {
    LoadGameTables();
    TestServer server;
    const PlayerFile file;
    constexpr std::int64_t Hour = 3'600'000;  // ms
    MemberDataManager::AddMemberUnlockModelRecord("58");
    // since is the time passed since the last exit: 82,800,000 ms and 90,000,000 ms, on either
    // side of a day's 86,400,000. Damage and remaining raids are the same in both rounds, so the
    // time alone decides.
    for (const auto& [since, mayEnter] : {std::pair{23 * Hour, false}, {25 * Hour, true}}) {
        GuildControl::Instance().GuildDetail = {
            .lastExitGuildTime = since, .raidTotalDamage = 100'000'000, .remainRaidCount = 2, .etherStatus = 1};
        CHECK(GuildControl::HasUnusedRaidCount() == mayEnter);
        CHECK(GuildControl::HasUnclaimedTaskReward() == mayEnter);
    }
}
