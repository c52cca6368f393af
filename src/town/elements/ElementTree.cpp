/*
 * Builds what the page lists for one material and draws it. LayersOf takes the table's rows,
 * leaves out layers beyond what the tower's level allows, and groups the rest by layer number,
 * each talent with its state and a callback. A layer item hands its talents to a nested list, and
 * a tap on one runs back through that callback to whoever called LayersOf. Icon, name and
 * description come from one of two attribute tables, and SpecialOf decides which.
 */
#include "town/elements/ElementTree.h"

#include "data/player/town/SlimeTownService.h"
#include "data/tables/heroes/DataSettingEquipmentAdditionalAttribute.h"
#include "data/tables/heroes/DataTalents.h"
#include "framework/text/TextTemplateUtil.h"
#include "ui/ItemView.h"

namespace kelvrax {
namespace {

using State = ElementalEvolutionController::NodeState;

// Null sends Icon, Name and Description on to UsualOf, so they ask here first.
const DRTowerElementsAdditionalAttribute* SpecialOf(const DRTowerElementsTalents& row) {
    if (row.AdditionalType == 0) return nullptr;
    return GetData<DataTowerElementsTalents>().GetAdditionalAttribute(row.AdditionalAllAttributeIds);
}
// Takes the first attribute found for the row's id; at(0) throws if the lookup comes back empty.
const DRSettingEquipmentAdditionalAttribute& UsualOf(const DRTowerElementsTalents& row) {
    const auto& tables = GetData<DataSettingEquipmentAdditionalAttribute>();
    return *tables.getEquipAdditionalAttributes({row.AdditionalAllAttributeIds}).at(0);
}

class ElementTalentItem final : public ItemView<ElementTalent> {
    UI_NODE(Button, btnTalent);
    UI_NODE(Node, selectedNode);
    UI_NODE(Node, imgIcon);

    void OnInit() override {
        Click(btnTalent, [this] { Data().choose(); });
    }
    void OnShow() override {
        Markup::Set(imgIcon, "src", Data().Icon());
        selectedNode.SetActive(Data().state == State::Active);
        btnTalent.GetNode().SetGrey(Data().state == State::Locked || Data().state == State::Replaces ? 1 : 0);
    }
};
REGISTER_ITEM(ElementTalentItem);

class ElementLayerItem final : public ItemView<ElementLayer> {
    UI_NODE(Label, txtLayer);
    UI_NODE(Node, itemLine);
    UI_NODE(List<ElementTalent>, talents);

    void OnShow() override {
        txtLayer.SetText(std::to_string(Data().layer));
        // One active talent is enough to light the layer's line.
        const bool grown = std::ranges::count(Data().talents, State::Active, &ElementTalent::state) > 0;
        itemLine.SetGrey(grown ? 0 : 1);
        talents.Show(Data().talents);
        // Writes the scale for both outcomes, so a talent that was chosen before shrinks back to
        // 1. Rows are compared by address, so chosen has to point into the same table.
        for (View* view : talents.Views())
            view->GetNode().SetScale(talents.RecordOf(*view).row == Data().chosen ? 1.15f : 1);
    }
};
REGISTER_ITEM(ElementLayerItem);

}  // namespace

std::string ElementTalent::Icon() const {
    if (const auto* special = SpecialOf(*row)) return fmt::format("element.{}", special->Id);
    return fmt::format("talent.{}", UsualOf(*row).TalentId);
}
std::string ElementTalent::Name() const {
    if (const auto* special = SpecialOf(*row)) return Texts::Get("SlimeTown/" + special->Name);
    const DRTalents* talent = GetData<DataTalents>().GetTalentsInfoById(UsualOf(*row).TalentId);
    return talent ? Texts::Get("Talent/" + talent->TalentName) : "";
}
std::string ElementTalent::Description() const {
    if (const auto* special = SpecialOf(*row))
        return TextTemplateUtil::FormatByJson(Texts::Get("Entry/" + special->Describe), special->Variable, 100);
    return Texts::Get("Entry/" + UsualOf(*row).Describe);
}

std::vector<ElementLayer> LayersOf(int materialId, const DRTowerElementsTalents* chosen,
                                   const std::function<void(const DRTowerElementsTalents&)>& choose) {
    const int level = SlimeTownService::GetBuilding(ElementalEvolutionController::Tower).TownLv;
    const int most = ElementalEvolutionController::GetMaxLayerNumByElementsTownLv(level);
    // Sorted by falling number: layers 1, 2 and 3 come out as 3, 2, 1.
    std::map<int, ElementLayer, std::greater<>> layers;  // the last one on top
    for (const auto* row : GetData<DataTowerElementsTalents>().GetTowerElementsTalentsList(materialId)) {
        if (row->LayerNum > most) continue;
        ElementLayer& layer = layers[row->LayerNum];
        layer.layer = row->LayerNum;
        layer.chosen = chosen;
        // The callback keeps its own copy of choose, because the reference passed in may be gone
        // by the time somebody taps.
        layer.talents.push_back({row, ElementalEvolutionController::StateOf(*row), [choose, row] { choose(*row); }});
    }
    std::vector<ElementLayer> shown;
    for (auto& [number, layer] : layers) shown.push_back(std::move(layer));
    return shown;
}

}  // namespace kelvrax
