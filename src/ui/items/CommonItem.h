// Another name of the rewards' icon, for lists that still call it so.
#pragma once

#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {

using CommonItemData = RewardsDto;

}  // namespace kelvrax
