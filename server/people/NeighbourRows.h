// What content/server/neighbours.tsv says: who the made-up players are, their guilds, what they chat, and how a normal
// player grows.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace kelvrax::server {

struct NeighbourRow {
    int id = 0;
    std::string text, more, of;  // of a player: name, country, guild; the file tells the others
    double pace = 0, lead = 0, worth = 0;

    int Of() const { return std::atoi(of.c_str()); }
};

const std::vector<NeighbourRow>& NeighbourRows(std::string_view kind);  // "player", "guild", "chat", "pace"

}  // namespace kelvrax::server
