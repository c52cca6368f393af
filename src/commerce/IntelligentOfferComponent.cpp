// Asks every two minutes for new personal offers, while nobody fights.
#include "battle/IProcedureSceneBase.h"
#include "commerce/IntelligentOfferController.h"
#include "engine/app/Procedure.h"
#include "engine/app/Session.h"
#include "framework/PlayerWork.h"

namespace kelvrax {
namespace {

// Counts down in frames outside battles and the slime expedition and starts a poll at zero, the
// first one after a full interval.
class IntelligentOfferComponent : public engine::Singleton<IntelligentOfferComponent> {
public:
    void Update(float dt) {
        const bool busy = engine::Procedure::CurrentAs<IProcedureSceneBase>() ||
                          engine::Procedure::CurrentName() == "ProcedureSlimeExpedition";
        // The countdown stands still meanwhile and goes on afterwards where it stopped.
        if (busy) return;
        untilPoll_ -= dt;
        // A poll that still runs holds back the next, so two never overlap.
        if (untilPoll_ > 0 || !routines_.Empty()) return;
        untilPoll_ = Interval;
        routines_.Start(Poll());
    }

private:
    static constexpr float Interval = 120;
    static engine::Task<> Poll() { co_await IntelligentOfferController::LoadRemoteIntelligentOfferInfo(); }

    float untilPoll_ = Interval;
    engine::Routines routines_;
};
// A constant just so that the registration runs when the program starts.
const bool ticking =
    PlayerWork::Add([](engine::FrameTime frame) { IntelligentOfferComponent::Instance().Update(frame.dt); });

}  // namespace
}  // namespace kelvrax
