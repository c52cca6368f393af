// The stars of a slime in a row: one to five yellow ones, after them one to five red ones.
//   UI_NODE(SlimeHomeStarItem, starItem);   starItem.InitUI(slime.Stars());
#pragma once

#include "ui/ItemView.h"

namespace kelvrax {

class SlimeHomeStarItem final : public List<int> {
public:
    void InitUI(int starLevel);
};

}  // namespace kelvrax
