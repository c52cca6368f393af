// What a hero does for each one of its team as long as it stands, or for the whole battle if it hears Always. Who
// rises has it anew.
#pragma once

#include "battle/perks/Perk.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {

class ForTeam : public Perk {
protected:
    virtual void Help(EntityTower& tower) = 0;

    Hears Whom() const override { return Hears::All; }
    void OnStart() override {
        EachSlime([this](EntityTower& tower) { Help(tower); });
    }
    void OnRise(EntityTower& tower) override {
        if (!tower.IsSeal) Help(tower);
    }
};

}  // namespace kelvrax
