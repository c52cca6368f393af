// The more heroes stand, the harder all of them hit one rank of enemies, also with what splashes. Base of what level
// 150 gives some heroes; each says how much every one of them adds.
#pragma once

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/Perk.h"

namespace kelvrax {

class TeamAgainst : public Perk {
protected:
    explicit TeamAgainst(float CombatTraits::*rate) : rate_(rate) {}
    virtual float Each() const = 0;

private:
    Hears Whom() const override { return Hears::All; }
    void OnStart() override {
        Count();
        AtEnd([this] { Set(0); });
    }
    void OnFall(EntityTower&) override { Count(); }
    void OnRise(EntityTower&) override { Count(); }
    void Count() { Set(Each() * static_cast<float>(Level().Towers().GetActiveTowerCount())); }
    void Set(float rate) {
        for (EntityTower* tower : Level().Towers().All()) tower->Combat().*rate_ = rate;
    }

    float CombatTraits::*const rate_;
};

}  // namespace kelvrax
