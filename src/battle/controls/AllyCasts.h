// Whom talents let the player call: a dryad, and the dragon that he has chosen. They come as long as any hero stands.
#pragma once

#include <memory>
#include <vector>

namespace kelvrax {

class LevelControl;
class SkillCast;

void AddAllyCasts(LevelControl& level, std::vector<std::unique_ptr<SkillCast>>& casts);

}  // namespace kelvrax
