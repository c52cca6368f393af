// Tells what a material is good for and where to get it. Where its owner allows it, it is used from here.
#pragma once

#include "data/tables/catalogue/DataMaterials.h"
#include "engine/ui/ScrollView.h"
#include "ui/Form.h"
#include "ui/items/CommonItem.h"

namespace kelvrax {

class MaterialDetail final : public Form<CommonItemData> {
    UI_NODE(Node, bg);
    UI_NODE(Label, materialName);
    UI_NODE(Label, materialDesc);
    UI_NODE(Node, materialItem);
    UI_NODE(Node, sourceTitle);
    UI_NODE(engine::ScrollView, sourceScroll);
    UI_NODE(List<std::string>, sourceContent);
    UI_NODE(Button, useBtn);

    void OnInit() override {
        Click(useBtn, [this] { Use(); });
    }
    void OnOpen() override;
    void ShowIcon(const MaterialsData& material);
    void Use();
};

class MaterialSourceItem final : public ItemView<std::string> {  // a place where a material comes from
    UI_NODE(Label, resourceName);
    void OnShow() override { resourceName.SetTerm("Common/" + Data()); }
};

}  // namespace kelvrax
