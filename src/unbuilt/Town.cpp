/*
 * Returns an empty list, so no permanent town buffs apply.
 */
#include "data/player/town/SlimeTownBuffDetail.h"

namespace kelvrax {

std::vector<SlimeTownBuffDetail> MemberDataManager::GetSlimeTownPermanentBuffsByMergeAndLimit() {
    return {};
}

}  // namespace kelvrax
