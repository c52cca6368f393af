/*
 * Fills the icon of a reward and opens its details. OnShow takes the picture from the material
 * tables or, for goods that are no material, from a reward of their own kind, and then sets the
 * marks and the amount. count_ keeps the amount before any factor, and RefreshRewardNum works from
 * it. ShowGoodsDetail needs no view and makes the same distinction between materials and
 * equipment.
 */
#include "ui/items/CommonItem.h"

#include "data/player/rewards/RewardUtil.h"
#include "data/tables/assets/DataItem.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "engine/app/Layouts.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "framework/text/NumberUtil.h"
#include "ui/OpenUIForm.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {
namespace {

RewardsDto RewardOf(const CommonItemData& goods, const char* kind) {
    // Goods 7 of kind "Relic" are read from the text "7&1&Relic". at(0) throws if nothing comes of
    // it.
    return RewardUtil::Read(fmt::format("{}&1&{}", goods.MaterialId, kind)).at(0);
}
bool IsEquipment(const CommonItemData& goods) {
    return GetData<DataSettingEquipmentQuality>().FindDtoById(goods.MaterialId) != nullptr;
}

// In a list the layout comes without a picture; the tables know that of the material. What is none has its own.
void ShowPicture(Node& view, const CommonItemData& goods) {
    const MaterialsData* material = GetData<DataMaterials>().GetMaterial(goods.MaterialId);
    // The flags win over the equipment table, which is asked just for goods that are no material.
    // For a material the kind goes unused.
    const char* kind = goods.IsSlime                     ? "Slime"
                       : goods.IsArtifact                ? "Artifact"
                       : goods.IsRelic                   ? "Relic"
                       : !material && IsEquipment(goods) ? "Equip"
                                                         : nullptr;
    if (!material && kind) return ShowRewardIn(view, RewardOf(goods, kind));
    const ItemData* icon = material ? GetData<DataItem>().GetItemData(material->IconAssetId) : nullptr;
    if (icon) engine::Layouts::Dress(view, icon->AssetPath);
}

}  // namespace

REGISTER_ITEM(CommonItem);

void CommonItem::OnShow() {
    const CommonItemData& goods = Data();
    if (Asset().find(' ') == std::string::npos) ShowPicture(GetNode(), goods);
    btnGoods.SetInteractable(goods.CanClick);
    imgIcon.SetActive(!goods.IsBossDrop);
    txtNum.GetNode().SetActive(goods.RewardNumShow && !goods.IsBossDrop);
    GetNode().SetScale(goods.Scale);
    if (Node* extra = Find<Node>("extraImg")) extra->SetActive(goods.ExtraReward);
    ResetRewardNum(goods.RewardNum);
}

void CommonItem::ResetRewardNum(std::int64_t rewardNum) {
    count_ = rewardNum;
    txtNum.SetText("x" + NumberUtil::Short(static_cast<double>(count_)));
}

// In single precision, where 10 times 1.1 is 11 and not a little more.
void CommonItem::RefreshRewardNum(float factor) {
    // The factor applies to count_, which stays as it was: after 2, a factor of 3 shows three
    // times the amount, not six. In double precision the float 1.1 times 10 would be about
    // 11.0000002, and ceil would make it 12.
    txtNum.SetText("x" + NumberUtil::Short(std::ceil(static_cast<float>(count_) * factor)));
}

void ShowGoodsDetail(const CommonItemData& goods) {
    // The first opener that returns true ends the search, so special goods get their own page
    // before the general rules apply. A material with a blank description ends in the warning.
    for (const auto& [name, open] : DetailOpeners::All())
        if (open(goods)) return;
    const MaterialsData* material = GetData<DataMaterials>().GetMaterial(goods.MaterialId);
    if (material && !engine::Trimmed(material->Describe).empty())
        OpenUIForm(EnumUIForm::MaterialsDetail, goods);
    else if (!material && IsEquipment(goods))
        ShowRewardDetail(RewardOf(goods, "Equip"));
    else
        engine::Log::Warning("{}未配置描述文案，无法打开材料描述页", goods.MaterialId);
}

}  // namespace kelvrax
