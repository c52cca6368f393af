#include "town/errands/ErrandWork.h"

#include <vector>

#include "data/player/Dots.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/CrossDayComponent.h"
#include "framework/PlayerWork.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

std::vector<const ErrandWork*>& All() {
    static std::vector<const ErrandWork*> works;
    return works;
}

void LookAtAll() {
    for (const ErrandWork* work : All()) work->Look();
    engine::Fire(DotsChanged{});
}

const StartStep days(StartTurn::Settling, "errands",
                     [] { CrossDayComponent::Instance().AddCrossDayAction("errands", LookAtAll); });

const bool looking = PlayerWork::Add([left = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Minute = 60;
    if ((left -= frame.real) > 0) return;
    left = Minute;
    LookAtAll();
});

}  // namespace

ErrandWork::ErrandWork(std::string name, std::function<void()> look) : name_(std::move(name)), look_(std::move(look)) {
    All().push_back(this);
}

void ErrandWork::Look() const {
    try {
        look_();
    } catch (const std::exception& error) {
        engine::Log::Exception("Nobody could look after the " + name_, error);
    }
}

}  // namespace kelvrax
