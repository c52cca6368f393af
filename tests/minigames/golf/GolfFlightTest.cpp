/*
 * Flies golf balls over the game's course without a screen, and checks what they bring, how long
 * they fly and how an angle is graded. Driving holds the course and turns a flight into points;
 * averages over many random swings are repeatable because the random numbers are seeded first.
 * GolfTuning is shared state, so the test that changes it puts it back.
 */
#include "minigames/golf/GolfFlight.h"

#include <doctest/doctest.h>

#include "data/tables/GameTables.h"
#include "engine/base/Random.h"
#include "engine/ui/Markup.h"
#include "minigames/golf/GolfTuning.h"

using namespace kelvrax;

namespace {

class Driving {
public:
    Driving() { LoadGameTables(); }

    int PointsOf(const GolfSwing& swing) {
        // The place in the array is the hole, with 0 for none: 400 yards into hole 3 make 400 +
        // 600 = 1000.
        constexpr int HoleScores[] = {0, 100, 300, 600, 1200, 2000};
        last = Fly(course_, swing);
        return last.distance + HoleScores[last.holeId];
    }
    // On average, of swings between two angles.
    template <class F>
    double Average(int swings, float from, float to, F drink) {
        double points = 0;
        for (int i = 0; i < swings; ++i) {
            GolfSwing swing = GolfSwing::At(engine::Random::Range(from, to));
            // The swing is passed by reference, so drink can switch on a potion before the ball
            // flies.
            drink(swing);
            points += PointsOf(swing);
            longest = std::max(longest, last.Seconds());
        }
        return points / swings;
    }

    GolfFlight last;
    // Grows over all calls of Average and is not set back in between.
    float longest = 0;

private:
    // course_ is built from this layout, so the layout must stay declared first.
    const std::unique_ptr<engine::Node> layout_ = engine::Markup::Game().Make("golf.course");
    const GolfCourse course_{*layout_};
};

}  // namespace

TEST_CASE("Swings at golf all end, bring what they are meant to, and fly the same again") {
    engine::Random::Seed(48);
    Driving golf;
    const auto nothing = [](GolfSwing&) {};
    const double any = golf.Average(2000, GolfSwing::MinAngle, GolfSwing::MaxAngle, nothing);
    CHECK(any > 300);
    CHECK(any < 500);
    const double perfect = golf.Average(300, 26, 32.3f, nothing);
    CHECK(perfect > any * 1.3);
    CHECK(golf.Average(300, 26, 32.3f, [](GolfSwing& swing) { swing.strength = true; }) > perfect * 1.5);
    golf.Average(300, GolfSwing::MinAngle, GolfSwing::MaxAngle, [](GolfSwing& swing) { swing.bounce = true; });
    // Covers all 2000 + 3 * 300 = 2900 swings so far.
    CHECK(golf.longest < 21);

    const GolfSwing swing = GolfSwing::At(29);
    golf.PointsOf(swing);
    // A copy, as the next flight overwrites last.
    const GolfFlight first = golf.last;
    golf.PointsOf(swing);
    CHECK(first.places == golf.last.places);
}

TEST_CASE("The better the angle, the harder the ball is hit") {
    const struct {
        float angle;
        std::string_view text;
        bool isCheered;
    } grades[] = {{9, "cool", false},       {15, "cool", true},  {16, "great", true},   {29, "perfect", true},
                  {32.3f, "perfect", true}, {33, "great", true}, {42.1f, "cool", true}, {50, "cool", false}};
    for (const auto& [angle, text, isCheered] : grades) {
        CAPTURE(angle);
        CHECK(GolfGrade::Of(angle).text == text);
        CHECK(GolfGrade::Of(angle).isCheered == isCheered);
    }
    // A set force takes the place of the power that the angle would give.
    GolfTuning::Now().force = 30;
    CHECK(GolfSwing::At(29).power == 30);
    GolfTuning::Now() = {};
}
