#include "battle/screens/ChargeCutIn.h"

#include "battle/controls/GameSkillCastControl.h"
#include "battle/waves/WorldWaveControl.h"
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
        if (!Level()->Paused() && !Level()->IsGameOver() && Shows(cast)) Run(Charge(cast.TowerId));
    });
}

// Against a giant with each cast, in a raid with those by hand, in the lair with the first. Not for artifacts
bool ChargeCutIn::Shows(const SkillCastEventArgs& cast) {
    const LevelControl& level = *Level();
    const SkillCast* own = level.Casts().GetSlimeSkillBtnItem(cast.TowerId);
    if (!own || own->SkillId != cast.SkillId) return false;
    if (level.GetGameMode() == GameMode::GuildRaid)  // it ends a frame after the cast that has killed its boss
        return !level.Casts().IsSwitchSkillSlime() && level.Waves().CurrentWaveEnemyControl().GetBoss();
    return seen_.insert(cast.TowerId).second || level.GetGameMode() == GameMode::BossChallenge;
}

Task<> ChargeCutIn::Charge(int towerId) {
    Level()->Pause();
    Markup::Set(chargeSlime, "src", PictureOfSlime(towerId));
    GetNode().SetActive(true);
    chargeSlime.SetScale(0.6f);
    Tweens().Register(engine::Tween::Scale(chargeSlime, 1, ChargeGrows).SetEase(engine::Ease::OutBack));
    Tweens().Register(engine::Tween::Rotate(chargeLight, chargeLight.Angle() + 60, ChargeSeconds));
    co_await engine::Seconds(ChargeSeconds);
    GetNode().SetActive(false);
    LevelControl* level = Level();
    if (level && !level->IsGameOver()) level->Resume();
}

}  // namespace kelvrax
