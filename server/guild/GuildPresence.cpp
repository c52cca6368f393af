// Members see each other come and go.
#include "net/chat/ChatProtocol.h"
#include "server/ChatRoom.h"
#include "server/guild/Guilds.h"

namespace kelvrax::server {
namespace {

// Takes the caller by value, so it can be asked about another moment with one made up for it.
std::set<std::int64_t> OnlineIn(std::int64_t guild, Caller caller) {
    std::set<std::int64_t> online;
    for (const PlayerCard& who : Neighbours(caller).All())
        if (who.guildId == guild && who.online) online.insert(who.memberId);
    return online;
}

void TellWhoComes(Caller& listener, DateTime since) {
    const std::int64_t guild = Guilds::Of(listener.AllState(), listener.Member().id);
    // Needed, as 0 would otherwise match each neighbour without a guild.
    if (guild == 0) return;
    // The same question for two moments: a caller made with the time since, and the listener as
    // they are now. No list of who was online has to be kept.
    const auto before = OnlineIn(guild, {listener.AllState(), since, listener.Member(), {}}),
               now = OnlineIn(guild, listener);
    // Tells of those in the first set that the second lacks. With 7 and 9 before and 9 and 12 now,
    // 12 is told as online and 7 as offline, while 9 isn't mentioned. Only the listener hears it.
    const auto tell = [&listener](const char* what, const auto& members, const auto& known) {
        for (const std::int64_t member : members)
            if (!known.contains(member))
                ChatRoom::Tell(listener, {listener.Member().id}, "EventMessage",
                               EventMessage{what, fmt::format(R"({{"memberId":{}}})", member)});
    };
    tell("Online", now, before);
    tell("Offline", before, now);
}
REGISTER_NEWS(GuildPresence, TellWhoComes);

}  // namespace
}  // namespace kelvrax::server
