// What explains a world's rules during the battle: a button that opens their list. Where enemies become faster with
// time, it also shows the clock and how far that has gone.
#pragma once

#include "battle/screens/BattlePanel.h"
#include "battle/screens/LuckBuffItem.h"
#include "battle/worldeffects/WorldEffectRow.h"
#include "engine/draw/Bar.h"

namespace kelvrax {

class Haste;

class WorldEffectsDetailUI final : public BattlePanel {
public:
    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(Button, btnWorldEffect);
    UI_NODE(Node, worldEffectDetail);
    UI_NODE(Button, btnCloseWorldEffect);
    UI_NODE(List<WorldEffectRow>, worldEffectRows);
    UI_NODE(Node, GameTime);
    UI_NODE(engine::Bar, slierTime);
    UI_NODE(Label, tmpTime);
    UI_NODE(Node, objBuff);
    UI_NODE(Node, enemyBuffNode);
    UI_NODE(Label, tmpBuff);

    void OnInit() override;
    void OnShow() override;
    void ShowBuffNode(const Haste& haste, int more);

    Ref<LuckBuffItem> enemyBuffItem_;
    int shownSeconds_ = 0, shownStacks_ = 0;
};

}  // namespace kelvrax
