/*
 * Drives the chat client against two servers: the test server, where players read each other's
 * lines, and a silent one that answers only when the test tells it to. ChatWebSocketHelper opens
 * and closes the connection as procedures are entered, and lines reach the test as events. Comes
 * plays the game's frames while it waits, but it doesn't call the client's Update, so the second
 * test moves the ping times by hand. The client, its address and the clock are shared by the whole
 * process.
 */
#include "net/chat/WebSocketClient.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/GameTables.h"
#include "engine/app/Events.h"
#include "engine/base/Clock.h"
#include "engine/motion/Waits.h"
#include "framework/events/ChatEvents.h"
#include "net/chat/ChatWebSocketHelper.h"

using namespace kelvrax;

namespace {

// A player who may chat, at home.
struct Chatting : TestServer, PlayerFile {
    Chatting() {
        LoadGameTables();
        SignIn("ann");
        MemberDataManager::AddMemberUnlockModelRecord("104");
        WebSocketClient::SetUrl((*this)->ChatUrl());
    }
    // The address and the clock outlive the test, so both are put back.
    ~Chatting() {
        WebSocketClient::SetUrl("");
        engine::Clock::Reset();
    }

    // The game's frames, each a second long.
    static bool Comes(const std::function<bool()>& condition) {
        // Every look at the condition is one frame: the clock moves first, then events go out and
        // waits that are due go on. Delays between attempts to connect thus pass without real
        // waiting.
        return HttpPeer::WaitFor([&] {
            engine::Clock::Advance(1);
            engine::Events::Dispatch();
            engine::FrameWait::GoOnWithDue();
            return condition();
        });
    }
    static bool Connects() {
        return Comes([] { return WebSocketClient::Instance().IsAlive(); });
    }
};

// Another device, without a game around it.
struct Peer {
    std::vector<std::string> texts;
    int closed = 0;
    // Declared last because its callbacks write into the members above: they exist before the
    // socket opens and until it is gone. The callbacks hold this, so a Peer must stay where it was
    // made.
    engine::WebSocket socket;
    Peer(const std::string& url, const std::string& accessToken)
        : socket(url, {{"Access-Token", accessToken}},
                 {{},
                  [this](const std::string& text) { texts.push_back(text); },
                  [this](int code, auto&) { closed = code; }}) {}
};

// Who is connected to this server hears nothing but what the test says.
struct SilentServer {
    struct Seat final : server::Guest {
        std::vector<std::string>& heard;
        explicit Seat(std::vector<std::string>& heard) : heard(heard) {}
        void OnText(const std::string& text) override { heard.push_back(text); }
        void OnLeave() override {}
    };
    std::vector<std::string> heard;
    // One seat serves all connections, so what is heard after a reconnect lands in the same list.
    // It refers to the list above and has to come after it.
    std::shared_ptr<Seat> seat = std::make_shared<Seat>(heard);
    server::HttpListener listener{{.admit = [](const server::HttpCall&) { return 1000; },
                                   .handle = [](const server::HttpCall&) { return server::HttpResult{}; },
                                   .welcome = [this](const server::HttpCall&) { return seat; }}};
    std::string Url() const { return fmt::format("ws://127.0.0.1:{}/websocket", listener.Port()); }
};

}  // namespace

TEST_CASE("players who are connected read each other's lines, under the number that the server knows them by") {
    Chatting ann;
    const std::int64_t annId = CurrentUserInfoManager::Instance().MemberId;
    const auto bobsAccess =
        TestServer::Ask(CheckUserInfo, {.uid = "bob", .userName = "bob", .token = "b", .channel = 7});
    const std::string url = ann->ChatUrl() + "?memberId=";
    Peer bob(url + std::to_string(bobsAccess->memberId), bobsAccess->accessToken);
    // Gives ann's number with bob's token, and the server has to close this connection.
    Peer thief(url + std::to_string(annId), bobsAccess->accessToken);
    std::vector<ChatMessage> read;
    const auto reading = engine::Events::Subscribe<AreaChatMessageEventArgs>(
        [&](const AreaChatMessageEventArgs& said) { read.push_back(*said.chatMessage); });

    ChatWebSocketHelper::OnProcedureEnter("ProcedureHome");
    REQUIRE(Chatting::Connects());
    REQUIRE(Chatting::Comes([&] { return bob.socket.IsOpen() && thief.closed != 0; }));
    ChatMessage line;
    line.messageId = "m1";
    // A number that belongs to neither player. The server must put the sender's own in its place,
    // as the checks for ann and for bob show.
    line.memberId = 999;
    line.messageContent = "你好 \"all\"";
    bool sent = false;
    WebSocketClient::Instance().SendMessageAsync(ChatProtocol::CreateAreaChatMessage(line),
                                                 [&](bool did) { sent = did; });
    // Waits for three things that may come in any order: the client's own word that it has sent,
    // the line at bob's, and the same line back at ann's.
    REQUIRE(Chatting::Comes([&] { return sent && !bob.texts.empty() && !read.empty(); }));
    CHECK(read[0].messageContent == line.messageContent);
    CHECK(read[0].memberId == annId);

    // Ann's list already has a line, so only a longer list shows that bob's has come.
    const std::size_t before = read.size();
    bob.socket.Send(rec::ToJson(ChatProtocol::CreateAreaChatMessage(line)));
    REQUIRE(Chatting::Comes([&] { return read.size() > before; }));
    CHECK(read.back().memberId == bobsAccess->memberId);

    ChatWebSocketHelper::OnProcedureEnter("ProcedureGolf");  // nobody chats there
    CHECK_FALSE(WebSocketClient::Instance().IsAlive());
}

TEST_CASE("a connection that doesn't answer is replaced, and one that never comes back is given up") {
    Chatting ann;
    SilentServer server;
    WebSocketClient::SetUrl(server.Url());
    ChatWebSocketHelper::OnProcedureEnter("ProcedureHome");
    REQUIRE(Chatting::Connects());
    auto& client = WebSocketClient::Instance();
    const auto pings = [&] { return server.heard.size(); };
    // A ping is due after 28 seconds: 27.5 and 0.5 make up just that, and one ping is heard.
    client.Update(27.5f);
    client.Update(0.5f);
    REQUIRE(Chatting::Comes([&] { return pings() == 1; }));
    CHECK(
        server.heard[0] ==
        R"({"groupId":null,"count":0,"index":0,"fp":0,"qos":false,"module":"module_common","cmd":"Ping","to":0,"data":{}})");
    // Nine seconds without an answer are still within the limit.
    client.Update(9);
    CHECK(client.IsAlive());
    // An unknown command and text that isn't JSON must not end the connection. The chat line goes
    // last: messages keep their order on a socket, so once it is read the ACK before it has been
    // read too.
    server.seat->Send(R"({"cmd":"Later","data":{}})");
    server.seat->Send("no JSON");
    server.seat->Send(R"({"cmd":"ACK"})");
    server.seat->Send(R"({"cmd":"AreaGroupChat","data":{"messageContent":"hi"}})");
    bool read = false;
    const auto reading = engine::Events::Subscribe<AreaChatMessageEventArgs>([&](const auto&) { read = true; });
    REQUIRE(Chatting::Comes([&] { return read; }));
    // 9 and 15 make 24 seconds since the ping, past the time for an answer but short of the next
    // ping.
    client.Update(15);  // the acknowledged ping has no end any more
    CHECK(client.IsAlive());

    std::vector<int> attempts;
    bool gaveUp = false;
    const auto trying = engine::Events::Subscribe<ReConnectEventArgs>(
        [&](const ReConnectEventArgs& attempt) { attempts.push_back(attempt.ReconnectCount); });
    const auto lost = engine::Events::Subscribe<DisConnectEventArgs>([&](const auto&) { gaveUp = true; });
    WebSocketClient::SetUrl("ws://127.0.0.1:1/websocket");
    // Sends the next ping, which nobody acknowledges; ten seconds later the connection counts as
    // dead. The address was changed before, so each new attempt fails.
    client.Update(28);
    client.Update(10);
    REQUIRE(Chatting::Comes([&] { return gaveUp; }));
    // The events count from 2 to 10, nine in all, before the client gives up.
    CHECK(attempts == std::vector{2, 3, 4, 5, 6, 7, 8, 9, 10});
    // Starts as true, so that false proves that the callback was called, and at once.
    bool sent = true;
    client.SendMessageAsync("too late", [&](bool did) { sent = did; });
    CHECK_FALSE(sent);

    WebSocketClient::SetUrl(server.Url());
    // Giving up isn't final: an explicit Reconnect connects again.
    client.Reconnect();
    CHECK(Chatting::Connects());
}
