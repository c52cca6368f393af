// How a movement spreads over its time: In starts slowly, Out ends slowly, Back swings a little too far.
#pragma once

namespace kelvrax::engine {

// clang-format off
enum class Ease {
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InBack, OutBack, InOutBack,
    Default = OutQuad,
};
// clang-format on

float Eased(Ease ease, float time);  // from 0 to 1; exact at both ends

}  // namespace kelvrax::engine
