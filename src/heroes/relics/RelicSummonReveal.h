// Shows what was drawn from relic chests, which the player already has: one after the other, and at the end, or when
// the player skips that, all of them together.
//   OpenUIForm(EnumUIForm::RelicSummonUIOne, RelicSummonUIOneOpenParam{.RewardsDtos = drawn});
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "engine/base/Geometry.h"

namespace kelvrax {

struct RelicSummonUIOneOpenParam {
    std::vector<RewardsDto> RewardsDtos;
    std::function<void()> OnClosed = {};
    std::optional<engine::Vec3> SummonAnviraWorldPosition = {};  // where the chest already stands
};

}  // namespace kelvrax
