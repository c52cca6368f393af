// The battles of the arena, as each side remembers them.
#pragma once

#include "server/arena/ArenaPlaces.h"

namespace kelvrax::server {

struct ArenaBattles {
    static constexpr std::int64_t Defended = 8;  // points that an attack moves at its target

    static std::int64_t NewId(State& state);
    static ArenaUserBattleRecord Find(Caller& caller, std::int64_t id);
    static void Keep(State& state, std::int64_t member, ArenaUserBattleRecord battle);
    // What neighbours have tried since the player looked last
    static void AttackPlayer(Caller& caller, ArenaPlaces& arena);
};

}  // namespace kelvrax::server
