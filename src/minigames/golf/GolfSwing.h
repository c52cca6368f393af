// How a swing turns out: the angle at which the arrow was stopped decides how hard the ball is hit.
#pragma once

#include <string_view>

namespace kelvrax {

struct GolfGrade {
    std::string_view text;        // "perfect", on the tee's layout
    float leastPower, mostPower;  // any in between
    bool isCheered = true;        // with sparks
    std::string_view animation = "ji_great";
    float fireDelay = 0.85f;  // until the club hits the ball
    float soundAhead = 0.3f;  // its sound begins with the way down
    int effectFrames = 1;     // thirtieths of a second until the word is seen

    bool IsPerfect() const { return text == "perfect"; }
    static const GolfGrade& Of(float angle);
};

struct GolfSwing {
    static constexpr float MinAngle = 4, MaxAngle = 55;

    float angle = 0, power = 0;
    bool strength = false, speed = false, bounce = false;  // potions

    static GolfSwing At(float angle);  // with a power of its grade
};

}  // namespace kelvrax
