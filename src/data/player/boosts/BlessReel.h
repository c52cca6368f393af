// A reel of blessings, such as the gala's: it stops on what makes the player better for the rest of the server's day.
// The first spin of a day is free. Where more are sold, each takes the place of the one before.
//   const BlessReel& reel = BlessReel::Gala;
//   const auto slots = reel.Slots();
//   const auto stop = co_await reel.Spin(slots);
// Its form is events/wheels/BlessWheel.cpp, its dot "gift.52.blessing".
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/player/Value.h"
#include "data/tables/rows/PassRows.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct BlessReel {
    using Slot = const DRSettingPrivilege*;
    static constexpr int Count = 10;  // of slots

    const char* source;             // of its rows in the table of privileges
    Value<std::string> freeSpinOn;  // the day of the last one
    Value<std::string> stoppedAt;   // "2026-12-16|203|7": a blessing may stand on several slots
    int activity;                   // the gift activity that it belongs to
    int price = 0;                  // gems for each further spin of a day; 0: there is none
    bool shuffled = false;          // else all players stop on the same slot when they spin for free

    static const BlessReel Gala, Christmas;

    std::vector<Slot> Slots() const;                  // empty: there are no such blessings
    int Today(const std::vector<Slot>& slots) const;  // the one it stopped on and that holds; -1: there is none yet
    bool IsFree() const;

    struct Stop {
        int slot = -1;           // -1: it wasn't turned
        bool isMissing = false;  // for want of gems
    };
    engine::Task<Stop> Spin(std::vector<Slot> slots) const;  // the blessing holds from now on
};

}  // namespace kelvrax
