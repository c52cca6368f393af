#include "home/icons/HomeIconButton.h"
#include "home/icons/SpecialUnlockHandler.h"
#include "home/quests/QuestController.h"

namespace kelvrax {
namespace {

class QuestUnlockHandler final : public SpecialUnlockHandler {
    void Refresh(HomeIconButton& icon) override { icon.SetTip(HasQuestReward()); }
};
REGISTER_HOME_ICON(QuestUnlockHandler, "Common", 6);

}  // namespace
}  // namespace kelvrax
