// What the statistics hear of the blacksmith.
#pragma once

#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/EquipDismantleController.h"
#include "data/tables/equipment/DataSettingEquipForgeLoader.h"

namespace kelvrax::SmithReports {

void Forged(int material, const EquipForgeConsumedDto& cost, const EquipList& made);  // cost: of all of them
void Dismantled(const EquipList& used, const EquipDismantleResult& result);

}  // namespace kelvrax::SmithReports
