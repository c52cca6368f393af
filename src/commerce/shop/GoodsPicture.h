// A row of the shop gets the picture that the store names for its goods.
#pragma once

#include "data/tables/store/DataStore.h"
#include "ui/Widgets.h"

namespace kelvrax {

void ShowGoodsPicture(Node& view, const StoreData& row);

}  // namespace kelvrax
