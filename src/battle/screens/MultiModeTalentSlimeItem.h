// A slime of the team above the talents of Hard and Hell: its hit points, attack and attack speed, or that it has
// fallen. A tap chooses it.
#pragma once

#include "battle/LevelControl.h"
#include "engine/draw/Bar.h"
#include "ui/ItemView.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {

struct MultiModeSlime {
    Ref<LevelControl> level;
    int towerId = 0;
    bool mainSlime = false;
    std::function<void(int towerId)> select;
};

class MultiModeTalentSlimeItem final : public ItemView<MultiModeSlime> {
public:
    bool Lost() const { return lost_; }
    void SetSelected(bool selected) { highLightBg.SetActive(selected); }
    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(Button, selectBtn);
    UI_NODE(Node, highLightBg);
    UI_NODE(Node, mainSlime);
    UI_NODE(List<TowerOnShow>, headSlimeNode);
    UI_NODE(engine::Bar, redHp);
    UI_NODE(engine::Bar, blueHp);
    UI_NODE(Label, hpText);
    UI_NODE(Label, atkText);
    UI_NODE(Label, spText);
    UI_NODE(Node, imgLose);

    void OnInit() override;
    void OnShow() override;
    void UpdateMMTowerInfo();
    void SetLost(bool lost);

    bool lost_ = false;
    float untilValues_ = 0;
};

}  // namespace kelvrax
