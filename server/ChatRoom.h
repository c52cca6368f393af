// Who is connected to the server hears here what others say, and what the server tells.
//   ChatRoom::Tell(caller, members, "EventMessage", EventMessage{"Joined_Guild", …});
// What nobody's request brings about, but the clock, a feature tells each of them now and then:
//   void TellWhoComes(Caller& listener, DateTime since) { … }      they have heard all until then
//   REGISTER_NEWS(GuildPresence, TellWhoComes);
#pragma once

#include <list>

#include "engine/app/Registry.h"
#include "server/Caller.h"
#include "server/HttpListener.h"

namespace kelvrax {
struct ChatMessage;
}

namespace kelvrax::server {

struct ChatLog;

using News = void (*)(Caller& listener, DateTime since);

#define REGISTER_NEWS(Name, Tells) \
    static const bool registered##Name = ::kelvrax::engine::Registry<::kelvrax::server::News>::Add(#Name, Tells)

class ChatRoom {
public:
    static constexpr const char* Path = "/websocket";

    ChatRoom(State& state, std::function<DateTime()> now) : state_(state), now_(std::move(now)) {}
    std::shared_ptr<Guest> Enter(const HttpCall& call);  // none: nobody whom the server knows

    // Those of them who are connected hear it when the request that is being answered has succeeded.
    template <class Data>
    static void Tell(Caller& caller, std::vector<std::int64_t> members, std::string_view cmd, const Data& data) {
        caller.AllState().notices.push_back({std::move(members), Text(cmd, rec::ToJson(data))});
    }
    void Deliver();  // what was told

    void LookAround();  // now and then: somebody may have said something

private:
    class Seat;
    static std::string Text(std::string_view cmd, const std::string& json);
    Caller CallerAt(const Seat& seat) const;
    void Say(const Seat& speaker, const std::string& cmd, ChatMessage line);
    void Catch(DateTime now);  // up with what neighbours say
    void Retell(std::string_view cmd, const ChatLog& log, DateTime since, DateTime now, const Seat& to);

    State& state_;
    const std::function<DateTime()> now_;
    std::list<Seat*> seats_;
    DateTime heard_ = MinDateTime;  // everybody has heard what was said until then
    DateTime next_ = MinDateTime;   // there is nothing before
};

}  // namespace kelvrax::server
