// What ./play was asked for. Everything can be left out; with a script the game walks by itself and ends after it.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace kelvrax {

struct Options {
    engine::Vec2 size;  // of the window, in pixels; 0: as it fits
    std::filesystem::path saveFolder;
    std::string account;   // to sign in with; empty: the one used last
    std::string language;  // until the player chooses another; empty: the edition's
    std::optional<std::uint64_t> seed;
    float speed = 1;
    std::string form;               // shows only this one
    std::vector<int> arena, foes;   // heroes who only fight, and against whom
    std::vector<int> duel, rivals;  // heroes against heroes
    std::vector<int> talents;       // of a guild, for the first ones; then it is a battle of its war
    int battle = 0;                 // the same in this world, with a team
    int wave = 1;                   // with which battles begin
    std::vector<int> team;
    int stars = 0;
    using Numbered = std::vector<std::pair<int, int>>;
    Numbered wear, artifacts,
        relics;        // what they wear there: sets with pieces, artifacts with levels, relics with stars
    int elements = 0;  // the layer up to which their element trees are grown
    std::string script;
    bool development = false;
    bool help = false;

    static Options Read(int count, const char* const* arguments);  // throws std::invalid_argument
    static std::string Help();

private:
    void Duel(const std::string& text);
};

}  // namespace kelvrax
