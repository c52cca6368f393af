/*
 * Registers the item; what it draws is decided in its header.
 */
#include "ui/items/MergeMaterialItem.h"

namespace kelvrax {

REGISTER_ITEM(MergeMaterialItem);

}  // namespace kelvrax
