/*
 * Looks up the material that the form was opened with, fills in its texts, its picture and its
 * sources, and then sizes the background to what is shown. The use button hands the material to
 * MaterialsController, and the form closes when that reports success.
 */
#include "ui/items/MaterialDetail.h"

#include "data/player/materials/MaterialsController.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/base/Log.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

REGISTER_FORM(MaterialDetail);
REGISTER_ITEM(MaterialSourceItem);

void MaterialDetail::OnOpen() {
    constexpr float Large = 1.65f;
    const int id = Param().Id();
    const MaterialsData* material = GetData<DataMaterials>().GetMaterial(id);
    // Without a row there is nothing to fill in, so the form closes before any of its parts is
    // touched.
    if (!material) {
        engine::Log::Error("There is no material {}", id);
        return Close();
    }
    materialName.SetTerm("Home/" + material->Name);
    materialDesc.SetTerm("Home/" + material->Describe);
    materialItem.GetNode().SetScale(Large);
    materialItem.Show(std::vector{RewardUtil::GetMaterialReward(id, Param().GetCount())});
    sourceContent.Show(material->Sources());
    sourceScroll.SetPosition({0, 1});
    sourceTitle.SetActive(sourceContent.Count() > 0);
    // It can be used only while the HomeProfile form is there, and only if the controller agrees.
    const bool canUse = HasUIForm(EnumUIForm::HomeProfile) && MaterialsController::CanUseMaterial(id);
    useBtn.GetNode().SetActive(canUse);
    // As high as its parts. Of more than three sources the rest scrolls in.
    constexpr int About = 700, Title = 135, Source = 75, Use = 170;
    const int sources = std::min(static_cast<int>(sourceContent.Count()), 3);
    // With two sources and the button it is 700 + 135 + 150 + 170 = 1155; with four sources and no
    // button, 700 + 135 + 225 = 1060; with neither, 700.
    const int height = About + (sources > 0 ? Title + Source * sources : 0) + (canUse ? Use : 0);
    Markup::Set(bg, "wh", "860 " + std::to_string(height));
}

void MaterialDetail::Use() {
    const int material = Param().Id();
    const AppMetricaDataDto metrica{.Action = "use",
                                    .Screen = "home_window",
                                    .Source = "pack",
                                    .ItemId = std::to_string(material),
                                    .Type = "material"};
    // If the use fails, the form stays open.
    if (MaterialsController::UseMaterial(material, metrica)) Close();
}

}  // namespace kelvrax
