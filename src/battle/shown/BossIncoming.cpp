#include "battle/shown/BossIncoming.h"

#include "engine/motion/Sequence.h"
#include "framework/AdapterComponent.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float Seconds = 2.1f;  // the boss comes 0.1 later
constexpr float Height = 6, HeightOnWideScreens = 3.85f;

}  // namespace

void BossIncoming::OnShow() {
    EntityLogicEx::OnShow();
    PlaySound(EnumSound::tf_Bossincoming);
    GetNode().SetPosition({0, AdapterComponent::IsShowBlackFrame() ? HeightOnWideScreens : Height});
    GetNode().SetScale(1.6f);
    engine::Sequence::New()
        .Append(engine::Tween::Scale(GetNode(), 1, 0.25f))
        .Insert(Seconds - 0.3f, engine::Tween::Fade(GetNode(), 0, 0.3f))
        .SetRealTime()
        .SetTarget(GetNode())
        .OnDone([this] { Hide(); });
}

}  // namespace kelvrax
