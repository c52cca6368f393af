// What is in the pack of a slime: the slime in the frame of its rarity, and the gifts beside it. A tap tells more.
#include "data/tables/heroes/DataTower.h"
#include "ui/ItemView.h"
#include "ui/items/SlimePicture.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {
namespace {

class SpecialPackageRewardItem final : public ItemView<RewardsDto> {
    UI_NODE(Button, onClickItem);
    UI_NODE(Node, slmbObj);
    UI_NODE(Node, slmsObj);
    UI_NODE(Node, slmssObj);
    UI_NODE(Node, rewardSlmsItem);
    UI_NODE(Node, materialObj);
    UI_NODE(Button, rewardMaterialItem);

    void OnInit() override {
        for (Button* button : {&onClickItem, &rewardMaterialItem}) Click(*button, [this] { ShowRewardDetail(Data()); });
    }
    void OnShow() override {
        const bool isSlime = Data().PropCategory == "Slime";
        onClickItem.GetNode().SetActive(isSlime);
        materialObj.SetActive(!isSlime);
        if (!isSlime) return ShowRewardIn(rewardMaterialItem.GetNode(), Data());
        const std::string& rarity = GetData<DataTower>().GetTowerData(Data().Id())->RarityLevel;
        slmbObj.SetActive(rarity == "B");
        slmssObj.SetActive(rarity == "SS");
        slmsObj.SetActive(rarity != "B" && rarity != "SS");
        Markup::Set(rewardSlmsItem, "src", PictureOfSlime(Data().Id()));
    }
};
REGISTER_ITEM(SpecialPackageRewardItem);

}  // namespace
}  // namespace kelvrax
