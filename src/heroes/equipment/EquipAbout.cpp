#include "heroes/equipment/EquipAbout.h"

#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

// Some layouts begin the same names with small letters.
template <class T>
T* PartOf(const View& form, std::string id) {
    if (T* part = form.Find<T>(id)) return part;
    id[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(id[0])));
    return form.Find<T>(id);
}

void ShowGround(const View& form, const std::string& quality) {
    static constexpr std::pair<std::string_view, const char*> grounds[] = {
        {"COMMON", "TitleBgNormal"}, {"GOOD", "TitleBgGood"},   {"RARE", "TitleBgRare"},      {"EPIC", "TitleBgEpic"},
        {"LEGEND", "TitleBgLegend"}, {"MYTH", "TitleBgMythic"}, {"FANTASY", "TitleBgFantasy"}};
    for (const auto& [name, id] : grounds)
        if (Node* ground = PartOf<Node>(form, id)) ground->SetActive(quality.starts_with(name));
}

}  // namespace

void ShowEquipOn(const View& form, const EquipMentItemData& icon, const MemberEquipDetailDto& detail) {
    ShowGround(form, detail.EquipmentQualityName);
    const std::pair<const char*, std::string> terms[] = {{"EquipName", "Equip/" + detail.EquipName},
                                                         {"EquipDesr", "Equip/" + detail.EquipDesr},
                                                         {"QualityName", "Common/" + detail.EquipmentQualityName}};
    for (const auto& [id, term] : terms)
        if (Label* label = PartOf<Label>(form, id)) label->SetTerm(term);
    if (Label* level = PartOf<Label>(form, "EquipLevel"))
        level->SetText(fmt::format("{}:{}/{}", Texts::Get("Home/Level"), detail.EquipLv, detail.MaxEquipLevel));
    if (Label* attribute = PartOf<Label>(form, "AttributeNum"))
        attribute->SetText("+" + NumberUtil::format(detail.EquipAttribute, 2));
    for (const auto& [id, shown] : {std::pair("AttributeIcon", detail.IsAttack),
                                    {"AttributeIconATK", detail.IsAttack},
                                    {"AttributeIcon1", !detail.IsAttack},
                                    {"AttributeIconHP", !detail.IsAttack}})
        if (Node* mark = PartOf<Node>(form, id)) mark->SetActive(shown);
    for (const char* id : {"EquipIcon", "equipObj"})
        if (auto* place = form.Find<List<EquipMentItemData>>(id)) {
            place->Show(std::vector{icon});
            Markup::Find(place->Views().front()->GetNode(), "suo")
                ->SetActive(false);  // its lock has a button of its own
        }
}

}  // namespace kelvrax
