// A wish at the town's fountain, or ten at once. What they bring is drawn and stored together with the payment, and
// only then seen: who leaves meanwhile finds it at the fountain.
//   const DrawnBlessings drawn = co_await FountainWish::Summon(spring, slot, 10);
#pragma once

#include "data/player/Value.h"
#include "data/player/town/SlimeTownBuffDetail.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct DrawnBlessings {
    std::int32_t SlotId = 0;  // the place that was chosen for them
    std::vector<SlimeTownBuffDetail> Buffs;
    FIELDS(SlotId, Buffs)

    explicit operator bool() const { return !Buffs.empty(); }
};

class FountainWish {
public:
    static bool IsFree(int spring, int wishes);

    // Nothing came: it wasn't paid, or others still wait.
    static engine::Task<DrawnBlessings> Summon(int spring, int slot, int wishes);

    // Those for good are the player's at once, and so is a single one for a while where its place was empty. Others
    // wait until the player has decided, also after a restart.
    static DrawnBlessings Waiting() { return waiting_.Get(); }

    static constexpr int Stays = -1, Empty = -2;         // what becomes of a place
    static void Keep(const std::map<int, int>& places);  // that doesn't get one of them, by its index
    static void Discard() { waiting_.Remove(); }

    static DrawnBlessings Grant(int buffId, double value, int slot);  // for developers: as if it had been drawn

private:
    static constexpr Value<DrawnBlessings> waiting_{"st.fountain.drawn"};
};

}  // namespace kelvrax
