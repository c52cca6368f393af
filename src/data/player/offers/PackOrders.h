// Delivers the packs that bring a slime, and those for the slime town. What comes back is what to congratulate with.
// The key belongs to the purchase, or to the mail that brings the pack: who repeats a delivery repeats its key.
#pragma once

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax::MemberDataManager {

// By the type that the store sells it as: "IceSlimeSpecialPackage". Chosen: see SlimePacks::FilterSlimeReward.
std::vector<RewardsDto> SetSlimeSpecialPackageOrder(const std::string& package, const std::string& key,
                                                    std::string_view chosen = {});

std::vector<RewardsDto> SetHomelandRevivalPackageOrder(const std::string& key);
std::vector<RewardsDto> SetEvolutionAndBlessingPackageOrder(const std::string& key);

}  // namespace kelvrax::MemberDataManager
