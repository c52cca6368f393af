#include "battle/results/ResultReport.h"

#include "battle/LevelControl.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/talents/TalentSummary.h"
#include "data/player/Worlds.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/tables/rows/EquipmentRows.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

std::string Rewards(LevelControl& level, int moreCoins) {
    const std::string loot = LootText(level.Won());
    const int coins = level.Purse().CoinNum + level.Purse().MonthlyCardCoinNum + moreCoins;
    return fmt::format("soft:{}{}", coins, loot.empty() ? "/" : loot);
}

}  // namespace

std::string LootText(const BattleRewardItem& won) {
    std::string loot;
    for (const auto& [material, count] : won.Materials)
        loot += fmt::format("/{}:{}", AppMetricaDataManager::getPropNameStr(material), count);
    for (const DRSettingEquipmentQuality* piece : won.Equips)
        loot += fmt::format("/{}:1", AppMetricaDataManager::getEquipNameStr(piece->EquipmentId));
    return loot;
}

void TellResult(LevelControl& level, const ResultAnswer& answer) {
    FirstFight::Answered();
    const int world = level.CurrentWorldId;
    const GameWorldData* row = GetData<DataGameWorld>().getGameWorldData(world);
    AppMetricaUtility::Parameters result{{"chapter_number", world},
                                         {"level_number", MemberDataManager::GetGameWorldDto(world).GameCount},
                                         {"level_name", row ? StringUtility::CamelCaseToSnakeCase(row->WorldName) : ""},
                                         {"last_wave", answer.wave}};
    for (const auto& part : GetSlimeInfo(level.Talents().Team()))
        if (part.first == "slime_id") result.push_back(part);
    result.insert(result.end(), {{"result", answer.result},
                                 {"reward", Rewards(level, answer.moreCoins)},
                                 {"is_record", answer.isRecord},
                                 {"multipyer_reward", answer.multiplier}});
    ReportEvent("result_window", result);
}

void FirstFight::Over() {
    if (ShowTur) ReportEvent("tutorial", {{"step_name", "04_finish_level"}, {"step_number", 4}});
}
void FirstFight::Answered() {
    if (std::exchange(ShowTur, false)) ReportEvent("tutorial", {{"step_name", "05_result_window"}, {"step_number", 5}});
}

}  // namespace kelvrax
