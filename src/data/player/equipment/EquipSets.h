// What sets of equipment change about a slime's numbers. Their effects in battle are perks.
#pragma once

#include "data/player/talents/Loadout.h"

namespace kelvrax::EquipSets {

// Some sets grow with their second best piece: 0 for EPIC, then LEGEND, MYTH, FANTASY and FANTASY2.
int QualityStep(const Loadout& loadout, int setId);

// Hunter: equipment gives more of what its levels are worth, by this share.
double GetHunterSetSelfPercent(const Loadout& loadout);
double RaiseWorn(double attribute, const Loadout& loadout);  // of a worn piece, by that

// Caster: skills are ready sooner, by this share of what they recharge beyond their own duration.
double GetCasterSetCdReduce(const Loadout& loadout);

// Guardianship: the seconds between two of its aegises, fewer for better pieces.
float GetAegisCd(const Loadout& loadout);

// Poseidon: attack out of health. It goes by the finished values, so it comes after all that raises them.
bool canExtraAttack(const Loadout& loadout);
float GetExtraAttackRatio(const Loadout& loadout, double healthMax, double selfAttack);  // to add; 0: nothing

}  // namespace kelvrax::EquipSets
