/*
 * Turns each row of the forge into its costs and a list of outcome rates, and finds the highest
 * level.
 */
#include "data/tables/equipment/DataSettingEquipForgeLoader.h"

namespace kelvrax {

SettingEquipForgeLvDto::SettingEquipForgeLvDto(const DRSettingEquipForgeLv& row)
    : ForgeLevel(row.Id),
      UpgradeExp(row.UpgradeExp),
      UpgradeCoin(row.UpgradeCoin),
      ForgeConsumed{row.ForgeCoin, row.ForgeFragment, row.ForgeMaterial} {
    using enum EquipmentQualityEnum;
    using enum EquipSuperEnum;
    Output = {{LEGEND, S, row.RateSLegend}, {EPIC, S, row.RateSEpic},   {LEGEND, None, row.RateLegend},
              {EPIC, None, row.RateEpic},   {RARE, None, row.RateRare}, {GOOD, None, row.RateGood}};
    // COMMON gets what the six rates leave of 1: if they add up to 0.4, it gets 0.6. Their sum has
    // to stay within 1, as nothing clamps the rest.
    double rest = 1;
    for (const EquipForgeRate& better : Output) rest -= better.Rate;
    Output.push_back({COMMON, None, rest});
}

int DataSettingEquipForgeLoader::MaxLv() const {
    // The rows may come in any order; an empty table gives 0.
    int best = 0;
    for (const SettingEquipForgeLvDto& level : levels_.All()) best = std::max(best, level.ForgeLevel);
    return best;
}

}  // namespace kelvrax
