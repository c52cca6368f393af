// Bursts on a boss that was hit. It is shown once, on the boss, and plays anew with each hit:
//   ShowBuffEffectItemEx("HitBoss", EnumItem::HitBoss, HarmPoint());
#pragma once

#include "engine/app/View.h"

namespace kelvrax {

class ItemHitBoss final : public engine::View {
public:
    void DoPlay();

private:
    void OnShow() override { DoPlay(); }
};

using ItemHitAlchemicalEffect = ItemHitBoss;

}  // namespace kelvrax
