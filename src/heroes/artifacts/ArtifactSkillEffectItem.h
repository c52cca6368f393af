// A skill of an artifact: its icon, its name, and what it does with the numbers of its level.
#pragma once

#include "data/player/artifacts/ArtifactViews.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct ArtifactSkillBadge {
    int iconItem = 0;  // SkillIconId
    enum Kind {
        Plain,   // with its level, or, locked, with the level of the artifact that unlocks it
        Result,  // new, or risen to its level
    } kind = Plain;
    int level = 0;  // 0: locked
    int unlockLevel = 0;
    bool isSecond = false;  // another ground
};

class BreakthroughSkillItem final : public ItemView<ArtifactSkillBadge> {
    UI_NODE(Node, bg1);
    UI_NODE(Node, bg2);
    UI_NODE(Node, iconParent);
    UI_NODE(Node, lockNode);
    UI_NODE(Node, upNode);
    UI_NODE(Node, newNode);
    UI_NODE(Node, numNode);
    UI_NODE(Label, numText);
    UI_NODE(Node, levelNode);
    UI_NODE(Label, levelText);

    void OnShow() override;
};

class ArtifactSkillEffectItem final : public ItemView<ArtifactSkillAttributeVo> {
public:
    void Refresh(const ArtifactSkillAttributeVo& skill);
    void PlayGrowth(const ArtifactSkillAttributeVo& skill);  // it was unlocked, or has a new level: shows that

private:
    UI_NODE(List<ArtifactSkillBadge>, iconNode);
    UI_NODE(Label, title);
    UI_NODE(Label, describe);
    UI_NODE(Node, skillIconAnim);
    UI_NODE(Node, skillItemAnim);

    void OnShow() override;
};

// In the lists skillEffectItem1 and skillEffectItem2, as far as the view has them: only a myth has two skills.
void ShowArtifactSkills(View& view, const std::vector<ArtifactSkillAttributeVo>& skills);
// A breakthrough has made them stronger, or has unlocked them.
void ShowArtifactSkillGrowth(View& view, const std::vector<ArtifactSkillAttributeVo>& skills);

}  // namespace kelvrax
