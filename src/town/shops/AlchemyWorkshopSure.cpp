// Asks how often a recipe is to be made, and makes it.
#include "data/player/materials/Wallet.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "framework/text/NumberUtil.h"
#include "town/shops/AlchemyForms.h"
#include "ui/Form.h"
#include "ui/Stepper.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Lets the player set how often a recipe is made, shows what that number spends and brings, and
// places the order. Opening sets the stepper's range, and each change of the stepper recomputes
// the totals. Confirming waits for the result and calls done in either case; then the form closes
// and shows the rewards, or stays open and tells what is missing.
class AlchemyWorkshopSure final : public Form<AlchemyChoice> {
    UI_NODE(List<RewardsDto>, sqspTF);
    UI_NODE(List<RewardsDto>, toSqspObj);
    UI_NODE(Label, leftNumTmp);
    UI_NODE(Label, rightNumTmp);
    UI_NODE(Node, suipianTF);
    UI_NODE(Label, suipianCount);
    UI_NODE(Stepper, stepper);
    UI_NODE(Button, btnConfirm);

    void OnInit() override {
        stepper.OnChange([this](int count) { RefreshNumUI(count); });
        Click(btnConfirm, &AlchemyWorkshopSure::Make);
    }
    void OnOpen() override {
        sqspTF.Show(std::vector{WithoutNumber(SourceOf(Param()))});
        toSqspObj.Show(std::vector{WithoutNumber(AlchemyController::GetAlchemyReward(*Param().recipe))});
        ShowItem(GetData<DataMaterials>().GetMaterial(Param().material)->NoBgIconAssertId, suipianTF);
        StartNumber();
    }
    // Takes the reward by value, so only the copy loses its count.
    static RewardsDto WithoutNumber(RewardsDto reward) {
        reward.SetCount(0);
        return reward;
    }
    void StartNumber() {
        const int most = AlchemyController::GetAlchemyMaxNum(*Param().recipe, Param().material);
        // If 5 can be made, the range is 1 to 5. If none can, it is 0 to 0 and the button is
        // disabled.
        const int least = std::min(most, 1);
        btnConfirm.SetInteractable(most > 0);
        stepper.Start(least, least, most);
    }
    void RefreshNumUI(int count) {
        // At 10 shards an exchange, a count of 3 shows 30 spent.
        const int spent = Param().recipe->Row->FragmentMaterialCount * count;
        leftNumTmp.SetText(std::to_string(spent));
        rightNumTmp.SetText(std::to_string(AlchemyController::GetAlchemyReward(*Param().recipe).GetCount() * count));
        const auto held = static_cast<double>(Wallet::Balance(Param().material));
        suipianCount.SetText(fmt::format("{}/{}", spent, NumberUtil::Short(held)));
    }
    Task<> Make() {
        // Copies the parameter, so recipe, material and callback stay usable after the wait below.
        const auto [recipe, material, done] = Param();
        const int count = stepper.Value();
        std::vector<RewardsDto> made;
        {
            // Lives in its own block, so the waiting sign ends before any dialog opens.
            const NetWait wait(0.5f);
            made = co_await AlchemyController::AlchemyWork(recipe, material, count);
        }
        // Runs after a failure too, so that the line behind this form is redrawn either way.
        done(material);
        if (made.empty()) {
            // Priced for the count that was asked for, not for the one to which StartNumber resets
            // the stepper.
            const std::vector<Price> cost = AlchemyController::CostOf(*recipe, material, count);
            StartNumber();
            if (const Price* missing = FindMissing(cost)) co_return TellMissing(missing->material);
            co_return ShowNoAnswer();
        }
        Close("get");
        ShowRewards(made);
    }
};
REGISTER_FORM(AlchemyWorkshopSure);

}  // namespace
}  // namespace kelvrax
