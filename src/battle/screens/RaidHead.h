// The health of a raid's boss, layer by layer: "100,66,33" begins a new one at 66 % and at 33 %.
#pragma once

#include "battle/screens/BattlePanel.h"
#include "engine/draw/Bar.h"

namespace kelvrax {

class RaidLayers {
public:
    explicit RaidLayers(const std::string& healthBarLayers);
    int CalculateCurrentLayer(double share) const;  // 0 is the full one
    int Left(int layer) const { return static_cast<int>(begins_.size()) - layer; }
    float Fill(double share) const;       // of the current one
    static int Percentage(double share);  // only the whole is 100, and only nothing 0

private:
    std::vector<float> begins_;  // in percent
};

class RaidHead final : public BattlePanel {
    UI_NODE(Label, raidName);
    UI_NODE(engine::Bar, layerBack);
    UI_NODE(engine::Bar, layerFront);
    UI_NODE(Node, layerFlash);
    UI_NODE(Label, layerCount);
    UI_NODE(Label, raidHp);

    void OnShow() override;
    void OnUpdate(FrameTime frame) override;
    void ShowLayer(int layer);

    RaidLayers layers_{""};
    int layer_ = -1;
    std::int64_t shownHp_ = -1;
};

}  // namespace kelvrax
