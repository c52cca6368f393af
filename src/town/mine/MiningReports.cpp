/*
 * Sends the mine's statistics event, adding the player's depth and the balances of the three tools
 * to the caller's action and slime.
 */
#include "town/mine/MiningReports.h"

#include "data/player/materials/MaterialDataManager.h"
#include "data/player/mine/MineRecords.h"
#include "framework/AppMetricaUtility.h"

namespace kelvrax {

void mine_treasure(const std::string& action, const std::string& slime) {
    // Without a depth record 0 is reported. The balances are those at the moment of the call.
    const OreDeepDto* depth = MineDepth();
    ReportEvent("mine_treasure",
                {{"action", action},
                 {"slime_id", slime},
                 {"depth", depth ? depth->CurrentLineDeep : 0},
                 {"pickaxe_balance", MaterialDataManager::GetMaterialCount(EnumMaterial::OreIronPickaxe)},
                 {"drill_balance", MaterialDataManager::GetMaterialCount(EnumMaterial::OreSuperDrill)},
                 {"bomb_balance", MaterialDataManager::GetMaterialCount(EnumMaterial::OreSuperBomb)}});
}

}  // namespace kelvrax
