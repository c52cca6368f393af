// Poseidon: attack out of health, which is a number (EquipSets). With four pieces a wave throws all enemies back when a
// hero is in trouble.
#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/perks/EntityOnField.h"
#include "data/EnumEntity.h"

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
        if (tower.HP() >= four_->hp * tower.MaxHp()) return;
        wait_.Begin(four_->cd);
        See(EnumEntity::SuitHaishen, {Level().Towers().entityPlayer()->GetWallPointX(), Road().y});
        EachEnemy([this](EntityEnemy& enemy) {
            if (!enemy.Immune(ActionControlType::ImmuneKnockBack))
                enemy.OnKnockBackByWaveGround(four_->Knockback / TowerControl::YardsMultiple);
        });
    }
};
REGISTER_PERK(PoseidonSet, Set, 111);

}  // namespace
}  // namespace kelvrax
