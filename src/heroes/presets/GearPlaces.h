// Places in the player's plans, on screens. Plans of equipment and of runes look alike and are changed alike.
#pragma once

#include "data/player/equipment/GearPresetsManager.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct GearPlace {
    int PlanType = 0, Plan = 0;  // as MemberGearPlanPresets has them
    MemberGearPresets Place;
    bool CanChoose = true;  // a tap lets the player choose what shall be there
};

GearPlace PlaceIn(const MemberGearPlanPresets& plan, int partId, int socket = 0);
void SetPlace(const GearPlace& place);

class EquipPresetIconItem final : public ItemView<GearPlace> {
    UI_NODE(Button, btnClick);
    UI_NODE(Node, showObj);
    UI_NODE(Node, imgBg);
    UI_NODE(Node, buffNode);
    UI_NODE(Node, tip);

    void OnInit() override;
    void OnShow() override;
};

}  // namespace kelvrax
