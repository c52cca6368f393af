/*
 * Lets two handles outlive their targets; a copied target is tracked on its own, so handles to it
 * and to the original differ, yet both go empty.
 */
#include "engine/base/Ref.h"

#include <doctest/doctest.h>

using namespace kelvrax::engine;

namespace {

struct Thing : Trackable {
    int value = 7;
};

}  // namespace

TEST_CASE("a handle goes empty with its target, also after the target was copied") {
    Ref<Thing> first;
    Ref<Thing> copied;
    {
        Thing thing;
        first = thing;
        Thing copy = thing;
        copied = copy;
        CHECK(first->value == 7);
        CHECK_FALSE(first == copied);
    }
    CHECK_FALSE(first);
    CHECK_FALSE(copied);
}
