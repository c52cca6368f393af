// What complete sets of relics do for whoever wears them.
#pragma once

namespace kelvrax {

struct DRRelicSetEffectConfig;
struct Loadout;

namespace RelicSets {

// It must be complete, and its lowest star counts. Null: nothing.
const DRRelicSetEffectConfig* GetActiveSetEffect(const Loadout& loadout, int setId);

}  // namespace RelicSets
}  // namespace kelvrax
