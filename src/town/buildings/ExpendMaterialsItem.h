// A line of the building forms: what a level gives, and what the next one gives.
#pragma once

#include "data/EnumItem.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct ExpendMaterialsItemData {
    engine::RowId parentItemId;    // the line: with one value, with two, or with a text
    engine::RowId materialItemId;  // its picture
    std::string name;              // a term under "SlimeTown/"
    std::string info, info2 = {};
    bool isTerm = false;  // info lies under "SlimeTown/", too
};

class ExpendMaterialsItem final : public ItemView<ExpendMaterialsItemData> {
    UI_NODE(Node, materialParent);
    UI_NODE(Label, tmp_name);
    UI_NODE(Label, tmp_info);

    void OnShow() override;
};

}  // namespace kelvrax
