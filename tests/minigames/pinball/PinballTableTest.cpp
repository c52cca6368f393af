/*
 * Lets balls run over the pinball table in bare physics, with no form controller and no shots by a
 * player. TableTrial takes the board from the game's own markup, launches balls with random
 * impulses and counts them by the name of the place where they end. The first case judges the
 * spread and worth of a thousand balls; the second uses a single floor to follow one ball's nudges
 * and its time limit.
 */
#include "minigames/pinball/PinballTable.h"

#include <map>

#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Markup.h"
#include "framework/RandomUtils.h"
#include "minigames/hall/GamePlayer.h"
#include "minigames/pinball/PinballPockets.h"
#include "minigames/pinball/SlotMachineRewardUtility.h"

using namespace kelvrax;

namespace {

// The table of the game, without anybody who plays.
class TableTrial {
public:
    TableTrial() {
        // The layout has to be built before the matrices are read. The anchor's middle then goes
        // from its own space to the world, from there into the board's, and at last into the units
        // of the physics.
        engine::Layout::RebuildNow(form_);
        const engine::Node& anchor = *engine::Markup::Find(form_, "launchAnchor");
        const engine::Vec2 middle = anchor.WorldMatrix() * anchor.LocalRect().Center();
        seat_ = (board_.WorldMatrix().Inverse() * middle) * engine::WorldUnit(board_);
    }

    void Round(int balls) {
        // Space and table are new for each round, so only the counts in ends carry over. The balls
        // are all launched before the first step and fly together.
        engine::Space space(engine::Pieces(board_), PinballTable::Rules);
        PinballTable table(space, config_);
        table.onEnd = [this](const PinballBall&, std::string_view where) { ++ends[std::string(where)]; };
        for (int i = 0; i < balls; ++i) table.Launch(table.Put(seat_), config_.GetRandomLaunchImpulse());
        while (table.Flying() > 0) space.Step(0.02f);
    }

    std::map<std::string, int, std::less<>> ends;

private:
    // The order of these members matters: form_ is added to tree_, and board_ is found in form_.
    engine::SceneTree tree_;
    engine::Node& form_ = engine::Canvas::Of(tree_).Add(engine::Markup::Game().Make("DragonNestPinballUi"));
    engine::Node& board_ = *engine::Markup::Find(form_, "boardRoot");
    engine::Vec2 seat_;
    const PinballLaunchConfig config_;
};

// The mean by weight: values 2 and 10 with weights 1 and 3 give 32 / 4 = 8. Cells without any
// weight would divide zero by zero.
double Mean(const std::vector<SlotMachineRewardUtility::Cell>& cells) {
    double sum = 0, weights = 0;
    for (const auto& [value, weight] : cells) sum += 1.0 * value * weight, weights += weight;
    return sum / weights;
}

}  // namespace

TEST_CASE("of a thousand balls none is missed, each hole gets its share, and an orb is worth some 250 points") {
    GamePlayer player("2026-05-12 12:00:00");
    const auto tiger = SlotMachineRewardUtility::GetRemote();
    REQUIRE(tiger);
    // The fixed seed makes the impulses repeat, so the limits below judge the same thousand balls
    // in each run.
    RandomUtils::Seed(7);
    TableTrial trial;
    for (int round = 0; round < 50; ++round) trial.Round(20);
    CHECK(trial.ends["OutOfBounds"] == 0);
    CHECK(trial.ends["MaxRoundSeconds"] == 0);
    CHECK(trial.ends["tigerZone"] >= 80);
    double points = trial.ends["tigerZone"] * Mean(tiger->scales) * Mean(tiger->multipliers);
    for (const PinballPocket& pocket : PinballPockets) {
        CAPTURE(pocket.zone);
        const int balls = trial.ends[std::string(pocket.zone)];
        CHECK(balls >= 80);
        // Holes with a dragon ball must catch their share too, but add no points.
        if (!pocket.isDragonBall) points += balls * pocket.materialCount;
    }
    CHECK(points / 1000 >= 200);
    CHECK(points / 1000 <= 300);
}

TEST_CASE("a ball that lies still is pushed on, and one that never ends is missed") {
    PinballLaunchConfig config;
    config.boardBounds = {-5, -5, 10, 10};
    config.maxRoundSeconds = 9;
    // The floor's top lies at -1 + 0.1 = -0.9, so the ball starts 0.3 above it, and a push has to
    // carry it past an end at x = 4 or -4 before it can fall.
    engine::Piece floor{.kind = "wall", .outline = {.middle = {0, -1}, .half = {4, 0.1f}}};
    engine::Space space({floor}, PinballTable::Rules);
    PinballTable table(space, config);
    std::string end;
    table.onEnd = [&end](const PinballBall&, std::string_view where) { end = where; };

    const engine::Ref<PinballBall> ball = table.Put({0, -0.6f});
    table.Launch(*ball, 0);
    // 110 steps are 2.2 seconds, enough for the first nudge but not for a second.
    for (int i = 0; i < 110; ++i) space.Step(0.02f);
    CHECK(ball->nudgeAttempts == 1);
    CHECK(ball->body->Position().x > 0.1f);
    while (ball) space.Step(0.02f);
    CHECK(end == "OutOfBounds");

    table.Launch(table.Put({0, 0}), 0);
    // Without a push this ball stays on the floor, and only the limit of nine seconds, or 450
    // steps, can end its flight.
    config.nudgeImpulse = 0;
    while (table.Flying() > 0) space.Step(0.02f);
    CHECK(end == "MaxRoundSeconds");
}
