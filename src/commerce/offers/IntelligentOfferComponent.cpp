// Asks every two minutes for new personal offers, while nobody fights, and when a new day may have brought some.
#include "battle/IProcedureSceneBase.h"
#include "commerce/offers/IntelligentOfferController.h"
#include "engine/app/Procedure.h"
#include "framework/CrossDayComponent.h"
#include "framework/PlayerWork.h"
#include "home/tabs/HomeBottomTab.h"

namespace kelvrax {
namespace {

class IntelligentOfferComponent : public engine::Singleton<IntelligentOfferComponent> {
public:
    void Update(float dt) {
        const bool busy = engine::Procedure::CurrentAs<IProcedureSceneBase>() ||
                          engine::Procedure::CurrentName() == "ProcedureSlimeExpedition";
        if (busy) return;
        untilPoll_ -= dt;
        if (untilPoll_ > 0 || !routines_.Empty()) return;
        untilPoll_ = Interval;
        routines_.Start(Poll());
    }

private:
    static constexpr float Interval = 120;

    void InitData() override {
        CrossDayComponent::Instance().AddCrossDayAction("personal offers", [this] { untilPoll_ = 0; });
    }
    // Who is at home hears of a new one there.
    static engine::Task<> Poll() {
        const bool isKnown = co_await IntelligentOfferController::LoadRemoteIntelligentOfferInfo();
        if (isKnown && HomeBottomTab::IsAtHomeTab() && !IntelligentOfferController::GetLockActiveOffers().empty())
            HomeBottomTab::DecideUnlockModel(false, false, false, false);
    }

    float untilPoll_ = Interval;
    engine::Routines routines_;
};
const bool ticking =
    PlayerWork::Add([](engine::FrameTime frame) { IntelligentOfferComponent::Instance().Update(frame.dt); });

}  // namespace
}  // namespace kelvrax
