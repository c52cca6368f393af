// The last lines of each chat. Who is in which, a feature says by the name of its lines:
//   std::string GuildChatOf(Caller& caller) { … return "Guild_" + std::to_string(guild); }      empty: in none
//   REGISTER_CHAT(GuildGroupChat, GuildChatOf);
#pragma once

#include "engine/app/Registry.h"
#include "net/chat/ChatProtocol.h"
#include "server/Caller.h"

namespace kelvrax::server {

using ChatOf = std::string (*)(Caller& caller);

#define REGISTER_CHAT(Cmd, Of) \
    static const bool registered##Cmd = ::kelvrax::engine::Registry<::kelvrax::server::ChatOf>::Add(#Cmd, Of)

struct ChatLog {
    std::vector<ChatMessage> lines;  // by time; the last ones may not have been said yet
    std::int64_t until = 0;          // ms; neighbours have talked until then
    FIELDS(lines, until)

    static ChatLog Of(Caller& caller, const std::string& group);  // with what neighbours have said by now
    // What a player says, and with it the reply, if there is one.
    static void Add(Caller& caller, const std::string& group, const ChatMessage& line);
    static void Welcome(Caller& caller, const std::string& group);  // who has joined the guild
    static void Congratulate(Caller& caller);  // in all chats that the player is in, to a new world or arena
};

}  // namespace kelvrax::server
