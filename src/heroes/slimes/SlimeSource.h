// A place where players get slimes: a shop of an event, of a mini-game, of the guild. Whoever has one adds it beside
// its own code, by the name of its module; until then the slimes' page tells that it isn't open.
//   const bool shop = engine::Registry<SlimeSource>::Add("Bingo", {IsOpen, OpenExchangeShop});
#pragma once

#include "engine/app/Registry.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct SlimeSource {
    bool (*isOpen)();
    engine::Task<bool> (*open)();  // false: it turned out to be closed
};

}  // namespace kelvrax
