// The skills of a slime in a row, four at a time, and how far each is. A tap tells what it does.
#pragma once

#include "data/tables/rows/SlimeRows.h"
#include "heroes/slimes/SlimePanel.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct SlimeSkillDetailData {
    SlimeOnPanel slime;
    std::vector<const DRSettingSkill*> skills;  // all of the slime
    int index = 0;                              // of this one

    const DRSettingSkill& Skill() const { return *skills[static_cast<std::size_t>(index)]; }
    bool IsUnlocked() const { return Skill().IsSkillUnlocked(slime.Now().CurrentLevel, slime.Now().Stars(), true); }
    int Level() const;  // that its numbers follow; of a locked skill the first one
};

class SlimeHomeSkillItem final : public ItemView<SlimeSkillDetailData> {
public:
    void Refresh();

private:
    UI_NODE(Button, skillBtn);
    UI_NODE(Node, skillParent);
    UI_NODE(Node, lockSkill);
    UI_NODE(Node, levelBg);
    UI_NODE(Label, levelText);
    UI_NODE(Node, skillLevelBg);
    UI_NODE(Label, skillLevelText);
    UI_NODE(Node, starBg);
    UI_NODE(List<int>, stars);

    void OnInit() override;
    void OnShow() override { Refresh(); }
};

class SlimeHomeSkillBar final : public ItemView<SlimeOnPanel> {
    UI_NODE(Button, previous);
    UI_NODE(Button, next);
    UI_NODE(List<SlimeSkillDetailData>, slimeHomeSkillItems);

    void OnInit() override;
    void OnShow() override;
    void Turn(int places);

    int first_ = 0;  // that is seen
};

}  // namespace kelvrax
