// Introduces an enemy when the player meets it for the first time: the battle stands still, and the enemy comes forward
// from where it is.
#pragma once

#include "engine/motion/Puppet.h"
#include "framework/events/BattleEvents.h"
#include "ui/Form.h"

namespace kelvrax {

class NewEnemy final : public Form<NewEnemyTipEventArgs> {
    UI_NODE(Node, balckNode);
    UI_NODE(Node, bgNode_alpha);
    UI_NODE(engine::Puppet, centerNodeTf);
    UI_NODE(Button, btnClose);
    UI_NODE(Label, name);
    UI_NODE(Label, describe);

    void OnInit() override;
    void OnOpen() override;
    void OnClose() override;
    void OnCloseClick() override;
    void ComeForward();

    engine::Vec3 center_;
};

}  // namespace kelvrax
