// The boss of a guild's raid. It stands before the heroes, nothing moves or holds it, and its blows reach all of them.
// A boss says in Fight what it does beyond that, mostly by RaidSkills; RaidBoss4.cpp is a whole one to copy.
#pragma once

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "battle/raid/RaidSkill.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

class EntityRaidBossBase : public EntityEnemy {
public:
    bool CanMove() const override { return false; }
    void OnKnockBackByWaveGround(float) override {}
    void SetTimeSpacePause() override;
    bool StandsStill() const override { return alone_.Running(); }
    bool StrikesWhileHeld() const override { return CanAttack() && !StandsStill(); }
    bool Busy() const { return inBlow_ || alone_.Running(); }

    // Plays this, and does nothing else for so long. In Strike: in place of a blow.
    void TakeOver(std::string_view clip, float seconds, bool thenStrikes = false);

    // What its skills do to a hero. A `Hit` is taken as it is.
    void DoSkillAttackTower(EntityTower& tower, float damage);        // less what the hero withstands
    void DoSkillDirectAttackTower(EntityTower& tower, float damage);  // past all shields
    void BlowSurely(EntityTower& tower, float damage, std::vector<BuffInfo> buffs = {});  // nobody dodges it

    // Something flies to a hero. If that one still stands then, `onArrival` happens.
    void DoMoveEntity(engine::RowId entity, engine::Vec3 from, EntityTower& to, float seconds, TowerCall onArrival);

protected:
    virtual void Fight() {}                  // with each life
    void WhenBelow(float share, Call call);  // once, when it has no more than that share of its health

    EnumSound StrikeSound() const override {
        return Shoots() ? EnumSound::tf_rangebossattack : EnumSound::tf_bossclgattack;
    }
    void Strike() override;
    void AttackTower() override;
    virtual void Land(EntityTower& tower);  // its blow, or it lets a shot fly

private:
    void OnStart() final;
    void StandBeforeHeroes();

    Phase appears_{*this}, alone_{*this};
    bool inBlow_ = false;  // that hasn't landed yet
};

}  // namespace kelvrax
