/*
 * Answers two questions about a talent id, one from the talent table and one from a module's
 * release state; neither asks whether the player owns it.
 */
#include "data/player/talents/EffectiveTalents.h"

#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/heroes/DataTalents.h"

namespace kelvrax::TalentService {

bool IsTalentEffective(int talentId) {
    return GetData<DataTalents>().GetTalentsInfoById(talentId) != nullptr;
}

bool IsTalentRestricted(int talentId) {
    constexpr int GrievousWound = 1070;
    return talentId == GrievousWound && !RestrictedModuleReleaseController::IsRelease("GrievousWound");
}

}  // namespace kelvrax::TalentService
