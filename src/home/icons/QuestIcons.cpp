#include "data/player/tasks/QuestController.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

class QuestUnlockHandler final : public SpecialUnlockHandler {
    void Refresh(HomeIconButton& icon) override { icon.SetTip(HasQuestReward()); }
};
REGISTER_HOME_ICON(QuestUnlockHandler, "Common", 6);

}  // namespace
}  // namespace kelvrax
