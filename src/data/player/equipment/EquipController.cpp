#include "data/player/equipment/EquipController.h"

#include "data/player/Value.h"
#include "data/tables/equipment/DataSettingEquipLv.h"

namespace kelvrax {
namespace {

const Value<std::map<int, int>> PartLevels{"equip.part.level"};

}  // namespace

int EquipController::GetEquipPartevelByQuality(int partId, int equipmentQualityId) {
    const auto levels = PartLevels.Get();
    const auto level = levels.find(partId);
    return level == levels.end() ? 1 : std::min(level->second, DataSettingEquipLv::FindMaxLevel(equipmentQualityId));
}

}  // namespace kelvrax
