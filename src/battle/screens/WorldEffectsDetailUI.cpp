#include "battle/screens/WorldEffectsDetailUI.h"

#include <cmath>

#include "battle/worldeffects/WorldEffect12.h"
#include "data/EnumItem.h"

namespace kelvrax {

void WorldEffectsDetailUI::OnInit() {
    Click(btnWorldEffect, [this] { worldEffectDetail.SetActive(!worldEffectDetail.Active()); });
    Click(btnCloseWorldEffect, [this] { worldEffectDetail.SetActive(false); });
}

void WorldEffectsDetailUI::OnShow() {
    const std::vector<WorldEffectRow> rows = Level() ? Level()->World().Rows().All() : std::vector<WorldEffectRow>();
    btnWorldEffect.GetNode().SetActive(!rows.empty());
    worldEffectRows.Show(rows);
    for (Node* node : {&worldEffectDetail, &GameTime, &objBuff}) node->SetActive(false);
    shownSeconds_ = shownStacks_ = 0;
}

void WorldEffectsDetailUI::OnUpdate(FrameTime) {
    const auto* world = Level() ? dynamic_cast<const WorldEffect12*>(&Level()->World()) : nullptr;
    if (!world) return;
    GameTime.SetActive(true);
    slierTime.SetValue(world->Left() / WorldEffect12::Period);
    const int seconds = static_cast<int>(std::ceil(world->Left()));
    if (std::exchange(shownSeconds_, seconds) != seconds) tmpTime.SetText(fmt::format("{}s", seconds));
    const int stacks = world->BuffStackCount();
    if (std::exchange(shownStacks_, stacks) == stacks) return;
    objBuff.SetActive(stacks > 0);
    tmpBuff.SetTerm("World/EnemySpeed", Percent(world->MoveSpeed()));
    if (stacks > 0) ShowBuffNode(WorldEffect12::AddMoveSpeed);
}

void WorldEffectsDetailUI::ShowBuffNode(float share) {
    const RandomBuff buff{.BuffItem = EnumItem::WorldEffectEnemyMS,
                          .BuffOwner = "Enemy",
                          .BuffName = "WorldEffectMoveSpeed",
                          .BuffValue = share,
                          .BuffValueType = "Value"};
    if (enemyBuffItem_) {
        enemyBuffItem_->StackingBuff(buff);
        enemyBuffItem_->ShowBuffAnim();
    } else {
        enemyBuffItem_ = ShowItem<LuckBuffItem>(buff.BuffItem, enemyBuffNode, buff);
        if (enemyBuffItem_) enemyBuffItem_->ShowFirstGetAnim();
    }
}

}  // namespace kelvrax
