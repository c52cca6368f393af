#include "ui/items/MaterialDetail.h"

#include "data/player/materials/MaterialsController.h"
#include "data/tables/assets/DataItem.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/app/Layouts.h"
#include "engine/base/Log.h"

namespace kelvrax {

REGISTER_FORM(MaterialDetail, "MaterialsDetail");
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
    if (const ItemData* icon = GetData<DataItem>().GetItemData(material->IconAssetId))
        engine::Layouts::Dress(materialItem, icon->AssetPath);
    sourceContent.Show(material->Sources().value_or(std::vector<std::string>{}));
    sourceTitle.SetActive(sourceContent.Count() > 0);
    useBtn.GetNode().SetActive(goods.CanUse);
    constexpr int About = 700, Sources = 360, Use = 170;  // the heights of its parts
    const int height = About + (sourceContent.Count() > 0 ? Sources : 0) + (goods.CanUse ? Use : 0);
    Markup::Set(bg, "wh", "860 " + std::to_string(height));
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
