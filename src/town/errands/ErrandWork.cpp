/*
 * Keeps a list of all ErrandWork objects, which enter themselves when constructed, and looks after
 * them together. A new day and a frame callback both lead to LookAtAll, which runs each look and
 * then has the dots asked again.
 */
#include "town/errands/ErrandWork.h"

#include <algorithm>
#include <vector>

#include "data/player/Dots.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "engine/device/Input.h"
#include "framework/CrossDayComponent.h"
#include "framework/PlayerWork.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

// A static inside a function exists from its first use, so works that are globals of other files
// can enter themselves in whatever order files are initialised.
std::vector<const ErrandWork*>& All() {
    static std::vector<const ErrandWork*> works;
    return works;
}

void LookAtAll() {
    for (const ErrandWork* work : All()) work->Look();
    engine::Fire(DotsChanged{});  // always: what time alone brings, like a free chest, is seen by it everywhere
}

const StartStep days(StartTurn::Settling, "errands",
                     [] { CrossDayComponent::Instance().AddCrossDayAction("errands", LookAtAll); });

const bool looking = PlayerWork::Add([second = 0.0f, seconds = 0](engine::FrameTime frame) mutable {
    // While a touch lasts, second stays at or below 0, so the look is tried again each frame and
    // happens once the finger is lifted.
    if ((second -= frame.real) > 0) return;
    if (!engine::Input::Touches().empty()) return;  // pages show themselves anew for it, and would lose the tap
    second = 1;
    constexpr int Minute = 60;
    const bool isDue = std::ranges::any_of(All(), &ErrandWork::IsDue);
    // The first round looks at once, as 0 % 60 is 0, then every 60th does.
    if (seconds++ % Minute == 0 || isDue) LookAtAll();
});

}  // namespace

ErrandWork::ErrandWork(std::string name, std::function<void()> look, std::function<bool()> isDue)
    : name_(std::move(name)), look_(std::move(look)), isDue_(std::move(isDue)) {
    // Stores the address, so a work has to live as long as the program.
    All().push_back(this);
}

void ErrandWork::Look() const {
    // One work that throws is logged and doesn't keep the others from their turn.
    try {
        look_();
    } catch (const std::exception& error) {
        engine::Log::Exception("Nobody could look after the " + name_, error);
    }
}

}  // namespace kelvrax
