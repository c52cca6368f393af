// The bar above the home pages: the player's picture and strength, coins and gems, and the way to mail, enemies and
// settings.
#pragma once

#include "ui/Form.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {

class HomeTopGold final : public Form<> {
public:
    void showBtnSetup(bool settings, bool encyclopedia);  // which of them this page has

private:
    UI_NODE(Node, imgAvatar);
    UI_NODE(Node, fightingCapacity);
    UI_NODE(Label, txtFightingCapacity);
    UI_NODE(MaterialCounter, txtGold);
    UI_NODE(MaterialCounter, txtDiamond);
    UI_NODE(Node, icon_jinbi);
    UI_NODE(Node, icon_zuanshi);
    UI_NODE(Button, btnPersonal);
    UI_NODE(Button, btnGoldAdd);
    UI_NODE(Button, btnDiamondAdd);
    UI_NODE(Button, btnLibrary);
    UI_NODE(Button, btnMail);
    UI_NODE(Button, btnSetup);
    UI_NODE(Button, btnGamePedia);
    UI_NODE(Button, btnEquipSetting);
    UI_NODE(Node, libraryTip);
    UI_NODE(Node, mailTip);
    UI_NODE(Node, noticeTip);
    UI_NODE(Node, pediaTip);

    void OnInit() override;
    void OnOpen() override;
    void ShowFightingCapacity();
    Task<> AskForMail();
};

}  // namespace kelvrax
