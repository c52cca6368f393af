/*
 * Keeps two facts about the player, the kind of place they entered last and their number in a
 * guild, and derives from them whether the chat should be connected and under which number.
 * Entering a procedure updates the place first and then opens or closes the connection.
 * WebSocketClient asks IsChatWebSocketNeeded again before it connects, so the two classes call
 * each other and the rule stays here alone.
 */
#include "net/chat/ChatWebSocketHelper.h"

#include <algorithm>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "net/chat/WebSocketClient.h"

namespace kelvrax {
namespace {

constexpr std::string_view Chapters[] = {"ProcedureScene", "ProcedureHardModeGameScene", "ProcedureHellModeGameScene"};
constexpr std::string_view Homes[] = {"ProcedureHome", "ProcedureHardModeHome", "ProcedureHellModeHome",
                                      "ProcedureMultiModeHome", "ProcedureGuildHome"};

struct Place : engine::Singleton<Place> {  // of the player who has signed in
    bool isHome = false, isChapter = false;
    std::int64_t guildMember = 0;
};

template <std::size_t N>
bool Contains(const std::string_view (&names)[N], std::string_view name) {
    return std::ranges::find(names, name) != std::end(names);
}

}  // namespace

void ChatWebSocketHelper::OnProcedureEnter(std::string_view procedure) {
    Place& place = Place::Instance();
    // Both flags are set anew each time, so a procedure in neither list clears them and the
    // connection closes.
    place.isHome = Contains(Homes, procedure);
    place.isChapter = Contains(Chapters, procedure);
    if (IsChatWebSocketNeeded())
        RefreshWebSocketConnection();
    else
        WebSocketClient::Instance().Close();
}

void ChatWebSocketHelper::RefreshWebSocketConnection() {
    WebSocketClient::Instance().Connect(ResolveConnectMemberId());
}

bool ChatWebSocketHelper::IsChatLobbyProcedure(std::string_view procedure) {
    return Contains(Homes, procedure) || Contains(Chapters, procedure);
}

// In battles players see the world's chat only.
bool ChatWebSocketHelper::IsChatWebSocketNeeded() {
    const Place& place = Place::Instance();
    // A chapter is judged by the world's chat alone: with only "Guild" unlocked, a guild member is
    // connected at home and cut off in "ProcedureScene".
    return place.isChapter ? IsWorldChatFeatureAvailable() : place.isHome && IsChatFeatureAvailable();
}

bool ChatWebSocketHelper::IsWorldChatFeatureAvailable() {
    return MemberDataManager::IsUnlocked("WorldChat");
}
bool ChatWebSocketHelper::IsChatFeatureAvailable() {
    return IsWorldChatFeatureAvailable() ||
           (Place::Instance().guildMember > 0 && MemberDataManager::IsUnlocked("Guild"));
}

void ChatWebSocketHelper::SetGuildMember(std::int64_t memberId) {
    // Leaves an open connection as it is; the new number counts from the next one on.
    Place::Instance().guildMember = memberId;
}
std::int64_t ChatWebSocketHelper::ResolveConnectMemberId() {
    const std::int64_t inGuild = Place::Instance().guildMember;
    return inGuild > 0 ? inGuild : CurrentUserInfoManager::Instance().MemberId;
}

}  // namespace kelvrax
