#include "ui/MergeMaterialItem.h"

namespace kelvrax {

REGISTER_ITEM(MergeMaterialItem);

}  // namespace kelvrax
