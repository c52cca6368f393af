// Which pieces the blacksmith lists for dismantling: of one part or all, with or without those of S. The buttons of the
// qualities choose whole groups; their ticks show what is chosen.
#pragma once

#include <span>

#include "data/player/equipment/EquipController.h"
#include "ui/Widgets.h"

namespace kelvrax {

class EquipFindChecker final : public Panel {
public:
    using Qualities = std::span<const EquipmentQualityEnum>;

    std::function<void()> OnFinding;                 // other pieces are to be listed
    std::function<void(Qualities)> OnSelectQuality;  // a tap on their button

    void Start();  // of all parts, without S
    EquipFindParam GetFindParam() const;
    void ShowTicks(const std::function<bool(Qualities)>& areChosen);

private:
    UI_NODE(Button, btnSuper);
    UI_NODE(Node, superChecker);
    UI_NODE(Button, btnChoiceSlot);
    UI_NODE(Node, choiceSlotNode);
    UI_NODE(Label, txtSlot);

    void OnInit() override;
    void ShowPart();

    bool hideSuper_ = true;
    EquipPartEnum part_ = EquipPartEnum::None;
};

}  // namespace kelvrax
