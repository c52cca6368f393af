// Cards out of the bag that make the game five times as fast for a while.
#include "data/EnumMaterial.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/materials/MaterialsController.h"
#include "framework/storage/DBComponent.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

class SpeedCards final : public MaterialUse {
    bool Takes(int materialId) const override {
        return materialId == EnumMaterial::X5SpeedOneDay || materialId == EnumMaterial::X5SpeedOneHour;
    }
    bool Use(int materialId, const AppMetricaDataDto&) const override {
        constexpr std::int64_t hour = 3600;
        MemberDataManager::AddSlimeTown5xSpeedTime(materialId == EnumMaterial::X5SpeedOneDay ? 24 * hour : hour);
        DBComponent::AfterCommit([] { ShowTip("Used successfully."); });
        return true;
    }
};
REGISTER_INSTANCE(MaterialUse, SpeedCards);

}  // namespace
}  // namespace kelvrax
