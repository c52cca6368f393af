/*
 * Shows one piece, or several behind tabs, from the pieces in the form's parameter. A single piece
 * is drawn at once, whereas with several the drawing is left to the callback of the tab bar.
 */
#include "heroes/equipment/HomeBackEquipDetail.h"

#include "data/player/equipment/EquipController.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "heroes/equipment/EquipAbout.h"

namespace kelvrax {

REGISTER_FORM(HomeBackEquipDetail);

void HomeBackEquipDetail::OnOpen() {
    const auto& pieces = Param().MemberEquips;
    // With no piece there is nothing to draw, so the form closes before anything else is touched.
    if (pieces.empty() || !pieces.front()) return Close("");
    const bool several = pieces.size() > 1;
    tabCheckBar.GetNode().SetActive(several);
    tabCheckBarBg.SetActive(several);
    if (several)
        ShowTabs();
    else
        ShowEquip(pieces.front());
}

void HomeBackEquipDetail::ShowTabs() {
    std::vector<CommonIconItemData> tabs;
    const auto toSelect = Param().GetToSelect();
    for (const auto& piece : Param().MemberEquips) {
        const auto* quality = GetData<DataSettingEquipmentQuality>().FindDtoById(piece->EquipmentQualityId);
        // A piece whose quality is unknown still gets a tab, with icon 0. Skipping it would shift
        // the tabs against MemberEquips, which the callback reads by the selected index.
        tabs.push_back({quality ? quality->EquipmentIconItem : 0, piece == toSelect});
    }
    tabCheckBar.SetData(std::move(tabs), [this](const CommonIconItemData&) {
        ShowEquip(Param().MemberEquips[static_cast<std::size_t>(tabCheckBar.Selection())]);
    });
}

void HomeBackEquipDetail::ShowEquip(const std::shared_ptr<MemberEquipDto>& piece) {
    ShowEquipOn(*this, {.Equip = piece, .Level = true, .FixedLevel = 1, .CanClick = false},
                EquipController::FindOneEquip(*piece, piece->EquipLv));
    scrollContent.Show(*piece);
}

}  // namespace kelvrax
