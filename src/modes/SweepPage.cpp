/*
 * Lets the player choose how many sweeps to do and shows the tickets that they cost. Stepper and
 * slider carry the same number and pass changes on to each other; the confirm button hands the
 * stepper's number to the offer's function.
 */
#include "modes/SweepPage.h"

#include <algorithm>

#include "data/player/rewards/RewardUtil.h"
#include "engine/ui/Slider.h"
#include "ui/Form.h"
#include "ui/Stepper.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

class SweepPage final : public Form<SweepOffer> {
    UI_NODE(List<RewardsDto>, rewardObj);
    UI_NODE(Stepper, stepper);
    UI_NODE(engine::Slider, slider);
    UI_NODE(Button, btnConfirm);
    UI_NODE(Button, btnGrey);

    void OnInit() override {
        Click(btnConfirm, [this] {
            // Function and number are copied out before Close, so that neither is read from a
            // closed form.
            const auto sweep = Param().sweep;
            const int times = stepper.Value();
            Close();
            sweep(times);
        });
        Click(btnGrey, [] { ShowTip("Not Enough Materials"); });
        stepper.OnChange([this](int times) {
            slider.Set(static_cast<float>(times));
            rewardObj.Show(std::vector{RewardUtil::GetMaterialReward(Param().ticket, times)});
        });
        slider.SetChanged([this](float times) { stepper.Start(static_cast<int>(times), 1, Most()); });
    }
    void OnOpen() override {
        const bool can = Param().attempts > 0;
        btnConfirm.GetNode().SetActive(can);
        btnGrey.GetNode().SetActive(!can);
        slider.SetRange(1, static_cast<float>(Most()), true);
        stepper.Start(1, 1, Most());
    }
    // From 1 to AtOnce: 4 attempts give 4, 25 give 10. None gives 1, which keeps the range valid
    // while the grey button is shown.
    int Most() const { return std::clamp(Param().attempts, 1, SweepOffer::AtOnce); }
};
REGISTER_FORM(SweepPage);

}  // namespace
}  // namespace kelvrax
