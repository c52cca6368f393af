/*
 * Shows what a level brings under a mask, and fades the mask away when a refresh finds the level
 * newly reached.
 */
#include "heroes/slimes/SlimeLevelAdditionalItem.h"

#include "ui/SoundExtension.h"

namespace kelvrax {

REGISTER_ITEM(SlimeLevelAdditionalItem);

void SlimeLevelAdditionalItem::OnShow() {
    levelText.SetText("Lv." + std::to_string(Data().level));
    lockLevelText.SetText(levelText.Text());
    levelInfoText.SetTerm(Data().term);
    Show(Data().currentLevel >= Data().level);
}

void SlimeLevelAdditionalItem::Show(bool reached) {
    reached_ = reached;
    maskNode.SetAlpha(1);
    maskNode.SetActive(!reached);
    levelText.GetNode().SetActive(reached);
}

void SlimeLevelAdditionalItem::RefreshAdditionalItem(int currentLevel) {
    const bool reached = currentLevel >= Data().level;
    if (reached == reached_) return;
    if (!reached) return Show(false);
    // Set before the fade ends, so that another refresh meanwhile returns early and starts no
    // second sound or tween. Show(true) then hides the mask and gives it back its alpha.
    reached_ = true;
    PlaySound(EnumSound::tf_unlockslimequality);
    levelText.GetNode().SetActive(true);
    Tweens().Register(engine::Tween::Fade(maskNode, 0, 0.7333333f).OnDone([this] { Show(true); }));
}

}  // namespace kelvrax
