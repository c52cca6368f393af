#include "server/ChatRoom.h"

#include <doctest/doctest.h>

#include <set>

#include "TestServer.h"
#include "engine/device/WebSocket.h"
#include "framework/text/ByLanguage.h"
#include "framework/text/SensitiveWordService.h"
#include "net/chat/ChatApi.h"
#include "net/guild/GuildApi.h"
#include "server/Serve.h"
#include "server/people/Neighbours.h"

using namespace kelvrax;
using namespace kelvrax::server;

namespace {

// A device that is connected to the server.
struct Talker {
    std::int64_t id;
    std::vector<std::string> heard;
    engine::WebSocket socket;

    Talker(TestServer& server, const std::string& name) : Talker(server, TestServer::SignIn(name)) {}
    Talker(TestServer& server, const CheckUserInfoRespDto& who)
        : id(who.memberId),
          socket(fmt::format("{}?memberId={}", server->ChatUrl(), id), {{"Access-Token", who.accessToken}},
                 {{}, [this](const std::string& text) { heard.push_back(text); }, {}}) {
        REQUIRE(HttpPeer::WaitFor([this] { return socket.IsOpen(); }));
    }
    void Say(const std::string& text) {
        ChatMessage line;
        line.messageId = text;
        line.messageContent = text;
        line.memberId = 1;
        line.groupId = "World_elsewhere";
        socket.Send(rec::ToJson(ChatProtocol::CreateAreaChatMessage(line)));
    }
    bool Hears(std::string_view what) {
        return HttpPeer::WaitFor([&] {
            return std::ranges::any_of(heard, [&](const std::string& text) { return text.find(what) != text.npos; });
        });
    }
};

GroupChatRespDto History(std::optional<std::string> before = {}, const std::string& group = "World_area_2") {
    const auto page = TestServer::Ask(ChatApi::GetHistoryMessage, {.groupId = group, .messageId = std::move(before)});
    return page ? page->value_or(GroupChatRespDto{}) : GroupChatRespDto{};
}

// Tells Bob and everybody who fails.
struct Rumour {
    std::int64_t about = 0;
    bool fails = false;
    FIELDS(about, fails)
};
constexpr Endpoint<Rumour> SpreadRumour{"/test/rumour"};
Nothing Spread(Caller& caller, const Rumour& rumour) {
    ChatRoom::Tell(caller, {rumour.about}, rumour.fails ? "Lie" : "EventMessage", EventMessage{"Online", "x"});
    if (rumour.fails) throw Refusal(1, "It was a lie");
    return {};
}
const Serve spread(SpreadRumour, Spread);

}  // namespace

TEST_CASE("the chat has a history of a day when somebody first looks, page by page") {
    TestServer server;
    server->SetTime(DateTimeUtility::Parse("2026-03-04 18:00:00"));
    TestServer::SignIn("ann");
    std::set<std::string> ids, texts;
    std::int64_t time = INT64_MAX;
    GroupChatRespDto page = History();
    REQUIRE(page.messageList.size() == 20);
    while (!page.messageList.empty()) {
        for (const ChatMessage& line : page.messageList) {
            CHECK(ids.insert(line.messageId).second);
            CHECK(line.sendTime <= time);
            CHECK(line.memberId > Neighbours::FirstId);
            CHECK_FALSE(line.messageContent.empty());
            time = line.sendTime;
            texts.insert(line.messageContent);
        }
        page = History(page.messageList.back().messageId);
    }
    CHECK(ids.contains(History().firstMessageId));
    CHECK(texts.size() > 30);
    CHECK(History().messageList.front().messageId == History().messageList.front().messageId);
    CHECK(History({}, "Guild_101").messageList.empty());
}

TEST_CASE("a neighbour replies to the first line of a day within ninety seconds") {
    TestServer server;
    Talker ann(server, "ann");
    const DateTime start = DateTimeUtility::Parse("2027-03-04 12:00:30");
    server->SetTime(start);
    ann.Say("hello");
    REQUIRE(ann.Hears("hello"));
    CHECK(History().messageList.front().memberId == ann.id);
    server->SetTime(start + std::chrono::seconds(90));
    CHECK(HttpPeer::WaitFor([&] { return ann.heard.size() >= 2; }));
    const ChatMessage reply = History().messageList.front();
    CHECK(reply.memberId > Neighbours::FirstId);
    CHECK(InPlayersLanguage(reply.messageContent) != reply.messageContent);  // there is one for each language
}

TEST_CASE("a new world is congratulated to, once") {
    TestServer server;
    const DateTime start = DateTimeUtility::Parse("2027-03-04 12:00:30");
    server->SetTime(start);
    TestServer::SignIn("ann");
    for (const auto& [world, praised] : {std::pair{1, false}, {1, false}, {2, true}, {2, true}}) {
        CAPTURE(world);
        server->SetTime(start);
        Snapshot ann;
        ann.PlayerInfoDto.World = world;
        TestServer::Tell(ann);
        server->SetTime(start + std::chrono::seconds(80));
        const ChatMessage last = History().messageList.front();
        CHECK((last.sendTime > start.time_since_epoch().count()) == praised);
    }
}

TEST_CASE("players hear each other and what the server tells them, but no forbidden words") {
    TestServer server;
    Talker bob(server, "bob"), ann(server, "ann");
    ann.Say("good morning");
    REQUIRE(bob.Hears("good morning"));
    CHECK(bob.Hears(fmt::format("\"memberId\":{}", ann.id)));
    const std::string word = SensitiveWordService::Words().front();
    ann.Say("you " + word);
    CHECK(ann.Hears("ChatBlockWordHit"));

    TestServer::Ask(SpreadRumour, {bob.id, true});
    ann.Say("good night");
    CHECK(bob.Hears("good night"));
    TestServer::Ask(SpreadRumour, {bob.id, false});
    CHECK(bob.Hears(R"({"cmd":"EventMessage","data":{"eventType":"Online")"));
    const auto has = [](const Talker& who, std::string_view what) {
        return std::ranges::any_of(who.heard, [&](const std::string& text) { return text.find(what) != text.npos; });
    };
    CHECK_FALSE(has(bob, word));
    CHECK_FALSE(has(bob, "Lie"));
    CHECK_FALSE(has(ann, "EventMessage"));
}

TEST_CASE("members of a guild hear who comes and goes, as its list says") {
    struct Told {
        EventMessage data;
        FIELDS(data)
    };
    TestServer server;
    DateTime now = DateTimeUtility::Parse("2027-03-04 12:00:30");
    server->SetTime(now);
    Talker ann(server, "ann");
    REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild)->guildDetail);
    const auto listed = [&ann] {
        std::set<std::int64_t> online;
        const auto guild = TestServer::Ask(GuildApi::GetMemberGuildDetail);
        for (const GuildMemberInfoDto& who : guild->guildDetail->guildMembers)
            if (who.onlineState && who.memberId != ann.id) online.insert(who.memberId);
        return online;
    };
    const std::set<std::int64_t> first = listed();
    const auto told = [&] {
        std::set<std::int64_t> online = first;
        for (const std::string& text : ann.heard) {
            if (!text.starts_with(R"({"cmd":"EventMessage")")) continue;
            const EventMessage event = rec::FromJson<Told>(text).data;
            if (event.messageContent.empty()) continue;  // who joins and leaves the guild
            const auto who = rec::FromJson<std::map<std::string, std::int64_t>>(event.messageContent).at("memberId");
            if (event.eventType == "Online")
                online.insert(who);
            else
                online.erase(who);
        }
        return online;
    };
    std::set<std::set<std::int64_t>> seen;
    for (int step = 0; step < 12; ++step) {
        server->SetTime(now += std::chrono::minutes(50));
        REQUIRE(HttpPeer::WaitFor([&] { return told() == listed(); }));
        seen.insert(told());
    }
    CHECK(seen.size() > 2);
}

TEST_CASE("who joins a guild is greeted there") {
    TestServer server;
    const DateTime start = DateTimeUtility::Parse("2027-03-04 12:00:30");
    server->SetTime(start);
    TestServer::SignIn("ann");
    const auto joined = TestServer::Ask(GuildApi::RandomJoinGuild);
    REQUIRE(joined->guildDetail);
    const std::string group = fmt::format("Guild_{}", joined->guildDetail->id);
    const auto before = History({}, group).messageList;
    server->SetTime(start + std::chrono::seconds(40));
    const auto after = History({}, group).messageList;
    REQUIRE(after.size() == std::min<std::size_t>(before.size() + 2, 20));
    CHECK(after[0].memberId != after[1].memberId);
}
