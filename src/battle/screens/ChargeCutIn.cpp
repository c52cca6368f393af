#include "battle/screens/ChargeCutIn.h"

#include "engine/motion/Tween.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

constexpr float ChargeSeconds = 1, ChargeGrows = 0.2f;

}  // namespace

void ChargeCutIn::OnShow() {
    seen_.clear();
    GetNode().SetActive(false);
    Hear<SkillCastEventArgs>([this](const SkillCastEventArgs& cast) {
        LevelControl& level = *Level();
        const bool isNew = seen_.insert(cast.TowerId).second;
        if ((isNew || level.GetGameMode() == GameMode::BossChallenge) && !level.Paused()) Run(Charge(cast.TowerId));
    });
}

Task<> ChargeCutIn::Charge(int towerId) {
    Level()->Pause();
    Markup::Set(chargeSlime, "src", PictureOfSlime(towerId));
    GetNode().SetActive(true);
    chargeSlime.SetScale(0.6f);
    Tweens().Register(engine::Tween::Scale(chargeSlime, 1, ChargeGrows).SetEase(engine::Ease::OutBack));
    Tweens().Register(engine::Tween::Rotate(chargeLight, 60, ChargeSeconds));
    co_await engine::Seconds(ChargeSeconds);
    GetNode().SetActive(false);
    LevelControl* level = Level();
    if (level && !level->IsGameOver()) level->Resume();
}

}  // namespace kelvrax
