#include "battle/screens/HallsHead.h"

#include "battle/modes/FbmLevelControl.h"
#include "battle/screens/WaveBar.h"
#include "data/EnumItem.h"
#include "engine/motion/Tween.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

class DungeonsFight final : public Form<int> {  // the slime that fights
    UI_NODE(Node, fight);
    UI_NODE(Node, slime);

    void OnOpen() override {
        constexpr float Until = 0.3f, Grows = 0.25f, Seen = 1.1f;
        PlaySound(EnumSound::tf_FIGHT02);
        Markup::Set(slime, "src", PictureOfSlime(Param()));
        fight.SetAlpha(0);
        DoDelay(Until, [this] {
            fight.SetAlpha(1);
            fight.SetScale(0.3f);
            Tweens().Register(engine::Tween::Scale(fight, 1, Grows).SetEase(engine::Ease::OutBack));
        });
        DoDelay(Until + Grows + Seen, [this] { Close(); });
    }
};
REGISTER_FORM(DungeonsFight);

}  // namespace

FbmLevelControl* HallsHead::Lair() const {
    return dynamic_cast<FbmLevelControl*>(Level());
}
void HallsHead::OnShow() {
    const FbmLevelControl* lair = Lair();
    GetNode().SetActive(lair != nullptr);
    if (!lair) return;
    subTitle.SetTerm("Common/Difficulty", fmt::format(" {}", lair->Difficulty));
    if (waves_) waves_->Hide();
    waves_ = ShowItem<WaveBar>(EnumItem::WaveBar, waveBarNode);
    if (waves_) waves_->SetWaveCount(lair->WaveCount());
    fights_ = false;
    OpenUIForm(EnumUIForm::DungeonsFight, lair->Team().MainTowerId());
}
void HallsHead::OnUpdate(FrameTime) {
    const FbmLevelControl* lair = Lair();
    if (!lair || !waves_) return;
    const bool fights = lair->State() == DungeonsGameState::Combat;
    if (std::exchange(fights_, fights) == fights || !fights) return;  // the next hall counts once the slime is there
    waves_->SetCurrentWave(lair->CurrentWaveIndex());
    waves_->SetCurrentWaveCombat();
}

}  // namespace kelvrax
