/*
 * Keeps the registry of red dots and decides when their conditions have to be asked anew. Every
 * Dot registers itself, and Ask keeps its last answer for as long as the counter changes stands
 * still. DotChanges listens to the events that may alter an answer and gathers them into one Told,
 * which raises the counter before PlayerChangedEventArgs goes out, so screens that hear it get
 * fresh answers.
 */
#include "data/player/Dots.h"

#include <algorithm>
#include <vector>

#include "data/player/events/EventRun.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "engine/base/Log.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/CountEvents.h"
#include "framework/events/PurchaseEvents.h"

namespace kelvrax {
namespace {

// Local to the function, so it exists before the first Dot of any source file registers and
// outlives static ones.
std::vector<const Dot*>& Dots() {
    static std::vector<const Dot*> all;
    return all;
}

std::int64_t changes = 0;

class DotChanges : public engine::Singleton<DotChanges> {
    void InitData() override {
        ++changes;  // another player
        Hear<DotsChanged>();
        Hear<MaterialChangedEventArgs>();
        Hear<MaterialFlowEventArgs>();
        Hear<PurchaseCommonEventArgs>();
        Hear<GiftBuySuccessEventArgs>();
        Hear<BossChallengeTicketsChangeArgs>();
        Hear<RunEventArgs>();
        Hear<NewDayEventArgs>();
        told_ = engine::Events::Subscribe<Told>([this](const Told&) {
            // Cleared before the listeners run: a change that they cause themselves is told in
            // another round.
            telling_ = false;
            ++changes;
            engine::FireNow(PlayerChangedEventArgs{});
        });
    }

    // What changes in one frame is told once, behind all of it.
    struct Told {};
    template <class E>
    void Hear() {
        heard_.push_back(engine::Events::Subscribe<E>([this](const E&) {
            if (!std::exchange(telling_, true)) engine::Fire(Told{});
        }));
    }

    std::vector<engine::Subscription> heard_;
    engine::Subscription told_;
    bool telling_ = false;
};

}  // namespace

Dot::Dot(std::string name, std::function<bool()> isDue) : name_(std::move(name)), isDue_(std::move(isDue)) {
    Dots().push_back(this);
}
Dot::~Dot() {
    std::erase(Dots(), this);
}

void Dot::Watch() {
    DotChanges::Instance();
}

bool Dot::Ask() const {
    Watch();
    // With asked_ at 4 and changes at 5 the condition runs; at 5 and 5 the kept answer is
    // returned.
    if (std::exchange(asked_, changes) == changes) return due_;
    try {
        due_ = isDue_();
    } catch (const std::exception& error) {  // the others go on
        engine::Log::Exception("Can't tell whether there is something to do in " + name_, error);
        due_ = false;
    }
    return due_;
}

bool Dot::IsDue(std::string_view name) {
    // "guild" covers "guild" and "guild.quests", not "guildhall". Conditions must not create or
    // destroy a Dot, as the list is being walked.
    return std::ranges::any_of(Dots(), [name](const Dot* dot) {
        const std::string& own = dot->name_;
        const bool isBelow = own.starts_with(name) && (own.size() == name.size() || own[name.size()] == '.');
        return isBelow && dot->Ask();
    });
}

}  // namespace kelvrax
