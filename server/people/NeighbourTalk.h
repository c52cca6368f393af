// What made-up players say in a chat: now and then a line that suits the day, answers to questions, and replies to who
// writes there. Who speaks, when and what follows from the clock.
#pragma once

#include "net/chat/ChatProtocol.h"
#include "server/people/NeighbourRows.h"
#include "server/people/Neighbours.h"

namespace kelvrax::server {

class NeighbourTalk {
public:
    using Lines = std::vector<ChatMessage>;

    // When somebody says something in this chat, if anybody is there.
    static std::vector<DateTime> Moments(const std::string& group, DateTime after, DateTime until);

    // `said`: the chat's last lines. Nobody repeats them.
    NeighbourTalk(Caller& caller, std::string group, const Lines& said);

    Lines At(const std::vector<DateTime>& moments);  // the answer to the last one may come a bit later
    // Always to the first line of a player's day, later to one in three.
    std::optional<ChatMessage> Reply();
    std::optional<ChatMessage> Congratulate();
    Lines Welcome();  // two greet who has just joined their guild, within a minute

private:
    struct Visit {
        DateTime at;
        const PlayerCard* who;
        int ofDay;  // from 0
    };
    std::vector<Visit> VisitsSince(DateTime since) const;
    std::string_view OccasionAt(DateTime at, const Visit& visit) const;
    const NeighbourRow& Choose(std::string_view occasion, DateTime at);
    ChatMessage Say(const PlayerCard& who, std::string_view occasion, DateTime at);
    std::optional<ChatMessage> Answer(std::string_view occasion);  // to the player
    double Luck(DateTime at, std::string_view what) const { return Luck(group_, at, what); }
    static double Luck(const std::string& group, DateTime at, std::string_view what);

    Caller& caller_;
    const Neighbours people_;
    const std::string group_;
    const bool isGuild_;
    std::vector<PlayerCard> present_;  // who takes part at all
    std::vector<std::string> said_;
};

}  // namespace kelvrax::server
