// The chat's connection to the server: keeps it alive, opens it again when it is lost, and tells what arrives as events
// (framework/events/ChatEvents.h). It ends with the sign-in.
#pragma once

#include <memory>
#include <optional>

#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "engine/device/WebSocket.h"
#include "engine/motion/Task.h"
#include "engine/record/Json.h"
#include "net/chat/ChatProtocol.h"

namespace kelvrax {

class WebSocketClient : public engine::Singleton<WebSocketClient> {
public:
    using Done = std::function<void(bool sent)>;

    WebSocketClient();
    static void SetUrl(std::string url);  // ws://… or wss://…; empty: there is no chat

    void Connect(std::int64_t memberId);  // unless it is open or being opened, or no chat needs it
    void Close();
    void Reconnect();  // the player asks for another try
    void TryCloseIfChatNotNeeded();
    bool IsAlive() const { return socket_ && socket_->IsOpen(); }

    void SendMessageAsync(std::string text, Done done = {});  // without a connection `done` hears so at once
    template <class T>
    void SendMessageAsync(const Protocal<T>& message, Done done = {}) {
        SendMessageAsync(rec::ToJson(message), std::move(done));
    }

    void Update(float real);  // once a frame

private:
    void OnOpen();
    void OnMessage(const std::string& text);
    void OnClose(int code, const std::string& reason);
    void Drop(const char* why);
    void Ping();
    engine::Task<> OpenAgain(float delay, bool seamless);

    std::unique_ptr<engine::WebSocket> socket_;
    std::int64_t memberId_ = 0;
    int attempts_ = 0;                    // since it was open last
    float untilPing_ = 0;                 // s
    std::optional<float> waitingForAck_;  // s since the ping
    engine::Routines attempt_;
    const engine::Subscription seen_;
};

}  // namespace kelvrax
