/*
 * Links a battle of the league with the player's stored data: it answers what the season lets
 * count, and it hands the start, the waves and the end of a run to ChampionController. It keeps no
 * state of its own. Reach builds a fresh snapshot of the run for each wave it is told of, and
 * TakeTalents uses up the snapshot of an interrupted run.
 */
#include "modes/league/ChampionRecords.h"

#include "battle/LevelControl.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/worldeffects/season/WorldEffectChampion.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "modes/league/ChampionController.h"
#include "modes/league/ChampionSummary.h"

namespace kelvrax::ChampionRecords {

bool HelpsTenacity() {
    const SeasonTimeInfoDto* season = ChampionController::Current();
    return season && season->hasCriticalResistance == 1;
}
bool Counts(FortressLayer layer) {
    const SeasonTimeInfoDto* season = ChampionController::Current();
    if (!season) return true;
    if (layer == FortressLayer::Town) return !season->PropertyEnabled(SchedulePropertyEnum::DisableHolyPermBuff);
    if (layer == FortressLayer::TownForAWhile)
        return !season->PropertyEnabled(SchedulePropertyEnum::DisableHolyTmpBuff) &&
               !ChampionController::IgnoreTmpBuff();
    return true;
}
// Without a current season the answer is false.
bool IsOver() {  // the next season may have begun already
    return ChampionController::Current() &&
           (!ChampionController::InGroup() ||
            ServerTimeComponent::GetServerTimeTotalSeconds() > static_cast<double>(ChampionController::PlayEndSec()));
}

void Begin(ChampionStartModeEnum mode, int wavesBefore) {
    if (mode == ChampionStartModeEnum::Test) return;
    ChampionController::SetStartSuccess(mode, wavesBefore);
}
std::map<int, int> TakeTalents() {
    const ChampionRecordDo* run = ChampionController::GetRecordData();
    if (!run) return {};
    // The levels are copied out first, because run points into the record that the next call
    // deletes.
    std::map<int, int> talents(run->DicUpgradeCount.begin(), run->DicUpgradeCount.end());
    ChampionController::DeleteRecordGameData();
    return talents;
}

void Reach(const LevelControl& level, ChampionStartModeEnum mode, int waveIndex, int bestWave) {
    ChampionRecordDo run{.MaxWave = bestWave, .SilverCount = level.Purse().SilverNum};
    for (const GameTalentDto& talent : level.Talents().Shop().GetDicGameTalentByTowerId(level.Team().MainTowerId()))
        run.DicUpgradeCount.emplace(talent.Talent->Id, talent.upgradeCount);
    run.SlimeIds.assign(level.Team().TowerIdList().begin(), level.Team().TowerIdList().end());
    if (const auto* rules = dynamic_cast<const WorldEffectChampion*>(&level.World()))
        run.EffectData = rules->GetStatusData();
    // The function holds level by reference. That holds because RecordWave calls it before
    // returning, if at all, and doesn't keep it for the deferred storing.
    ChampionController::RecordWave(mode, waveIndex, std::move(run), [&level, waveIndex] {
        return ChampionSummaryHandler::GetChampionSummary(waveIndex, level);
    });
}
void End() {
    StoreNowOrLater([] { ChampionController::SetSettled(); });
}

}  // namespace kelvrax::ChampionRecords
