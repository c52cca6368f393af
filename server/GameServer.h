// The game's server for players who have no other: it runs inside the game and keeps its state in the save folder.
// Each group of endpoints has a file of its own beside this one; those that hold only configuration need none.
#pragma once

#include <atomic>
#include <filesystem>
#include <set>
#include <string>

#include "server/Caller.h"
#include "server/ChatRoom.h"
#include "server/HttpListener.h"

namespace kelvrax::server {

class GameServer {
public:
    explicit GameServer(const std::filesystem::path& stateFile);

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(listener_.Port()); }
    const std::string& Key() const { return key_; }  // who connects must send it; the game's own requests do
    std::string ChatUrl() const { return "ws://127.0.0.1:" + std::to_string(listener_.Port()) + ChatRoom::Path; }

    // The server's own clock. It runs on from the time that is set.
    DateTime Now() const;
    void SetTime(DateTime time);

private:
    std::size_t LongestBody(const HttpCall& head);
    HttpResult Handle(const HttpCall& call);
    void Tidy(std::int64_t member);
    std::string AnswerConfigured(const std::string& path, const Caller& caller);

    State state_;
    ChatRoom chat_{state_, [this] { return Now(); }};
    std::atomic<std::int64_t> ahead_ = 0;                                   // of the device's clock, in ms
    std::map<std::int64_t, std::chrono::steady_clock::time_point> tidyAt_;  // by member
    std::set<std::string> missing_;                                         // endpoints that were asked for in vain
    const std::string key_;  // which the game learns, and no other program
    HttpListener listener_;  // last: it uses the others
};

}  // namespace kelvrax::server
