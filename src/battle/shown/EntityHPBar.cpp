#include "battle/shown/EntityHPBar.h"

#include "engine/text/Label.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

void EntityHPBar::SetVisible(bool visible) {
    GetNode().SetActive(visible);
    if (!visible) ShowLevel("");
}
void EntityHPBar::UpdateHealth(float share) {
    bar_.SetValue(share);
    SetVisible(share > 0);
}
void EntityHPBar::UpdateExtraHealth(float share) {
    bar_.SetValue(1);
    bar_.SetExtra(share);
    SetVisible(share > 0);
}
void EntityHPBar::OnlyUpdateExtraHealth(float share) {
    bar_.SetExtra(share);
}
void EntityHPBar::ResetHealth(bool hasExtraHp) {
    bar_.SetValue(1);
    bar_.SetExtra(hasExtraHp ? 1.f : 0.f);
    SetVisible(false);
}

void EntityHPBar::Init4Pvp(std::int64_t displayLevel) {
    ShowLevel("Lv." + NumberUtil::coverNegativeNumber(static_cast<double>(displayLevel)));
    SetVisible(true);
}
void EntityHPBar::ShowLevel(const std::string& text) {
    auto* level = GetNode().GetInChildren<engine::Label>(true);
    if (!level) return;
    level->SetText(text);
    level->GetNode().SetActive(!text.empty());
}

}  // namespace kelvrax
