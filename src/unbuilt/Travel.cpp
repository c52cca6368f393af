// Until travels are there, their icon leads to what auto-battles have won.
#include "data/player/store/AutoBattleCards.h"
#include "ui/OpenUIForm.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

class AutoBattleUnlockHandler final : public SpecialUnlockHandler {
    void Refresh(HomeIconButton& icon) override {
        icon.SetTip(!AutoBattleCardDataManager::GetToClaimRewards().empty());
    }
    bool PreOpenForm(HomeIconButton&, bool) override {
        OpenUIForm(EnumUIForm::AutoBattleReward);
        return false;
    }
};
REGISTER_HOME_ICON(AutoBattleUnlockHandler, "Common", 59);

}  // namespace
}  // namespace kelvrax
