// Plays the game like somebody who follows a list: taps, waits, pictures. Steps wait until they can be done, and close
// offers that open over what they touch, so a script depends neither on how long things take nor on the day.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/ui/Pointer.h"

namespace kelvrax {

class Script {
public:
    explicit Script(std::string_view steps);  // throws std::invalid_argument; the steps are those of ./play --help

    // Once a frame, before it. Throws std::runtime_error when a step can't be done for too long.
    void Advance(engine::SceneTree& tree, const engine::Pointer& pointer, float real);
    bool Over() const { return steps_.empty(); }

    std::function<void(const std::string& file)> takePicture;

private:
    struct Step {
        std::string action, text;
        engine::Vec2 pull;
        float amount = 0;
    };
    static Step Read(const std::string& line);
    bool Do(const Step& step, engine::SceneTree& tree, const engine::Pointer& pointer);
    void Hold(float seconds);
    std::optional<engine::Vec2> PlaceOf(std::string_view name, engine::SceneTree& tree,
                                        const engine::Pointer* pointer) const;

    std::deque<Step> steps_;
    float waited_ = 0;  // s since the step's turn came
    int frames_ = 0;
    std::vector<std::function<void()>> touch_;  // what the finger does in the next frames, the last one first
};

}  // namespace kelvrax
