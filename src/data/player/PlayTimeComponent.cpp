// Counts how long the player has played in all, to the minute.
#include "data/player/MemberInfo.h"
#include "engine/app/Session.h"
#include "framework/PlayerWork.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

class PlayTimeComponent : public engine::Singleton<PlayTimeComponent> {
public:
    void Update(float real) {
        constexpr float Pause = 1;  // a frame that long was none: the game slept
        if (real >= Pause) return;
        seconds_ += real;
        if (seconds_ < 60) return;
        seconds_ -= 60;
        StoreNowOrLater([] { MemberInfo::Change([](MemberInfoDto& member) { member.PlayTimeTotal += 60; }); });
    }

private:
    float seconds_ = 0;  // not stored yet
};

const bool ticking = PlayerWork::Add([](engine::FrameTime frame) { PlayTimeComponent::Instance().Update(frame.real); });

}  // namespace
}  // namespace kelvrax
