#include "data/player/equipment/EquipController.h"

#include "data/player/Value.h"
#include "data/player/talents/FortressSource.h"
#include "data/tables/equipment/DataSettingEquipLv.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

const Value<std::map<int, int>> PartLevels{"equip.part.level"};

}  // namespace

int EquipController::GetEquipPartevelByQuality(int partId, int equipmentQualityId) {
    const auto levels = PartLevels.Get();
    const auto level = levels.find(partId);
    return level == levels.end() ? 1 : std::min(level->second, DataSettingEquipLv::FindMaxLevel(equipmentQualityId));
}

void EquipController::SaveEquipPartLevel(int partId, int level) {
    DBComponent::Together([=] {
        PartLevels.Change([=](std::map<int, int>& levels) { levels[partId] = level; });
        TellOfStrength();
    });
}

}  // namespace kelvrax
