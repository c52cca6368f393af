/*
 * Places triggers in a small world, steps it and compares the enter and leave calls, written as
 * "+name " and "-name ". Field holds the tree and the log; Listen makes a trigger write to it, and
 * Step returns what was written during that step alone. The tests go from single shapes over
 * comings and goings to a shot that crosses several triggers in one frame.
 */
#include "engine/scene/Trigger.h"

#include <doctest/doctest.h>

#include "engine/scene/SceneTree.h"

using namespace kelvrax::engine;

namespace {

struct Field {
    SceneTree tree;
    std::string log;

    Trigger& Add(std::string name, Vec2 place, std::string tag = {}) {
        Node& node = tree.World().NewChild(std::move(name));
        node.SetPosition(place);
        node.SetTag(std::move(tag));
        return node.Add<Trigger>();
    }
    Trigger& Listen(Trigger& trigger) {
        trigger.OnEnter([this](Trigger& other) { log += "+" + other.GetNode().Name() + " "; });
        trigger.OnLeave([this](Trigger& other) { log += "-" + other.GetNode().Name() + " "; });
        return trigger;
    }
    std::string Step(float seconds = 0.02f) {
        log.clear();
        tree.Step({seconds, seconds});
        return log;
    }
};

}  // namespace

TEST_CASE("boxes and circles touch where they are seen, turned, scaled and shifted") {
    // For a circle, size.x is the radius and size.y is unused.
    struct Look {
        bool circle;
        Vec2 size, offset, place;
        float angle = 0;
        Vec2 scale{1, 1};
    };
    // Two boxes reach 1 + 1 = 2 along an axis, so 1.9 touches and 2.1 doesn't. Turned by 45
    // degrees, one reaches 1.41 sideways, and 2.41 covers 2.3. Circles at (1.4, 1.4) are 1.98
    // apart, at (1.5, 1.5) 2.12. The circle misses the box whose nearest corner (0.8, 0.8) is 1.13
    // away. The mirrored offset puts the circle at -3, where it reaches -4 and the box begins at
    // -3.5.
    const struct {
        const char* what;
        Look a, b;
        bool touch;
    } cases[] = {
        {"boxes", {false, {2, 2}, {}, {}}, {false, {2, 2}, {}, {1.9f, 1.9f}}, true},
        {"boxes apart", {false, {2, 2}, {}, {}}, {false, {2, 2}, {}, {1.9f, 2.1f}}, false},
        {"a turned box reaches further", {false, {2, 2}, {}, {}}, {false, {2, 2}, {}, {2.3f, 0}, 45}, true},
        {"but not at its corners", {false, {2, 2}, {}, {}}, {false, {2, 2}, {}, {1.9f, 1.9f}, 45}, false},
        {"circles", {true, {1, 0}, {}, {}}, {true, {1, 0}, {}, {1.4f, 1.4f}}, true},
        {"circles apart", {true, {1, 0}, {}, {}}, {true, {1, 0}, {}, {1.5f, 1.5f}}, false},
        {"a circle at a corner", {true, {1, 0}, {}, {}}, {false, {2, 2}, {}, {1.8f, 1.8f}}, false},
        {"a circle at a side", {true, {1, 0}, {}, {}}, {false, {2, 2}, {}, {1.9f, 0}}, true},
        {"a mirrored offset", {true, {1, 0}, {3, 0}, {}, 0, {-1, 1}}, {false, {2, 2}, {}, {-4.5f, 0}}, true},
        {"a scaled circle", {true, {1, 0}, {}, {}, 0, {3, 3}}, {false, {2, 2}, {}, {3.5f, 0}}, true},
    };
    for (const auto& test : cases) {
        CAPTURE(test.what);
        for (const bool swapped : {false, true}) {
            Field field;
            for (const Look* look : {&test.a, &test.b}) {
                Trigger& trigger = field.Add("x", look->place);
                look->circle ? trigger.SetCircle(look->size.x, look->offset) : trigger.SetBox(look->size, look->offset);
                trigger.GetNode().SetAngle(look->angle);
                trigger.GetNode().SetScale({look->scale.x, look->scale.y, 1});
                // One of the two listens, first a and then b, so the result can't depend on who
                // was added first.
                if ((look == &test.a) != swapped) field.Listen(trigger);
            }
            CHECK((field.Step() == "+x ") == test.touch);
        }
    }
}

TEST_CASE("a trigger hears who enters and leaves, once each, also when somebody is switched off or comes back") {
    Field field;
    Trigger& fire = field.Listen(field.Add("fire", {0, 0}));
    // The tower stands in the fire but has no such tag, so it is never reported.
    fire.SetSeeks("monster");
    field.Add("tower", {0, 0});
    Trigger& wolf = field.Add("wolf", {0.5f, 0}, "monster");
    Trigger& bat = field.Add("bat", {5, 0}, "monster");
    CHECK(field.Step() == "+wolf ");
    CHECK(field.Step() == "");
    bat.GetNode().SetPosition({0, 0.5f});
    CHECK(field.Step() == "+bat ");
    wolf.GetNode().SetActive(false);
    CHECK(field.Step() == "-wolf ");
    // Off and on between two steps isn't lost: the next step reports both, leaving first.
    bat.GetNode().SetActive(false);
    bat.GetNode().SetActive(true);
    CHECK(field.Step() == "-bat +bat ");
    field.log.clear();
    // Switching off the listener itself reports the leaving at once, without a step.
    fire.SetEnabled(false);
    CHECK(field.log == "-bat ");
    CHECK(field.Step() == "");
    fire.SetEnabled(true);
    CHECK(field.Step() == "+bat ");
    bat.GetNode().Destroy();
    CHECK(field.Step() == "-bat ");
    // Fire and tower are left, since the wolf is inactive and the bat destroyed.
    CHECK(Trigger::At({0.4f, 0.4f}).size() == 2);
    CHECK(Trigger::At({0.6f, 0.4f}).empty());
}

TEST_CASE("the fastest shot in the longest frame hits who stands first in its way, and may end there") {
    Field field;
    // The names are the x positions, added out of order, so the hits must be sorted along the way.
    for (const char* name : {"9", "3", "6"})
        field.Add(name, {static_cast<float>(name[0] - '0'), 0}, "monster").SetBox({0.4f, 0.4f});
    Trigger& shot = field.Listen(field.Add("shot", {0, 0.1f}));
    shot.SetCircle(0.05f);
    shot.SetVelocity({40, 0});
    // 40 * 0.25 = 10 units in one step, over boxes 0.4 wide: each is entered and left within it.
    CHECK(field.Step(0.25f) == "+3 -3 +6 -6 +9 -9 ");
    CHECK(shot.GetNode().Position().x == doctest::Approx(10));
    shot.GetNode().SetPosition({0, 0});
    // Replaces the handler from Listen. Once the shot is inactive, the boxes at 6 and 9 further on
    // must stay unreported.
    shot.OnEnter([&](Trigger& other) {
        field.log += other.GetNode().Name();
        shot.GetNode().SetActive(false);
    });
    shot.OnLeave({});
    CHECK(field.Step(0.25f) == "3");
}
