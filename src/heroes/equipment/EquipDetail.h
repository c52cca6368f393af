// All about a piece of the player's. It can be kept from being used up, and put on; a worn one also rises in level and
// can be taken off.
#pragma once

#include "heroes/equipment/EquipSkillInfo.h"
#include "heroes/runes/HomePackRuneButton.h"
#include "heroes/runes/RuneDetailItem.h"
#include "ui/BtnPress.h"
#include "ui/Form.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {

class EquipDetailForUnEquip : public Form<EquipDetailOpenParam> {
protected:
    MemberEquipDto& Piece() const { return *Param().memberEquipDto(); }
    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    virtual void ShowEquip();
    void OnEquipClick();
    void TellPage() const;  // below it, what may have changed

private:
    UI_NODE(EquipSkillInfo, scrollContent);
    UI_NODE(Button, suoBtn);
    UI_NODE(Node, handNode);
    UI_NODE(Button, GuideEquip);  // takes the tap that the guide asks for

    void ShowLock();
    void OnLockinClick();
};

class EquipDetail final : public EquipDetailForUnEquip {
    UI_NODE(Label, EquipCoin);
    UI_NODE(Label, EquipMaterial);
    UI_NODE(Node, MaterialIcon);
    UI_NODE(EquipRuneTab, btnRune);
    UI_NODE(List<RuneSocketData>, runeSockets);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    void ShowEquip() override;
    void ShowCost(const MemberEquipDetailDto& detail, bool full);
    void ShowRuneTab();
    void ShowEquipRunes();
    void OnReMoveClick();
    void OnUpdateClick();
    void OnOneClickUpdateClick();
    void Raised(int level);  // 0: it could not

    bool canClose_ = true;  // not while a new level is celebrated
};

}  // namespace kelvrax
