#include "heroes/equipment/HomeBackEquipDetail.h"

#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/equipment/DataSettingEquipLv.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

REGISTER_FORM(HomeBackEquipDetail, "BackGameEquipDetail");

void HomeBackEquipDetail::OnOpen() {
    const auto& pieces = Param().MemberEquips;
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
        tabs.push_back({quality ? quality->EquipmentIconItem : 0, piece == toSelect});
    }
    tabCheckBar.SetData(std::move(tabs), [this](const CommonIconItemData&) {
        ShowEquip(Param().MemberEquips[static_cast<std::size_t>(tabCheckBar.Selection())]);
    });
}

void HomeBackEquipDetail::ShowEquip(const std::shared_ptr<MemberEquipDto>& piece) {
    const DRSettingEquip* equip = GetData<DataSettingEquip>().FindEquipById(piece->EquipId);
    EquipName.SetTerm(equip ? "Equip/" + equip->EquipName : "");
    EquipDesr.SetTerm(equip ? "Equip/" + equip->EquipDesr : "");
    QualityName.SetTerm("Common/" + piece->EquipmentQuality);
    OnInitTopBg(piece->EquipmentQuality);
    ShowLevel(*piece);
    EquipIcon.Show(std::vector{EquipMentItemData{.Equip = piece, .Level = true, .FixedLevel = 1, .CanClick = false}});
    scrollContent.Show(*piece);
}

void HomeBackEquipDetail::OnInitTopBg(const std::string& quality) {
    static constexpr std::pair<std::string_view, const char*> grounds[] = {
        {"COMMON", "TitleBgNormal"}, {"GOOD", "TitleBgGood"},   {"RARE", "TitleBgRare"},      {"EPIC", "TitleBgEpic"},
        {"LEGEND", "TitleBgLegend"}, {"MYTH", "TitleBgMythic"}, {"FANTASY", "TitleBgFantasy"}};
    for (const auto& [name, id] : grounds) Bind<Node>(id).SetActive(quality.starts_with(name));
}

void HomeBackEquipDetail::ShowLevel(const MemberEquipDto& piece) {
    EquipLevel.SetText(fmt::format("{}:{}/{}", Texts::Get("Home/Level"), piece.EquipLv,
                                   DataSettingEquipLv::FindMaxLevel(piece.EquipmentQualityId)));
    const auto* level =
        GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(piece.EquipLv, piece.EquipmentQualityId);
    const double attack = level ? level->Attack : 0, health = level ? level->Health : 0;
    AttributeNum.SetText("+" + NumberUtil::format(attack > 0 ? attack : health, 2));
    AttributeIcon.SetActive(attack > 0);
    AttributeIcon1.SetActive(attack <= 0);
}

}  // namespace kelvrax
