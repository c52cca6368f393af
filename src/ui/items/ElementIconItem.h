// The stone of an element, grey where it doesn't work yet:
//   ShowItem<ElementIconItem>(EnumItem::IconStoneFire, bindStone, ElementIcon{.IsGrey = !owned});
#pragma once

#include "ui/ItemView.h"

namespace kelvrax {

struct ElementIcon {
    bool IsGrey = false;
};

class ElementIconItem final : public ItemView<ElementIcon> {
    void OnShow() override { GetNode().SetGrey(Data().IsGrey ? 1.0f : 0.0f); }
};

}  // namespace kelvrax
