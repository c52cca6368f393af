// At which wave a run of the league begins that an express ticket pays for: from the fifth to the best of the season.
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "modes/league/ChampionController.h"
#include "modes/league/LeagueForms.h"
#include "ui/Form.h"
#include "ui/Stepper.h"

namespace kelvrax {
namespace {

class UseQuickTicket final : public Form<WaveChoice> {
    UI_NODE(List<RewardsDto>, itemParentObj);
    UI_NODE(Stepper, stepper);
    UI_NODE(Button, btnConfirm);

    void OnInit() override {
        Click(btnConfirm, [this] {
            const auto chosen = Param().chosen;
            const int wave = stepper.Value();
            Close();
            chosen(wave);
        });
    }
    void OnOpen() override {
        constexpr int Ticket = EnumMaterial::ExpressTicket;
        itemParentObj.Show(
            std::vector{RewardUtil::GetMaterialReward(Ticket, MaterialDataManager::GetMaterialCount(Ticket))});
        const int best = ChampionController::GetMaxWave();
        stepper.Start(best, ChampionController::QuickStartReducedWave, best);
    }
};
REGISTER_FORM(UseQuickTicket);

}  // namespace
}  // namespace kelvrax
