// Tells what a material is good for and where to get it. From the bag, it can be used here.
#pragma once

#include "engine/ui/ScrollView.h"
#include "ui/Form.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {

class MaterialDetail final : public Form<RewardsDto> {
    UI_NODE(Node, bg);
    UI_NODE(Label, materialName);
    UI_NODE(Label, materialDesc);
    UI_NODE(List<RewardsDto>, materialItem);
    UI_NODE(Node, sourceTitle);
    UI_NODE(engine::ScrollView, sourceScroll);
    UI_NODE(List<std::string>, sourceContent);
    UI_NODE(Button, useBtn);

    void OnInit() override {
        Click(useBtn, [this] { Use(); });
    }
    void OnOpen() override;
    void Use();
};

class MaterialSourceItem final : public ItemView<std::string> {  // a place where a material comes from
    UI_NODE(Label, resourceName);
    void OnShow() override { resourceName.SetTerm("Common/" + Data()); }
};

}  // namespace kelvrax
