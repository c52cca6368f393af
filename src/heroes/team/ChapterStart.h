// Whether the player may set out into a chapter. A feature that keeps its slimes from it, like the travel, says so
// once:
//   const bool asked = ChapterStart::Add("travel", [] { return …; });  // false: no, and the player knows why
#pragma once

#include <algorithm>

#include "engine/app/Registry.h"

namespace kelvrax {

using ChapterStart = engine::Registry<bool (*)()>;

inline bool MayStartChapter() {
    return std::ranges::all_of(ChapterStart::All(), [](const auto& keeper) { return keeper.second(); });
}

}  // namespace kelvrax
