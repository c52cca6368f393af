/*
 * Fills the head that the forms about one piece of equipment share: ground, names, level,
 * attribute and icon. The texts come from the detail, while the icon data supplies the piece
 * itself, which must not be null, since its BackEquipId decides whether it counts as the player's
 * own.
 */
#include "heroes/equipment/EquipAbout.h"

#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

// Fantastic pieces have a ground of their own only while they are the player's.
void ShowGround(View& form, std::string_view quality, bool isOwn) {
    static constexpr std::pair<std::string_view, const char*> grounds[] = {
        {"COMMON", "TitleBgNormal"}, {"GOOD", "TitleBgGood"},   {"RARE", "TitleBgRare"},      {"EPIC", "TitleBgEpic"},
        {"LEGEND", "TitleBgLegend"}, {"MYTH", "TitleBgMythic"}, {"FANTASY", "TitleBgFantasy"}};
    // Replaced before the loop, so that the mythic ground is lit by the same comparison as the
    // others.
    if (!isOwn && quality.starts_with("FANTASY")) quality = "MYTH";
    // Compared by the start of the name, so a quality such as EPIC1 would light TitleBgEpic. The
    // other grounds are switched off in the same pass, which clears what an earlier piece left.
    for (const auto& [name, id] : grounds) form.Bind<Node>(id).SetActive(quality.starts_with(name));
}

}  // namespace

void ShowEquipOn(View& form, const EquipMentItemData& icon, const MemberEquipDetailDto& detail) {
    ShowGround(form, detail.EquipmentQualityName, !icon.Equip->BackEquipId.empty());
    form.Bind<Label>("EquipName").SetTerm("Equip/" + detail.EquipName);
    form.Bind<Label>("EquipDesr").SetTerm("Equip/" + detail.EquipDesr);
    form.Bind<Label>("QualityName").SetTerm("Common/" + detail.EquipmentQualityName);
    if (Label* level = form.Find<Label>("EquipLevel"))  // not for those that aren't worn
        level->SetText(fmt::format("{}:{}/{}", Texts::Get("Home/Level"), detail.EquipLv, detail.MaxEquipLevel));
    form.Bind<Label>("AttributeNum").SetText("+" + NumberUtil::Short(detail.EquipAttribute));
    form.Bind<Node>("AttributeIcon").SetActive(detail.IsAttack);
    form.Bind<Node>("AttributeIcon1").SetActive(!detail.IsAttack);
    auto& place = form.Bind<List<EquipMentItemData>>("EquipIcon");
    place.Show(std::vector{icon});
    // Has to follow Show, which makes the item whose lock is hidden.
    Markup::Find(place.Views().front()->GetNode(), "suo")->SetActive(false);  // its lock has a button of its own
}

}  // namespace kelvrax
