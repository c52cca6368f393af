// A set of relics that makes slimes stronger with each battle of a chapter that the player has fought with it.
#pragma once

#include <optional>

#include "data/player/Value.h"

namespace kelvrax {

struct DRRelicSetEffectConfig;
struct Loadout;

namespace NatureGrimoire {

inline const Value<int> Battles{"relic.natureGrimoire.chapter.bt."};

struct Bonus {
    int AtkBonus = 0, HpBonus = 0;        // after the battles so far
    int AtkMaxBonus = 0, HpMaxBonus = 0;  // after enough of them
};
Bonus GetBonus(const Loadout& loadout);
std::optional<Bonus> GetBonusOf(const DRRelicSetEffectConfig& effect, int battles);  // none: another set's effect

// A battle of a chapter is over, won or lost. False: the set isn't complete, and nothing was counted.
bool TryIncreaseBattleCount(const Loadout& loadout);

}  // namespace NatureGrimoire
}  // namespace kelvrax
