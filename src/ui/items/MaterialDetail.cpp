#include "ui/items/MaterialDetail.h"

#include "data/player/materials/MaterialsController.h"
#include "engine/base/Log.h"

namespace kelvrax {

REGISTER_FORM(MaterialDetail);
REGISTER_ITEM(MaterialSourceItem);

void MaterialDetail::OnOpen() {
    const CommonItemData& goods = Param();
    const MaterialsData* material = GetData<DataMaterials>().GetMaterial(goods.MaterialId);
    if (!material) {
        engine::Log::Error("There is no material {}", goods.MaterialId);
        return Close();
    }
    materialName.SetTerm("Home/" + material->Name);
    materialDesc.SetTerm("Home/" + material->Describe);
    ShowIcon(*material);
    sourceContent.Show(material->Sources().value_or(std::vector<std::string>{}));
    sourceScroll.SetPosition({0, 1});
    sourceTitle.SetActive(sourceContent.Count() > 0);
    useBtn.GetNode().SetActive(goods.CanUse);
    // As high as its parts. Of more than three sources the rest scrolls in.
    constexpr int About = 700, Title = 135, Source = 75, Use = 170;
    const int sources = std::min(static_cast<int>(sourceContent.Count()), 3);
    const int height = About + (sources > 0 ? Title + Source * sources : 0) + (goods.CanUse ? Use : 0);
    Markup::Set(bg, "wh", "860 " + std::to_string(height));
}

void MaterialDetail::ShowIcon(const MaterialsData& material) {
    constexpr float large = 1.65f;
    int icon = std::atoi(material.PackAssetId.c_str());
    if (icon <= 1) {
        engine::Log::Error("MaterialDetail OnOpen itemId is 0 or 1");
        icon = material.IconAssetId;
    }
    const int id = Param().MaterialId;
    ShowItem<CommonItem>(
        icon, materialItem,
        CommonItemData{.MaterialId = id, .RewardNumShow = IsCounted(id), .RewardNum = 1, .Scale = large});
}

void MaterialDetail::Use() {
    const int material = Param().MaterialId;
    const AppMetricaDataDto metrica{.Action = "use",
                                    .Screen = "home_window",
                                    .Source = "pack",
                                    .ItemId = std::to_string(material),
                                    .Type = "material"};
    if (MaterialsController::UseMaterial(material, metrica)) Close();
}

}  // namespace kelvrax
