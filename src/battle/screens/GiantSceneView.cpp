#include "battle/screens/GiantSceneView.h"

#include <cmath>

#include "battle/bosses/EntityBossEnemy.h"
#include "battle/modes/BossLevelControl.h"
#include "engine/scene/Camera.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

void GiantHead::OnShow() {
    const auto* level = dynamic_cast<const BossLevelControl*>(Level());
    GetNode().SetActive(level != nullptr);
    if (!level) return;
    const auto bars = GetData<BossDataEnemyLevel>().GetDicBossEnemyLevelData(level->Boss());
    ShowHealth(0, fmt::format("0/ {:.0f}", bars.empty() ? 0 : bars.front().Stage.Hp));
    ShowBroken(0);
    Hear<BossHpEventArgs>([this](const BossHpEventArgs& now) {
        ShowHealth(now.Fill, now.Text);
        ShowBroken(now.Broken);
    });
}
void GiantHead::ShowHealth(float emptied, const std::string& text) {
    bossHp.SetValue(1 - emptied);
    hpText.SetText(text);
}
// The boxes grow better with each third of the bars.
void GiantHead::ShowBroken(int bars) {
    constexpr int Tiers = 3;
    const auto* level = dynamic_cast<const BossLevelControl*>(Level());
    const int all = level ? std::max(level->Bars(), 1) : 1;
    for (int tier = 0; tier < Tiers; ++tier)
        Bind<Node>(fmt::format("boxTier{}", tier)).SetActive(tier == std::min(bars * Tiers / all, Tiers - 1));
    boxCount.SetText(std::to_string(bars));
}
void GiantHead::OnUpdate(FrameTime) {
    auto* level = dynamic_cast<BossLevelControl*>(Level());
    const engine::Camera* camera = engine::Camera::Main();
    if (level && camera)
        level->boxCounter = camera->ToWorld((boxTarget.WorldMatrix() * boxTarget.LocalRect().Center()));
}

// ----

ModeLevel* GiantSceneView::Mode() const {
    return dynamic_cast<ModeLevel*>(Param().Get());
}
void GiantSceneView::OnInit() {
    Click(btnSetting, [this] {
        if (Param() && !Param()->IsGameOver()) OpenUIForm(EnumUIForm::BossSetting);
    });
}
void GiantSceneView::OnOpen() {
    SoundExtension::PlayMusic(EnumSound::bgmusic_boss);
    shown_ = -1;
    weather_.Set(false);
    if (const LevelControl* level = Param().Get())
        Hear<GameChangeWeatherEventArgs>(*this, *level, [this](const auto& now) { weather_.Set(now.isHeavy); });
}
void GiantSceneView::OnUpdate(FrameTime) {
    const ModeLevel* level = Mode();
    if (!level || level->Clock().Limit() <= 0) return;
    timeBar.SetValue(level->Clock().Left() / level->Clock().Limit());
    const float seconds = level->Clock().Left();  // a giant's rage comes by what the clock shows, rounded up
    const int left = static_cast<int>(level->GetGameMode() == GameMode::BossChallenge ? std::ceil(seconds) : seconds);
    if (std::exchange(shown_, left) != left) txtTime.SetText(fmt::format("{:02}:{:02}", left / 60, left % 60));
}

REGISTER_FORM(GiantSceneView);

}  // namespace kelvrax
