// What sweeps have brought. It is the player's already; an advert brings it once more.
#include "battle/results/ClaimAgain.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/params/BattleParams.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

class CongratulateSweep final : public Form<UICongratulateSweepParam> {
    UI_NODE(List<RewardsDto>, objList);
    UI_NODE(Button, btnGet);
    UI_NODE(Button, btnGet2);

    void OnInit() override {
        Click(btnGet, &CongratulateSweep::OnCloseClick);
        Click(btnGet2, &CongratulateSweep::Again);
    }
    void OnOpen() override {
        PlaySound(EnumSound::tf_getreward);
        objList.Clear();
        // The advert is offered only if there is something to bring once more.
        OfferAgain(*this, !Param().RewardsDtos.empty());
        // The list is filled in a step of the reveal; clearing it above keeps old entries from
        // showing until then.
        const auto fill = [this] { objList.Show(Param().RewardsDtos); };
        RevealInSteps(*this, {{5, "title1"}, {8, "", fill}, {20, "getLayout"}});
    }
    // Without a fully earned advert the window stays open. The action is copied before Close, so
    // that it doesn't depend on the form's parameters afterwards.
    Task<> Again() {
        const bool earned = co_await WatchForAgain();
        if (!earned) co_return;
        const auto claim = Param().Action;
        Close();
        if (claim) claim();
    }
};
REGISTER_FORM(CongratulateSweep);

}  // namespace
}  // namespace kelvrax
