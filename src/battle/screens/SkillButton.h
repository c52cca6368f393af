// One skill of the team as a button: how far it has cooled down, whether it is forbidden or silenced, whether it is
// cast by itself, and a number that the skill may tell.
#pragma once

#include "battle/controls/SkillCast.h"
#include "engine/draw/Bar.h"
#include "ui/ItemView.h"

namespace kelvrax {

class SkillButton final : public ItemView<Ref<SkillCast>> {
public:
    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(Button, skillBtn);
    UI_NODE(Node, parentNode);
    UI_NODE(engine::Bar, skillIconMask);
    UI_NODE(Node, skillAnim);
    UI_NODE(Node, banIconNode);
    UI_NODE(Label, skillText);

    void OnInit() override;
    void OnShow() override;
    void LetTouch(const SkillCast& cast);
    void OnClickSkill();
    void Beat(float size);  // it has been cast, or is ready again

    int shownReleases_ = 0, count_ = 0;
    bool wasReady_ = true;
};

}  // namespace kelvrax
