/*
 * Fills the part of a detail page that explains a piece's set and its entries. Show finds the
 * piece's set, counts the worn pieces that support it, and writes the texts for two and four
 * pieces with their variables replaced by numbers. It then lists the entries of the quality,
 * marking those the piece already has, and EquipSkillText draws them one by one.
 * ReplaceSetVariable is static and needs no component, so other code can fill in set texts too.
 */
#include "heroes/equipment/EquipSkillInfo.h"

#include "data/player/equipment/EquipSets.h"
#include "data/player/equipment/Equips.h"
#include "data/tables/Cells.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "data/tables/equipment/DataSettingEquipmentSet.h"
#include "data/tables/heroes/DataSettingEquipmentAdditionalAttribute.h"
#include "engine/record/Json.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax {
namespace {

using Variables = std::map<std::string, double>;

// Only epic pieces and better ones work together. A quality's id says it all: 1011104 is set 101, part 11, epic.
int WornPieces(int setId) {
    return static_cast<int>(std::ranges::count_if(MemberEquipDataManager::Worn::All(), [setId](const auto& worn) {
        // Dividing by 10000 leaves the set and the last two digits are the quality. 1011103
        // belongs to set 101 too, but its 3 is below epic's 4, so it does not count.
        const int id = worn.second.EquipmentQualityId;
        return id / 10000 == setId && id % 100 >= static_cast<int>(EquipmentQualityEnum::EPIC);
    }));
}

// "atk" and "ATK" differ where a set has both.
Variables::const_iterator Find(const Variables& variables, const std::string& name) {
    // The characters are taken as unsigned because std::tolower is undefined for negative values.
    const auto same = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    const auto exact = variables.find(name);
    // The exact name wins. Failing that, the first name in the map's order that differs merely in
    // case is taken.
    return exact != variables.end() ? exact : std::ranges::find_if(variables, [&](const auto& variable) {
        return std::ranges::equal(variable.first, name, same);
    });
}

std::string ValueText(const Variables& variables, const std::string& name, bool percent) {
    const auto found = Find(variables, name);
    // These three names hold shares even where no percent sign follows them in the text. The names
    // are compared with their case here, unlike in Find.
    const bool isShare = percent || name == "elite" || name == "normal" || name == "boss";
    // An unknown variable reads as 0. Fifteen digits hide the rounding of doubles: 0.07 * 100 is
    // slightly more than 7 but prints as "7".
    return fmt::format("{:.15g}", (found == variables.end() ? 0 : found->second) * (isShare ? 100 : 1));
}

}  // namespace

REGISTER_ITEM(EquipSkillText);

std::string EquipSkillInfo::ReplaceSetVariable(std::string text, const std::string& json, int setId) {
    constexpr int Guardianship = 115;
    // Without variables the text comes back with its # marks still in it.
    if (json.empty()) return text;
    auto variables = rec::FromJson<Variables>(json);
    // This set's cooldown depends on the pieces worn, so from two pieces on it replaces the
    // table's "cd". The default setId of 0 keeps the table's value.
    if (setId == Guardianship)
        if (const Loadout worn = Loadout::OfPlayer(); worn.PiecesOf(setId) >= 2)
            variables["cd"] = EquipSets::GetAegisCd(worn);
    for (std::size_t begin = text.find('#'); begin != text.npos; begin = text.find('#', begin)) {
        const std::size_t end = text.find('#', begin + 1);
        // A # without a partner ends the search and stays in the text.
        if (end == text.npos) break;
        // The sign behind the closing # is looked at but not replaced: "#damage#%" has "#damage#"
        // swapped for "15" and keeps its own "%". At the end of the text the comparison sees
        // nothing and is false.
        const bool percent = text.compare(end + 1, 1, "%") == 0;
        const std::string value = ValueText(variables, text.substr(begin + 1, end - begin - 1), percent);
        text.replace(begin, end + 1 - begin, value);
        // Goes on behind the inserted value, so the value itself is not searched for marks.
        begin += value.size();
    }
    return text;
}

void EquipSkillInfo::Show(const MemberEquipDto& piece) {
    // The same component is shown again for another piece, so the scrolling left from the last one
    // is reset.
    if (auto* scroll = GetNode().Get<engine::ScrollView>()) scroll->SetPosition({0, 1});
    const DRSettingEquip* equip = GetData<DataSettingEquip>().FindEquipById(piece.EquipId);
    const DRSettingEquipmentSet* set =
        equip ? GetData<DataSettingEquipmentSet>().GetSetInfoById(equip->EquipmentSetId) : nullptr;
    // WearType 1 means worn. Any other piece shows 0 of 4, even if pieces of its set are being
    // worn. A piece without a known set leaves the set's texts as they were, and its entries are
    // still shown.
    if (set) ShowSet(*set, piece.WearType == 1 ? WornPieces(set->Id) : 0);
    ShowEntries(piece.EquipmentQualityId);
}

void EquipSkillInfo::ShowSet(const DRSettingEquipmentSet& set, int worn) {
    // The result of the search is used unchecked, so the layout must contain setTitle, setPiece2
    // and setPiece4, each with a Label.
    const auto say = [this](const char* id) -> Label& { return *Markup::Find(GetNode(), id)->Get<Label>(); };
    say("setTitle")
        .SetText(fmt::format("{} ({}/4 {})", Texts::Get("Equip/" + set.SetName), worn, Texts::Get("Equip/Epic+")));
    const auto tell = [&](int pieces, const std::string& term, const std::string& variables) {
        Label& label = say(pieces == 2 ? "setPiece2" : "setPiece4");
        const std::string title = Texts::Get(fmt::format("Equip/({})Set:", pieces));
        label.SetText(title + (title.ends_with("：") ? "" : " ") +  // that colon is wide enough
                      ReplaceSetVariable(Texts::Get("Equip/" + term), variables, set.Id));
        // With three pieces worn the text for two is on and the one for four is off.
        Markup::SetOn(label.GetNode(), worn >= pieces);
    };
    tell(2, set.Desc2, set.Variable2);
    tell(4, set.Desc4, set.Variable4);
}

void EquipSkillInfo::ShowEntries(int equipmentQualityId) {
    const auto* quality = GetData<DataSettingEquipmentQuality>().FindDtoById(equipmentQualityId);
    if (!quality) return;
    // Only the number of owned entries is used, not their ids. With 2 owned out of 5, the first
    // two of the full list are marked, so that list has to begin with the owned ones.
    const std::size_t owned = Numbers(quality->AdditionalAttributeIds).size();
    std::vector<EquipEntry> entries;
    for (const auto* entry : GetData<DataSettingEquipmentAdditionalAttribute>().getEquipAdditionalAttributes(
             Numbers(quality->AdditionalAllAttributeIds)))
        entries.push_back({entry->Describe, entries.size() < owned});
    Markup::Find(GetNode(), "skillTexts")->GetOrAdd<List<EquipEntry>>().Show(entries);
}

void EquipSkillText::OnShow() {
    // The layout has one look for owned entries and one for the rest. Both passes are needed, as a
    // reused view may still show the other look.
    for (const bool owned : {true, false}) {
        Bind<Node>(owned ? "label" : "label01").SetActive(owned == Data().Owned);
        Label& text = Bind<Label>(owned ? "Text" : "Text01");
        text.GetNode().SetActive(owned == Data().Owned);
        text.SetTerm("Entry/" + Data().Describe);
    }
}

}  // namespace kelvrax
