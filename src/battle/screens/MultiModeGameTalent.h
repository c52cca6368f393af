// The team above the talents of Hard and Hell, and of the league's seasons for several: a card for each slime. A tap
// chooses whose talents are shown and bought; when that slime falls, the next that stands is chosen.
#pragma once

#include "battle/screens/BattlePanel.h"
#include "battle/screens/MultiModeTalentSlimeItem.h"

namespace kelvrax {

class MultiModeGameTalent final : public BattlePanel {
public:
    static bool IsFor(const LevelControl& level);

    int SelectedTowerId() const { return selectTowerId_; }
    int ChosenTowerId() const { return chosenTowerId_; }  // by the player: it may have fallen since
    void SelectSlime(int towerId);
    std::function<void()> onSelect;  // another one

    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(List<MultiModeSlime>, towerList);
    UI_NODE(Label, selectedName);

    void OnShow() override;
    void FitCards();
    void ShowSlime(int towerId);
    void SelectSurvivalSlime();
    std::vector<MultiModeTalentSlimeItem*> Cards() const;

    int selectTowerId_ = 0, chosenTowerId_ = 0;
};

}  // namespace kelvrax
