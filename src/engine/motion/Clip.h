// How a figure moves for a second or so: curves for each of its parts, and moments at which something happens.
// The head of content/clips.txt explains them. Measures are those of its drawing: y counts downwards, degrees
// clockwise.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

namespace kelvrax::engine {

struct Clip {
    enum Part { All, Body, Eyes, Held, PartCount };  // All carries the others
    enum Channel { X, Y, Turn, Size, SizeX, SizeY, Alpha, White, ChannelCount };
    using Pose = std::array<float, ChannelCount>;
    using Poses = std::array<Pose, PartCount>;
    static const Poses Rest;

    struct Key {
        float time, value;
        bool hard = false;      // the curve has a corner here
        float in = 0, out = 0;  // slopes before and after
    };
    using Curve = std::vector<Key>;
    struct Event {
        std::string name;
        float time;
    };

    std::string name;
    float seconds = 1;
    bool loop = false;
    bool middle = false;  // moves around the frame's middle, not the feet, and throws no shadow
    bool stays = false;   // keeps its last pose
    Color flash;
    std::array<std::array<Curve, ChannelCount>, PartCount> curves;
    std::vector<Event> events;  // by time

    Poses At(float time) const;

    // Lines of the file that follow "clip NAME SECONDS …". They throw std::invalid_argument with what is wrong.
    static Clip ReadHead(std::string_view line);
    void ReadLine(std::string_view line);

private:
    void FindSlopes(Curve& curve) const;
};

}  // namespace kelvrax::engine
