// Which talents count. Blessings and presets of older versions may still name others.
#pragma once

namespace kelvrax::TalentService {

bool IsTalentEffective(int talentId);   // the game still has it
bool IsTalentRestricted(int talentId);  // it belongs to what isn't released yet

}  // namespace kelvrax::TalentService
