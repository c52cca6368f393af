// What goes over the chat's connection: lines of the world's and the guild's chat, and what happens in the guild.
#pragma once

#include <optional>
#include <string>

#include "engine/record/Record.h"

namespace kelvrax {

enum class ChatLineTypeEnum { None, Up, Both };
enum class MessageSendStatusEnum { Sending, Success, Fail, BlockWordFail };

struct ChatMessage {
    std::int64_t id = 0;        // the server's; 0 for one made here
    std::string messageId;      // made by the device that sends it
    std::int64_t sendTime = 0;  // ms
    std::string groupId;        // "Guild_" and the guild's id, or "World_" and the area's code
    std::int64_t memberId = 0;
    std::string memberNickname, memberAvatar;
    std::optional<std::int32_t> CurrentAvatarFrameId;
    std::optional<std::int64_t> CurrentAvatarFrameExpiredTime;
    std::string memberRole;   // in the guild
    std::string messageType;  // "S": from the game, "T": from a player, "E": an event
    std::string messageContent;
    std::int32_t messageStatus = 20;
    // For the lists that show it.
    std::string dateFormatter;
    std::int32_t LineType = static_cast<int>(ChatLineTypeEnum::Up);
    std::int32_t MessageSendStatus = static_cast<int>(MessageSendStatusEnum::Success);
    FIELDS(id, messageId, sendTime, groupId, memberId, memberNickname, memberAvatar, CurrentAvatarFrameId,
           CurrentAvatarFrameExpiredTime, memberRole, messageType, messageContent, messageStatus, dateFormatter,
           LineType, MessageSendStatus)
};

struct EventMessage {
    std::string eventType;       // "Joined_Guild", "Online" …
    std::string messageContent;  // for "Online" and "Offline": JSON with the memberId
    FIELDS(eventType, messageContent)
};

struct NoPayload {
    void ListFields(rec::Fields&) const {}
};

// The envelope of everything that is sent. Of what arrives, only cmd and data count.
template <class T>
struct Protocal {
    std::optional<std::string> groupId;
    std::int32_t count = 0, index = 0;
    std::int64_t fp = 0;
    bool qos = false;
    std::string module, cmd;
    std::int64_t to = 0;
    T data;
    FIELDS(groupId, count, index, fp, qos, module, cmd, to, data)

    static Protocal Of(std::string module, std::string cmd, T data = {}) {
        Protocal message;
        message.module = std::move(module);
        message.cmd = std::move(cmd);
        message.data = std::move(data);
        return message;
    }
};

namespace ChatProtocol {

inline Protocal<ChatMessage> CreateChatMessage(ChatMessage line) {
    return Protocal<ChatMessage>::Of("module_group_chat", "GuildGroupChat", std::move(line));
}
inline Protocal<ChatMessage> CreateAreaChatMessage(ChatMessage line) {
    return Protocal<ChatMessage>::Of("module_area_chat", "AreaGroupChat", std::move(line));
}
inline Protocal<NoPayload> CreateExitGuildMessage() {
    return Protocal<NoPayload>::Of("module_common", "ExitGuild");
}
inline Protocal<NoPayload> CreatePingMessage() {
    return Protocal<NoPayload>::Of("module_common", "Ping");
}

}  // namespace ChatProtocol
}  // namespace kelvrax
