// A piece of equipment or a rune below the name of its quality. It only shows; taps go to what it lies in.
#pragma once

#include "ui/items/EquipMentItem.h"
#include "ui/items/RuneItem.h"

namespace kelvrax {

struct ItemWithTitleData {  // one of them
    std::shared_ptr<MemberEquipDto> Equip;
    std::shared_ptr<const MemberInscriptionDto> Rune;
};

class ItemWithTitle final : public ItemView<ItemWithTitleData> {
    UI_NODE(Label, title);
    UI_NODE(Node, itemPosition);

    void OnShow() override;
    void SetQualityTitle(const std::string& quality);
};

}  // namespace kelvrax
