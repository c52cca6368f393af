// At which wave a run of the league begins that an express ticket pays for: from the fifth to the best of the season.
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "modes/league/ChampionController.h"
#include "modes/league/LeagueForms.h"
#include "ui/Form.h"
#include "ui/Stepper.h"
#include "ui/items/CommonItem.h"

namespace kelvrax {
namespace {

class UseQuickTicket final : public Form<WaveChoice> {
    UI_NODE(List<CommonItemData>, itemParentObj);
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
        const CommonItemData tickets{.MaterialId = EnumMaterial::ExpressTicket,
                                     .RewardNumShow = true,
                                     .RewardNum = MaterialDataManager::GetMaterialCount(EnumMaterial::ExpressTicket)};
        itemParentObj.Show(std::vector{tickets});
        const int best = ChampionController::GetMaxWave();
        stepper.Start(best, ChampionController::QuickStartReducedWave, best);
    }
};
REGISTER_FORM(UseQuickTicket);

}  // namespace
}  // namespace kelvrax
