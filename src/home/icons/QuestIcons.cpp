/*
 * Makes the home icon registered under "Common", 6 due whenever HasQuestReward reports that a
 * quest reward waits to be taken.
 */
#include "data/player/tasks/QuestController.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

class QuestUnlockHandler final : public SpecialUnlockHandler {
    std::optional<bool> IsDue() const override { return HasQuestReward(); }
};
REGISTER_HOME_ICON(QuestUnlockHandler, "Common", 6);

}  // namespace
}  // namespace kelvrax
