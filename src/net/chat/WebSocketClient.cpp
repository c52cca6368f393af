/*
 * Holds at most one socket to the chat server and turns what arrives on it into events. Connect
 * opens it, OnOpen starts the ping clock, and Update, once a frame, sends pings and drops a
 * connection whose answer is late. A lost connection goes through OnClose to OpenAgain, which
 * waits and calls Connect with the number used last. The count of attempts runs on through
 * repeated failures until a connection opens or the player asks for another try.
 */
#include "net/chat/WebSocketClient.h"

#include "data/player/CurrentUserInfoManager.h"
#include "engine/base/Log.h"
#include "engine/motion/Waits.h"
#include "framework/PlayerWork.h"
#include "framework/events/AppSeenEventArgs.h"
#include "framework/events/ChatEvents.h"
#include "net/chat/ChatWebSocketHelper.h"
#include "net/guild/GuildPuzzle.h"

namespace kelvrax {
namespace {

using engine::Log;

constexpr int MaxReconnectCount = 10, SeamlessReconnectCount = 1;
// PingAckTimeout has to stay below PingInterval: each ping starts the wait at 0 again, so with a
// longer timeout it would never be reached.
constexpr float ReconnectDelay = 3, PingInterval = 28, PingAckTimeout = 10;  // s
constexpr int OwnCode = 1502;

std::string baseUrl;

// Exists for its initializer, which hooks Update into the frames before anybody uses the client.
const bool ticking = PlayerWork::Add([](engine::FrameTime frame) { WebSocketClient::Instance().Update(frame.real); });

struct Command {
    std::string cmd;
    FIELDS(cmd)
};
template <class Record>
struct Message {
    std::shared_ptr<Record> data;
    FIELDS(data)
};

template <class Event, class Record>
void FireWith(const std::string& text) {
    // Reads the text a second time, now as the record that its command stands for; without data no
    // event is fired.
    if (const auto record = rec::FromJson<Message<Record>>(text).data) Fire(Event{record});
}

// By the command that a message comes with; others mean nothing to this version.
const std::map<std::string_view, void (*)(const std::string& text)> Received{
    {"GuildGroupChat", FireWith<ChatMessageEventArgs, ChatMessage>},
    {"AreaGroupChat", FireWith<AreaChatMessageEventArgs, ChatMessage>},
    {"BLACK", FireWith<BalckChatMessageEventArgs, ChatMessage>},
    {"ChatBlockWordHit", FireWith<ChatBlockWordHitEventArgs, ChatMessage>},
    {"EventMessage", FireWith<EventMessageEventArgs, EventMessage>},
    {"GuildPuzzleSync", FireWith<GalaPuzzleSyncEventArgs, GalaPuzzleSyncDto>}};

}  // namespace

// Who looks at the game again has the chat again, also after the last attempt.
WebSocketClient::WebSocketClient()
    : seen_(engine::Events::Subscribe<AppSeenEventArgs>([](const AppSeenEventArgs& window) {
          if (window.isSeen) ChatWebSocketHelper::RefreshWebSocketConnection();
      })) {}

void WebSocketClient::SetUrl(std::string url) {
    baseUrl = std::move(url);
}

void WebSocketClient::Connect(std::int64_t memberId) {
    if (!ChatWebSocketHelper::IsChatWebSocketNeeded() || baseUrl.empty()) return;
    // Stored even if a socket exists: that one keeps its old number, and the next attempt uses
    // this one.
    memberId_ = memberId;
    if (socket_) return;
    Log::Info("WebSocketClient Connecting to chat server,memberId: {}", memberId);
    // The number alone would let anybody speak as somebody else.
    const engine::WebSocket::Headers headers{{"Access-Token", CurrentUserInfoManager::Instance().AccessToken}};
    try {
        // If this throws, socket_ stays empty, so a later Connect isn't turned away.
        socket_ = std::make_unique<engine::WebSocket>(
            fmt::format("{}?memberId={}", baseUrl, memberId), headers,
            engine::WebSocket::Callbacks{[this] { OnOpen(); }, [this](const std::string& text) { OnMessage(text); },
                                         [this](int code, const std::string& reason) { OnClose(code, reason); }});
    } catch (const std::exception& error) {
        Log::Exception("WebSocketClient Connect Error", error);
    }
}

void WebSocketClient::Close() {
    // Ends a waiting attempt too, which would otherwise open the connection again after its delay.
    attempt_.StopAll();
    waitingForAck_.reset();
    if (socket_) socket_->Close(OwnCode, "Replace connection");
    socket_.reset();
}

void WebSocketClient::TryCloseIfChatNotNeeded() {
    if (!ChatWebSocketHelper::IsChatWebSocketNeeded()) Close();
}

void WebSocketClient::Reconnect() {
    attempts_ = 0;
    attempt_.StopAll();
    attempt_.Start(OpenAgain(0, false));
}

// A lost connection comes back without a word, if the first attempt succeeds.
engine::Task<> WebSocketClient::OpenAgain(float delay, bool seamless) {
    if (socket_ || !ChatWebSocketHelper::IsChatWebSocketNeeded()) co_return;
    // After a loss the first attempt is silent, the second reports 2 of 10, and the call after the
    // tenth gives up with DisConnectEventArgs.
    if (attempts_ >= MaxReconnectCount) {
        Log::Error("WebSocketClient Max reconnect attempts reached. Unable to connect.");
        Fire(DisConnectEventArgs{});
        co_return;
    }
    ++attempts_;
    Log::Info("WebSocketClient Reconnecting... {}/{}", attempts_, MaxReconnectCount);
    if (!seamless || attempts_ > SeamlessReconnectCount) Fire(ReConnectEventArgs{attempts_, MaxReconnectCount});
    if (delay > 0) co_await engine::RealSeconds(delay);
    // Connect checks the need once more, since the player may have gone elsewhere during the
    // delay.
    Connect(memberId_);
}

void WebSocketClient::OnOpen() {
    Log::Info("WebSocketClient Connected to chat server");
    attempts_ = 0;
    untilPing_ = PingInterval;
    waitingForAck_.reset();
    Fire(ConnectSuccessEventArgs{});
}

void WebSocketClient::OnClose(int code, const std::string& reason) {
    Log::Info("WebSocketClient Disconnected, Code: {}, Reason: {}", code, reason);
    // Has to come before OpenAgain, which does nothing while socket_ is set.
    socket_.reset();
    waitingForAck_.reset();
    if (code != engine::WebSocket::NoCode) attempt_.Start(OpenAgain(ReconnectDelay, true));
}

void WebSocketClient::OnMessage(const std::string& text) {
    try {
        const std::string command = rec::FromJson<Command>(text).cmd;
        // "ACK" isn't in Received, so it only ends the wait for the ping's answer.
        if (command == "ACK") waitingForAck_.reset();
        if (const auto known = Received.find(command); known != Received.end()) known->second(text);
    } catch (const rec::FormatError& error) {
        Log::Exception(fmt::format("A message of the chat can't be read, {}", text.substr(0, 200)), error);
    }
}

void WebSocketClient::SendMessageAsync(std::string text, Done done) {
    if (IsAlive()) return socket_->Send(std::move(text), std::move(done));
    Log::Error("WebSocketClient SendMessage Error: WebSocketClient is not alive");
    if (done) done(false);
}

void WebSocketClient::Update(float real) {
    if (!IsAlive()) return;
    untilPing_ -= real;
    // With no answer, the first ping goes out 28 s after opening and the connection is dropped
    // about 10 s later.
    if (untilPing_ <= 0) Ping();
    if (!waitingForAck_) return;
    *waitingForAck_ += real;
    if (*waitingForAck_ >= PingAckTimeout) Drop("Ping ACK timeout");
}

void WebSocketClient::Ping() {
    untilPing_ = PingInterval;
    waitingForAck_ = 0;
    socket_->Send(rec::ToJson(ChatProtocol::CreatePingMessage()));  // a connection that can't send is closed already
}

void WebSocketClient::Drop(const char* why) {
    Log::Warning("WebSocketClient {}, closing connection. Code: {}", why, OwnCode);
    // Without this, Update would drop the same connection again in the next frame. socket_ stays
    // set, unlike in Close(), as OnClose empties it and starts the next attempt.
    waitingForAck_.reset();
    socket_->Close(OwnCode, why);
}

}  // namespace kelvrax
