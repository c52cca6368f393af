// A little game after a battle, now and then: the player uncovers boxes until a treasure is complete. It is worth some
// time of their income. A trap deals everything anew.
#pragma once

#include "home/TreasureBoard.h"
#include "ui/Form.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {

class DigForTreasureItem;

class DigForTreasure final : public Form<std::optional<UIDigForTreasureParam>> {
public:
    void OnClickItem(DigForTreasureItem& box);

private:
    UI_NODE(List<int>, treasureItemList);  // the boxes, by their numbers

    void OnOpen() override;
    void OnCloseClick() override;
    void InitUI();
    Task<> CheckRewardGet(TreasureBoard::Treasure treasure);
    void DoTopGetAni(TreasureBoard::Treasure treasure);
    void HopPieces(TreasureBoard::Treasure treasure);
    void DoSaoguangAni();

    TreasureBoard board_;
    bool canClick_ = true;
};

}  // namespace kelvrax
