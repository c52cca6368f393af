#include "../enemies/LiveThrough.h"
#include "battle/combat/DamageAction.h"

using namespace kelvrax;

TEST_CASE("Each raid boss comes, strikes and dies, and leaves nothing behind") {
    for (const int kind : {30001, 30002, 30003, 30004, 30005, 30006, 30007, 30008, 30009, 30020}) {
        CAPTURE(kind);
        LiveThrough(kind, false);
    }
}
