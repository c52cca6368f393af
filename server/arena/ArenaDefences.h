// The teams with which players defend themselves in the arena.
#pragma once

#include "server/arena/ArenaPlaces.h"

namespace kelvrax::server {

struct ArenaDefences {
    static bool Has(State& state, const PlayerCard& who);
    static std::optional<PresetAAllDataDto> Of(State& state, const ArenaPlaces& arena, const PlayerCard& who);
    static PresetAAllDataDto Own(Caller& caller);
};

}  // namespace kelvrax::server
