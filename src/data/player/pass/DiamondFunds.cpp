/*
 * Measures how far the player has come in each diamond fund: the sum of the talent levels, the
 * passed chapters of three difficulties, or a dungeon's best difficulty. Only the talent figure
 * has a peak in FundSave, raised by RefreshMaxTalentLevel, which also runs as a start step.
 */
#include "data/player/pass/DiamondFunds.h"

#include "data/player/Worlds.h"
#include "data/player/profile/ProgressRecords.h"
#include "data/player/talents/Talents.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "framework/StartStep.h"

namespace kelvrax::DiamondFunds {
namespace {

constexpr int DragonLairDungeonId = 1;

const StartStep talents(StartTurn::Member, "the talent fund", RefreshMaxTalentLevel);

}  // namespace

void RefreshMaxTalentLevel() {
    // GetProgress already takes in the saved peak, so this can't lower it; an equal value spares a
    // write.
    const int most = GetProgress(DiamondFundType::Talent);
    if (most > FundSave.Get().MaxTotalTalentLevel)
        FundSave.Change([most](DiamondFundSaveData& save) { save.MaxTotalTalentLevel = most; });
}

int GetPassedChapterCount(const std::string& difficulty) {
    const GameWorldDto* world = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(difficulty);
    if (!world) return 0;
    const int chapter = world->RealWorldId >= 1 ? world->RealWorldId : world->WorldId;
    const int last = GetData<DataWorldLevel>().GetMaxWave(world->WorldId);
    // A world without waves in the table never counts as passed. In chapter 5, wave 30 of 50 gives
    // 4 and wave 50 gives 5.
    const bool isPassed = last >= 1 && world->MaxWave >= last;
    return isPassed ? chapter : std::max(chapter - 1, 0);
}

int GetProgress(DiamondFundType fund) {
    switch (fund) {
        case DiamondFundType::Talent: {
            int total = 0;
            for (const auto& [id, talent] : MemberDataManager::Talents::All()) total += talent.TalentLevel;
            // With a saved peak of 55, talents reset to 10 levels still give 55.
            return std::max(total, FundSave.Get().MaxTotalTalentLevel);
        }
        case DiamondFundType::Chapter:
            return GetPassedChapterCount("Normal") + GetPassedChapterCount("Hard") + GetPassedChapterCount("Hell");
        case DiamondFundType::DragonLair:
            return MemberDungeons::Find(DragonLairDungeonId).MaxPassDifficulty;
    }
    return 0;
}

}  // namespace kelvrax::DiamondFunds
