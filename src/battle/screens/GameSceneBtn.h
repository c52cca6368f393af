// The skills of the team over the field: buttons of those that are cast, icons of those that work by themselves. The
// battle casts them; the bar only shows them and hands on taps.
#pragma once

#include <map>

#include "battle/controls/GameSkillCastControl.h"
#include "battle/screens/BattlePanel.h"

namespace kelvrax {

class SkillRow final : public List<Ref<SkillCast>> {
public:
    void Show(const std::vector<std::unique_ptr<SkillCast>>& casts, bool withAllies = true);
};

// The blessings of the town's fountain that run in this battle
class TownBuffs final : public BattlePanel {
    void OnShow() override;
    void Refresh();
};

class GameSceneBtn final : public BattlePanel {
public:
    void SetLow(bool low);  // there is little room between the slimes and the buttons
    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(SkillRow, skillParentNode);
    UI_NODE(List<GameSkillCastControl::Passive>, passiveNode);

    void OnShow() override;
    void ShowPassives(const LevelControl& level);
    void Count(const SkillCounterEventArgs& now);
    void Fit();

    bool low_ = false;
    std::map<int, SkillCounterEventArgs> counts_;  // what each skill has told last
};

}  // namespace kelvrax
