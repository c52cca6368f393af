// Where the player picks two rewards out of one list: for a customised pack, or a celebration.
//   OpenUIForm(EnumUIForm::ChooseRewards, ChoiceRewardsUserData{.ForSelect = options, .OnConfirmed = …});
#pragma once

#include <array>
#include <functional>
#include <optional>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct ChoiceRewardsUserData {
    using Picked = std::array<std::optional<RewardsDto>, 2>;

    std::size_t SelectIndex = 0;  // the place that is filled first
    Picked Selected;
    std::vector<RewardsDto> ForSelect;
    std::function<void(const Picked&)> OnConfirmed;  // with both of them
};

// One of the places: empty, or with what was picked. A tap on it tells whoever shows it.
struct ChoicePlace {
    std::optional<RewardsDto> Reward;
    bool IsSelected = false;
    bool CanReset = false;  // with the mark for another choice
    std::function<void()> OnTap;
};

}  // namespace kelvrax
