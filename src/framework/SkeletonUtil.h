// Plays animations on the figures of screens. A figure that isn't there is an error in the log, nothing more.
#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/motion/Puppet.h"

namespace kelvrax {

class SkeletonUtil {
public:
    // Shows the figure and plays from the pose in which it was drawn. Without a name it does what its layout says, and
    // so it repeats as that does where nothing else is said. With onCompleted it plays once.
    static void Play(engine::Puppet* graphic, std::string_view animation = {}, std::optional<bool> loop = {},
                     std::function<void()> onCompleted = {});
    static void Reset(engine::Puppet* graphic);  // and hides it

    static void PlayAnimation(engine::Puppet* graphic, std::string_view animation, bool loop,
                              std::function<void()> onComplete = {});
};

}  // namespace kelvrax
