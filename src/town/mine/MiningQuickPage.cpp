/*
 * Lets the player choose how many rows to dig at once, priced in iron pickaxes. Stepper and slider
 * follow each other: a change of the stepper moves the slider and reprices, a move of the slider
 * restarts the stepper at that value. Confirming waits for the mine's quick dig, closes the form
 * and hands the result to the opener's callback.
 */
#include "town/mine/MiningQuickPage.h"

#include "data/EnumMaterial.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/ui/Slider.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/Stepper.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

class MiningQuickPage final : public Form<OreQuickMiningData> {
    UI_NODE(List<RewardsDto>, rewardObj);
    UI_NODE(Stepper, stepper);
    UI_NODE(engine::Slider, slider);
    UI_NODE(Button, btnConfirm);
    UI_NODE(Button, btnGrey);
    UI_NODE(Button, goUnlockBtn);

    static constexpr int RowPrice = MiningClickerGameControl::QuickMiningIronPickaxeReduceCount;
    // Rounded down to whole rows and capped at 100: if a row cost 10, 57 pickaxes would pay for 5.
    static int Payable() { return std::min(MiningTool::Of(MiningToolEnum::IronPickaxe).Count() / RowPrice, 100); }
    // At least 1, so that slider and stepper keep a valid range when nothing can be paid.
    static int Most() { return std::max(Payable(), 1); }

    void OnInit() override {
        Click(btnConfirm, &MiningQuickPage::Dig);
        Click(btnGrey, [] { TellMissing(EnumMaterial::OreIronPickaxe); });
        Click(goUnlockBtn, [this] {
            Close();
            OpenUIForm(EnumUIForm::ExpeditionMonthlyCardCNS);
        });
        stepper.OnChange([this](int rows) {
            slider.Set(static_cast<float>(rows));
            rewardObj.Show(std::vector{RewardUtil::GetMaterialReward(EnumMaterial::OreIronPickaxe, rows * RowPrice)});
        });
        slider.SetChanged([this](float rows) { stepper.Start(static_cast<int>(rows), 1, Most()); });
    }

    void OnOpen() override {
        const bool isOpen = MemberDataManager::HasMiningPrivilege();
        goUnlockBtn.GetNode().SetActive(!isOpen);
        btnConfirm.GetNode().SetActive(isOpen && Payable() > 0);
        btnGrey.GetNode().SetActive(isOpen && Payable() == 0);
        slider.SetRange(1, static_cast<float>(Most()), true);
        stepper.Start(1, 1, Most());
    }

    Task<> Dig() {
        // A copy, as its callback is still called after Close().
        const OreQuickMiningData ask = Param();
        if (!ask.m_MiningClickerGameControl) co_return;
        std::optional<MiningClickerGameControl::Dug> dug;
        {
            // Lives only as long as this block, so the wait is over before the notice or Close()
            // below.
            const NetWait wait;
            dug = co_await ask.m_MiningClickerGameControl->DoQuickMining(stepper.Value());
        }
        // Without an answer the form stays open and the callback isn't called.
        if (!dug) co_return ShowNoAnswer();
        Close();
        ask.dug(*dug);
    }
};
REGISTER_FORM(MiningQuickPage);

}  // namespace
}  // namespace kelvrax
