// The icon of something that can be owned or given: a material, money, a piece of equipment, a hero. It shows how many
// there are, and a tap tells what it is.
#pragma once

#include <cstdint>

#include "data/EnumMaterial.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct CommonItemData {
    int MaterialId = 0;  // or the id of an artifact, a relic or a slime, see below
    bool RewardNumShow = false;
    std::int64_t RewardNum = 0;
    bool CanClick = false;
    float Scale = 1;
    bool IsBossDrop = false;  // neither a count nor a picture
    bool ExtraReward = false;
    bool CanUse = false;  // the detail offers to use it
    bool IsArtifact = false;
    bool IsSlime = false;
    bool IsRelic = false;
};

// Boosts last for a time: there is no number of them.
constexpr bool IsCounted(int material) {
    return material < EnumMaterial::AdAvatar || material > EnumMaterial::X5SpeedOneDay;
}

void ShowGoodsDetail(const CommonItemData& goods);  // tells the player what it is

class CommonItem final : public ItemView<CommonItemData> {
public:
    void ResetRewardNum(std::int64_t rewardNum);  // another count from now on
    void RefreshRewardNum(float factor);          // shows so many times the count
    void SetStrReardNum(std::string text) { txtNum.SetText(std::move(text)); }
    void ShowDetail() { ShowGoodsDetail(Data()); }

private:
    UI_NODE(Button, btnGoods);
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtNum);

    void OnInit() override { Click(btnGoods, &CommonItem::ShowDetail); }
    void OnShow() override;

    std::int64_t count_ = 0;
};

// What opens when a player asks what something is. A feature registers how it tells about goods of its kind:
//   const bool known = DetailOpeners::Add("relic", [](const CommonItemData& goods) { … return true; });
// What no feature claims is a material, with its description.
using DetailOpener = bool (*)(const CommonItemData& goods);
using DetailOpeners = engine::Registry<DetailOpener>;

}  // namespace kelvrax
