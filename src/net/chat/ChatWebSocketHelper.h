// Decides whether the player needs the chat's connection where they are, and opens or closes it.
#pragma once

#include <cstdint>
#include <string_view>

namespace kelvrax {

class ChatWebSocketHelper {
public:
    static void OnProcedureEnter(std::string_view procedure);
    static void RefreshWebSocketConnection();  // opens it when it is needed and isn't there; never closes it

    static bool IsChatLobbyProcedure(std::string_view procedure);  // one from which players can chat
    static bool IsChatWebSocketNeeded();
    static bool IsWorldChatFeatureAvailable();
    static bool IsChatFeatureAvailable();

    // The player's number in their guild, by which its chat knows them; 0: they are in none.
    static void SetGuildMember(std::int64_t memberId);
    static std::int64_t ResolveConnectMemberId();
};

}  // namespace kelvrax
