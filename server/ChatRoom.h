// Hands each line of the world's chat on to everybody who is connected.
#pragma once

#include <list>

#include "server/HttpListener.h"
#include "server/Members.h"

namespace kelvrax {
struct ChatMessage;
}

namespace kelvrax::server {

class ChatRoom {
public:
    static constexpr const char* Path = "/websocket";

    explicit ChatRoom(State& state) : state_(state) {}
    std::shared_ptr<Guest> Enter(const HttpCall& call);  // none: nobody whom the server knows

private:
    class Seat;
    void Say(const Member& speaker, ChatMessage line);

    State& state_;
    std::list<Seat*> seats_;
};

}  // namespace kelvrax::server
