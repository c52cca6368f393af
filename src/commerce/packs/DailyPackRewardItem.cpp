/*
 * Registers the item from its header, in one source file only.
 */
#include "commerce/packs/DailyPackRewardItem.h"

namespace kelvrax {

REGISTER_ITEM(DailyPackRewardItem);

}  // namespace kelvrax
