// What the chat's socket receives and how its connection fares. Fired from the socket's own thread: never with FireNow.
#pragma once

#include <memory>

namespace kelvrax {

struct ChatMessage;
struct EventMessage;
struct GalaPuzzleSyncDto;

struct AreaChatMessageEventArgs {
    std::shared_ptr<const ChatMessage> chatMessage;
};
struct ChatMessageEventArgs {
    std::shared_ptr<const ChatMessage> chatMessage;
};  // of the guild
struct BalckChatMessageEventArgs {
    std::shared_ptr<const ChatMessage> chatMessage;
};  // the player is muted
struct ChatBlockWordHitEventArgs {
    std::shared_ptr<const ChatMessage> chatMessage;
};  // refused for a blocked word
struct EventMessageEventArgs {
    std::shared_ptr<const EventMessage> eventMessage;
};
struct GalaPuzzleSyncEventArgs {
    std::shared_ptr<const GalaPuzzleSyncDto> SyncData;
};  // somebody has changed a puzzle of the guild
struct ConnectSuccessEventArgs {};
struct ReConnectEventArgs {
    int ReconnectCount = 0, MaxReconnectCount = 10;
};                              // before each attempt
struct DisConnectEventArgs {};  // no further attempt

}  // namespace kelvrax
