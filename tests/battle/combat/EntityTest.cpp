/*
 * Runs a small tree of entities through MasterEntity::Update and reads from one shared log who had
 * a turn and who ended, in order. A worker writes its name when updated and a minus with its name
 * when destroyed; the log is emptied before each frame.
 */
#include <doctest/doctest.h>

#include "battle/combat/Entity.h"
#include "battle/combat/MasterEntity.h"

using namespace kelvrax;

namespace {

struct Worker final : Entity {
    Worker(Entity* parent, std::string& log, std::string name) : Entity(parent), log(log) {
        Name = std::move(name);
        SetUpdating(true);
    }
    void Update(float) override {
        log += Name;
        if (onUpdate) onUpdate();
    }
    void OnDestroy() override { log += "-" + Name; }
    std::string& log;
    std::function<void()> onUpdate;
};

}  // namespace

TEST_CASE("entities get their frames, newest first, until they or their parents end") {
    std::string log;
    const auto frame = [&] {
        log.clear();
        MasterEntity::Update(0.1f);
        return log;
    };
    Entity area("left");
    Worker& a = area.AddChild<Worker>(log, "a");
    Worker& b = a.AddChild<Worker>(log, "b");
    CHECK(frame() == "ba");
    // A child added during a frame gets its first turn in the next one: "ba" now, "cba" then. The
    // hook empties itself, so only one c is added.
    a.onUpdate = [&] {
        area.AddChild<Worker>(log, "c");
        a.onUpdate = {};
    };
    CHECK(frame() == "ba");
    CHECK(frame() == "cba");

    MasterEntity::TimeSpacePause("left");
    CHECK(frame() == "");
    MasterEntity::TimeSpacePause("right");
    MasterEntity::ResumeTimeSpacePause("left");
    CHECK(frame() == "cba");
    MasterEntity::ResumeTimeSpacePause("right");

    // b has written its name before it throws, and a still gets its turn afterwards.
    b.onUpdate = [] { throw std::runtime_error("tired"); };
    CHECK(frame() == "cba");  // nobody else stands still for it

    const engine::Ref<Worker> child = b;
    // b ends its own parent during its turn: a is destroyed before being updated, then b with it,
    // and the Ref to b turns empty.
    b.onUpdate = [&] { a.Destroy(); };
    CHECK(frame() == "cb-a-b");
    CHECK(!child);
    CHECK(frame() == "c");
    area.Destroy();
    MasterEntity::Update(0);
}
