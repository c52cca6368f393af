#include "battle/shown/BossIncoming.h"

#include "engine/motion/Tween.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float Seconds = 2.1f;  // the boss comes 0.1 later

}  // namespace

void BossIncoming::OnShow() {
    EntityLogicEx::OnShow();
    PlaySound(EnumSound::tf_Bossincoming);
    GetNode().SetScale(1.6f);
    engine::Tween::Scale(GetNode(), 1, 0.25f).SetRealTime();
    DoDelay(
        Seconds - 0.3f, [this] { engine::Tween::Fade(GetNode(), 0, 0.3f).SetRealTime(); }, 0, {}, true);
    DoDelay(
        Seconds, [this] { Hide(); }, 0, {}, true);
}

}  // namespace kelvrax
