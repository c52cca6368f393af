// The lower half of a battle's screen: how the slimes stand, and what silver makes stronger. In Hard and Hell each
// slime has a card, which chooses whose talents are shown; elsewhere they are the main slime's.
#pragma once

#include "battle/screens/MultiModeGameTalent.h"
#include "battle/screens/TalentItemParent.h"
#include "engine/draw/Bar.h"

namespace kelvrax {

class AttributeComponent;
class FloatNumeric;
class GameTalentControl;

// The step by which a purchase raises a talent
class GameTalentsIncrease final : public Panel {
public:
    using Changed = std::function<void(TalentsIncreaseEnum)>;
    void Begin(TalentsIncreaseEnum step, Changed changed);  // tells of this step, too
    void ChangeIncrease(TalentsIncreaseEnum step);
    TalentsIncreaseEnum Step() const { return step_.value_or(TalentsIncreaseEnum::One); }

private:
    UI_NODE(Button, ToggleX1);
    UI_NODE(Button, ToggleX10);
    UI_NODE(Button, ToggleMax);
    void OnInit() override;
    std::optional<TalentsIncreaseEnum> step_;
    Changed changed_;
};

class GameTalents final : public BattlePanel {
public:
    void OnUpdate(FrameTime frame) override;
    GameTalentItem* GetFightTalentItem(int talentId) const { return list1.GetItem(talentId); }
    void UnlockTabs();                            // of income and allies, which new players don't need yet
    void SetLow(bool low);                        // the screen is: there is less room for them
    std::function<void(int talentId)> onUpgrade;  // it was bought

    struct Choice {
        TalentsIncreaseEnum step;
        int towerId;
    };
    Choice Chosen() const;
    void Choose(const Choice& choice);

private:
    UI_NODE(MultiModeGameTalent, multiModeTalent);
    UI_NODE(Node, TalentsTop);
    UI_NODE(Node, heroStats);
    UI_NODE(engine::Bar, redHp);
    UI_NODE(engine::Bar, blueHp);
    UI_NODE(Label, textHp);
    UI_NODE(Label, Attack);
    UI_NODE(Label, AttackSpeed);
    UI_NODE(Label, Health);
    UI_NODE(GameTalentsIncrease, TalentsIncrease);
    UI_NODE(TalentItemParent, list1);
    UI_NODE(TalentItemParent, list2);
    UI_NODE(TalentItemParent, list3);
    UI_NODE(TalentItemParent, list4);
    UI_NODE(Node, unlockTips3);
    UI_NODE(Node, unlockTips4);
    UI_NODE(Button, Tab03);
    UI_NODE(Button, Tab04);

    void OnShow() override;
    void ChooseStep();
    void ShowTalents();
    int TowerId() const;  // whose talents are shown
    void UpgradeTalent(int talentId);
    void ShowHealth(const AttributeComponent& hero);
    void ShowValue(Label& label, const std::string& name, double base, const FloatNumeric& now, int digits);

    bool low_ = false;
    float untilValues_ = 0;
};

}  // namespace kelvrax
