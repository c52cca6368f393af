// The delays and tweens of one owner, under the game's name for them. Forms, items and entities have theirs in their
// Scope.
#pragma once

#include "engine/motion/TweenGroup.h"

namespace kelvrax {

using GlissaProvider = engine::TweenGroup;

}  // namespace kelvrax
