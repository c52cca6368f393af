#include "battle/screens/WorldEffectsDetailUI.h"

#include <cmath>

#include "battle/worldeffects/Haste.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/EnumItem.h"

namespace kelvrax {

void WorldEffectsDetailUI::OnInit() {
    ClickOnce(btnWorldEffect, [this] { worldEffectDetail.SetActive(!worldEffectDetail.Active()); });
    Click(btnCloseWorldEffect, [this] { worldEffectDetail.SetActive(false); });
}

void WorldEffectsDetailUI::OnShow() {
    const WorldEffectBase* rules = Level() ? &Level()->World() : nullptr;
    btnWorldEffect.GetNode().SetActive(rules && rules->HasPanel());
    worldEffectRows.Show(rules ? rules->Rows().All() : std::vector<WorldEffectRow>());
    for (Node* node : {&worldEffectDetail, &GameTime, &objBuff}) node->SetActive(false);
    shownSeconds_ = shownStacks_ = 0;
    Hear<PlayerWaveCoinTipEventArgs>([this](const auto& paid) {
        if (paid.Tip == EnumWaveCoinTip::Revive) worldEffectDetail.SetActive(false);
    });
}

void WorldEffectsDetailUI::OnUpdate(FrameTime) {
    const Haste* haste = Level() ? Level()->World().Hurry() : nullptr;
    if (!haste) return;
    GameTime.SetActive(true);
    slierTime.SetValue(haste->Left() / haste->Period());
    const int seconds = static_cast<int>(std::ceil(haste->Left()));
    if (std::exchange(shownSeconds_, seconds) != seconds) tmpTime.SetText(fmt::format("{}s", seconds));
    const int stacks = haste->Steps();
    const int before = std::exchange(shownStacks_, stacks);
    if (before == stacks) return;
    objBuff.SetActive(stacks > 0);
    tmpBuff.SetTerm("World/EnemySpeed", Percent(haste->MoveSpeed()));
    if (stacks > before) ShowBuffNode(*haste, stacks - before);
}

// A world's badge tells what has come on top, the league's how much it is by now.
void WorldEffectsDetailUI::ShowBuffNode(const Haste& haste, int more) {
    const bool isLeague = Level()->GetGameMode() == GameMode::Champion;
    const RandomBuff buff{.BuffItem = EnumItem::WorldEffectEnemyMS,
                          .BuffOwner = "Enemy",
                          .BuffName = "WorldEffectMoveSpeed",
                          .BuffValue = isLeague ? haste.MoveSpeed() : haste.Share() * static_cast<float>(more),
                          .BuffValueType = "Value"};
    if (enemyBuffItem_) {
        isLeague ? enemyBuffItem_->InitUI(buff) : enemyBuffItem_->StackingBuff(buff);
        enemyBuffItem_->ShowBuffAnim();
    } else {
        enemyBuffItem_ = ShowItem<LuckBuffItem>(buff.BuffItem, enemyBuffNode, buff);
        if (enemyBuffItem_) enemyBuffItem_->ShowFirstGetAnim();
    }
}

}  // namespace kelvrax
