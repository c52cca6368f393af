// The raid's boss above its battle: who it is, and how much of it is left. And whether skills are cast by themselves in
// raids, which is a setting of its own.
#pragma once

#include "battle/screens/BattlePanel.h"
#include "engine/draw/Bar.h"
#include "net/guild/RaidLayers.h"

namespace kelvrax {

class RaidHead final : public BattlePanel {
    UI_NODE(Label, raidName);
    UI_NODE(engine::Bar, layerBack);
    UI_NODE(engine::Bar, layerFront);
    UI_NODE(Node, layerFlash);
    UI_NODE(Label, layerCount);
    UI_NODE(Label, raidHp);
    UI_NODE(Button, guildRaidAutoSkill);

    void OnInit() override;
    void OnShow() override;
    void OnUpdate(FrameTime frame) override;
    void ShowLayer(int layer);

    RaidLayers layers_{""};
    int layer_ = -1;
    std::int64_t shownHp_ = -1;
};

}  // namespace kelvrax
