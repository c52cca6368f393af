/*
 * Moves between two registered procedures and reads the order of their hooks from a shared string.
 * A change asked for inside a hook takes effect after that hook has returned, which the words
 * written after the request make visible.
 */
#include "engine/app/Procedure.h"

#include <doctest/doctest.h>

using namespace kelvrax::engine;

namespace {

std::string story;

struct Asked {};

class ProcedureDoor : public Procedure {
    void OnEnter() override {
        story += "door ";
        On<Asked>([](const Asked&) {
            story += "asked ";
            Change("ProcedureRoom");
        });
    }
    void OnUpdate(FrameTime) override {
        Change("ProcedureRoom");
        story += "still-door ";
    }
    void OnLeave() override { story += "left "; }
};
class ProcedureRoom : public Procedure {
    void OnEnter() override {
        story += "room ";
        // Counts on the object being kept between visits: a fresh one would start at 0 and would
        // not send back to the door.
        if (++visits == 2) Change("ProcedureDoor");
    }
    int visits = 0;
};
REGISTER_PROCEDURE(ProcedureDoor);
REGISTER_PROCEDURE(ProcedureRoom);

}  // namespace

TEST_CASE("a procedure is left when its hook has returned, keeps its fields, and ends its subscriptions") {
    story.clear();
    CHECK_FALSE(Procedure::Change("ProcedureNowhere"));
    CHECK(Procedure::Change("ProcedureDoor"));
    Procedure::UpdateCurrent({});
    CHECK(story == "door still-door left room ");
    CHECK(Procedure::CurrentName() == "ProcedureRoom");
    CHECK(Procedure::CurrentAs<ProcedureDoor>() == nullptr);
    // The room is current now, so the door's subscription has ended and this must not cause
    // another visit.
    FireNow(Asked{});

    Procedure::Change("ProcedureDoor");
    story.clear();
    // The door hears it and asks for the room; there visits becomes 2, so OnEnter asks for the
    // door again. One event thus gives "asked left room door ".
    FireNow(Asked{});  // the room sends back to the door at its second visit
    CHECK(story == "asked left room door ");
    Procedure::Leave();
    CHECK(Procedure::Current() == nullptr);
}
