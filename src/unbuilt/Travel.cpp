// Until travels are there, their icon leads to what auto-battles have won.
#include "ui/OpenUIForm.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

class AutoBattleUnlockHandler final : public SpecialUnlockHandler {
    std::string DotName() const override { return "autoBattle"; }
    bool PreOpenForm(HomeIconButton&, bool) override {
        OpenUIForm(EnumUIForm::AutoBattleReward);
        return false;
    }
};
REGISTER_HOME_ICON(AutoBattleUnlockHandler, "Common", 59);

}  // namespace
}  // namespace kelvrax
