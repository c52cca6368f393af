// Poseidon: attack out of health, which is a number (EquipSets). With four pieces a wave throws all enemies back when a
// hero is in trouble.
#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/gear/Gear.h"

namespace kelvrax {
namespace {

class PoseidonSet final : public TeamPerk {
    struct Four {
        float hp = 0, Knockback = 0, cd = 0;
        FIELDS(hp, Knockback, cd)
    };
    Params<Four> four_{*this, 4};
    Phase wait_{*this};  // for the whole team

    void OnStart() override {
        if (!!four_) wait_.Begin(four_->cd);
    }
    void OnHurt(EntityTower& tower, DamageAction&) override {
        if (!four_ || wait_.Running() || Mode() == GameMode::BossChallenge) return;
        EntityPlayer* wall = Level().Towers().entityPlayer();
        if (!wall || tower.HP() >= four_->hp * tower.MaxHp()) return;
        wall->CreateWaveGroundAndKnock(four_->Knockback / TowerControl::YardsMultiple);
        wait_.Begin(four_->cd);
    }
};
REGISTER_PERK(PoseidonSet, Set, 111);

}  // namespace
}  // namespace kelvrax
