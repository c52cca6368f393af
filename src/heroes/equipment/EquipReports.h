// What the statistics hear of the player's equipment.
#pragma once

#include "data/player/equipment/MemberEquipDto.h"
#include "data/player/equipment/MemberInscriptionDto.h"

namespace kelvrax {

void ReportWorn(const MemberEquipDto& piece);  // put on or taken off
void ReportLevelUp(const MemberEquipDto& piece, int levelBefore, int level);
void ReportMerge(const MemberEquipDto& before, const MemberEquipDto& merged);
void ReportMergeAll();

void ReportRune(const char* action, const MemberInscriptionDto& rune);  // embed, remove, refine
void ReportRuneMerge(const std::vector<MemberInscriptionDto>& used, const std::vector<MemberInscriptionDto>& made);

}  // namespace kelvrax
