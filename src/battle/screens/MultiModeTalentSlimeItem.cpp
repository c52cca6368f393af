#include "battle/screens/MultiModeTalentSlimeItem.h"

#include <array>
#include <cmath>

#include "battle/controls/TowerControl.h"
#include "battle/screens/BattlePanel.h"
#include "framework/text/NumberUtil.h"
#include "ui/items/MultiModeSlimeAvatarItem.h"

namespace kelvrax {

void MultiModeTalentSlimeItem::OnInit() {
    Click(selectBtn, [this] {
        if (lost_ || highLightBg.Active()) return false;
        Data().select(Data().towerId);
        return true;
    });
}

void MultiModeTalentSlimeItem::OnShow() {
    headSlimeNode.Show(std::array{TowerOnShow{Data().towerId}});
    mainSlime.SetActive(Data().mainSlime);
    SetSelected(false);
    SetLost(false);
    UpdateMMTowerInfo();
}

void MultiModeTalentSlimeItem::OnUpdate(FrameTime frame) {
    untilValues_ -= frame.real;
    if (untilValues_ <= 0) UpdateMMTowerInfo();
}

void MultiModeTalentSlimeItem::UpdateMMTowerInfo() {
    untilValues_ = ValuesEvery;
    const LevelControl* level = Data().level.Get();
    const EntityTower* tower = level ? level->Towers().GetEntityTower(Data().towerId) : nullptr;
    if (!tower || !tower->Actor()) return;
    const float hp = std::max(tower->HP(), 0.f);
    const float shield = hp > 0 ? tower->Attribute(AttributeType::ShieldValue) : 0;
    redHp.SetValue(hp / std::max(tower->MaxHp(), 1.f));
    blueHp.GetNode().SetActive(shield > 0);
    if (shield > 0) blueHp.SetValue(shield / std::max(tower->Attribute(AttributeType::ShieldValueMax), shield));
    hpText.SetText(HealthText(std::ceil(hp), std::ceil(shield)));
    atkText.SetText(NumberUtil::Short(std::floor(tower->Attack())));
    spText.SetText(NumberUtil::format(tower->AttackSpeed(), 2));
    if (lost_ != tower->IsDead()) SetLost(tower->IsDead());  // who lives on without hit points for a while isn't lost
}

void MultiModeTalentSlimeItem::SetLost(bool lost) {
    lost_ = lost;
    imgLose.SetActive(lost);
    for (View* head : headSlimeNode.Views())
        if (auto* avatar = dynamic_cast<MultiModeSlimeAvatarItem*>(head)) avatar->showDeadImg(lost);
}

REGISTER_ITEM(MultiModeTalentSlimeItem);

}  // namespace kelvrax
