// A talent that can be raised during a battle: what it is worth now and then, what the next level costs, and whether
// something passing makes it stronger or weaker. The price follows what the player has; holding the button goes on
// buying.
#pragma once

#include "data/player/talents/TalentDtos.h"
#include "ui/BtnPress.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct GameTalentItemData {
    GameTalentDto Talent;
    int Silver = 0;
    double finalAdd = 0, finalPctAdd = 0;  // for a while: an amount, and percent of the sum
    bool championship = false;
    std::function<void(int talentId)> UpgradeTalent;
};

class GameTalentItem final : public ItemView<GameTalentItemData> {
public:
    static bool IsSeen(const GameTalentItemData& data);  // some only show while they are worth something
    void Refresh(GameTalentItemData data);               // whenever something may have changed

private:
    enum class State { Normal, Disabled, Max };

    UI_NODE(Label, Name);
    UI_NODE(Node, imgIcon);
    UI_NODE(Node, upLight);
    UI_NODE(BtnPressWithGameSpeed, UpdateLevel);
    UI_NODE(Button, UpdateLevelOne);
    UI_NODE(Button, NoUpdateLevel);
    UI_NODE(Button, lookDetail1);
    UI_NODE(Button, lookDetail2);

    void OnInit() override;
    void OnShow() override;
    void Draw();
    void DrawMarks(int effect);
    void Upgrade();
    void Celebrate();  // it is stronger now
    void ShowTalentDetail();
    State StateNow() const;
    int EffectNow() const;  // of what passes: 1 stronger, -1 weaker, 0 none
    double Final(double value) const { return (value + data_.finalAdd) * (data_.finalPctAdd + 100) / 100; }
    std::string TextOf(double value) const;
    std::string NextText() const;

    GameTalentItemData data_;
};

}  // namespace kelvrax
