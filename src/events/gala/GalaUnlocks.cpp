// The server hears once when the gala's fireworks and its island have begun for a player.
#include "data/player/gifts/ActivityRule.h"
#include "events/gala/GalaFireworkController.h"
#include "events/gala/GalaIslandController.h"
#include "framework/storage/DBComponent.h"
#include "store/GiftBagController.h"

namespace kelvrax {
namespace {

class GalaUnlocks final : public ActivityRule {
    bool Match(int id) const override {
        return id == GalaFireworkController::ActId || id == GalaIslandController::ActId;
    }
    void HandleActivityStarted(const GiftActivityVo& begun) const override {
        DBComponent::AfterCommit([id = begun.Id] { GiftBagController::SyncActUnlocked(id).Start(); });
    }
};
REGISTER_INSTANCE(ActivityRule, GalaUnlocks);

}  // namespace
}  // namespace kelvrax
