/*
 * Turns a battle's outcome into the parameters of one analytics event, and tells the last steps of
 * the tutorial. The level gives team, purse and loot, the answer gives what the player did with
 * the result, and toldAtTheEnd, while it is set, replaces chapter, name and number of games.
 * FirstFight keeps a flag from the explanation until the first result was answered.
 */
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

std::string LevelName(int world) {
    // A world without a row gives an empty name.
    const GameWorldData* row = GetData<DataGameWorld>().getGameWorldData(world);
    return row ? StringUtility::CamelCaseToSnakeCase(row->WorldName) : "";
}
// Materials come first with their counts, then each piece of equipment as one, so two equal pieces
// make two entries: "/a:5/b:1/b:1".
std::string LootReport(const BattleRewardItem& won) {
    std::string loot;
    for (const auto& [material, count] : won.Materials)
        loot += fmt::format("/{}:{}", AppMetricaDataManager::getPropNameStr(material), count);
    for (const DRSettingEquipmentQuality* piece : won.Equips)
        loot += fmt::format("/{}:1", AppMetricaDataManager::getEquipNameStr(piece->EquipmentId));
    return loot;
}

void TellResult(LevelControl& level, const ResultAnswer& answer) {
    // Told before the result itself, so the tutorial's step 5 precedes result_window.
    FirstFight::Answered();
    const int world = level.CurrentWorldId;
    const std::string loot = LootReport(level.Won());
    const int coins = level.Purse().CoinNum + level.Purse().MonthlyCardCoinNum + answer.moreCoins;
    const auto& outside = toldAtTheEnd;
    const int games = outside ? outside->games : MemberDataManager::GetGameWorldDto(world).GameCount;
    AppMetricaUtility::Parameters result{{"chapter_number", outside ? outside->chapter : world},
                                         {"level_number", games},
                                         {"level_name", outside ? outside->name : LevelName(world)},
                                         {"last_wave", answer.wave}};
    for (const auto& part : GetSlimeInfo(level.Talents().Team()))
        if (part.first == "slime_id") result.push_back(part);
    result.insert(result.end(), {{"result", answer.result},
                                 {"reward", fmt::format("soft:{}{}", coins, loot.empty() && !outside ? "/" : loot)},
                                 {"is_record", answer.isRecord},
                                 {"multipyer_reward", answer.multiplier}});
    ReportEvent("result_window", result);
}

void FirstFight::Over() {
    // The flag stays set here, because Answered still needs it for step 5.
    if (ShowTur) ReportEvent("tutorial", {{"step_name", "04_finish_level"}, {"step_number", 4}});
}
void FirstFight::Answered() {
    // Every result passes here; the exchange clears the flag, so the step is told once for each
    // explanation.
    if (std::exchange(ShowTur, false)) ReportEvent("tutorial", {{"step_name", "05_result_window"}, {"step_number", 5}});
}

}  // namespace kelvrax
