// Base of those who fight beside the heroes. Most just stand and act, as perks do; who has hit points and CanHurt is
// struck by enemies that meet it, and falls.
//   class EntityThunderElf final : public EntityAllianceBase { … };
//   Summon<EntityThunderElf>(place, {.seconds = 6});          // by a perk, a phase, or another ally
#pragma once

#include "battle/combat/CombatEntity.h"
#include "battle/perks/EntityOnField.h"
#include "battle/perks/FieldClock.h"

namespace kelvrax {

enum class AllianceType { None, Dryad, ElementalPuppet, FlowerKing, ScarecrowDecoy };

class EntityAllianceBase : public EntityOnField, public CombatBody {
public:
    virtual AllianceType Type() const { return AllianceType::None; }
    virtual bool CanHurt() const { return false; }           // enemies stop at it and strike it
    virtual bool CanOnlyLongRange() const { return false; }  // only by shots
    virtual engine::Vec3 GetHurtPos() const { return GetNode().WorldPosition(); }
    bool IsDead() const { return isDead_; }

    CombatEntity& Combat() const { return *combat_; }
    CombatEntity* CombatSide() override { return combat_.Get(); }

    void Begin(Acts& summoner) override;
    void DoUpdate(const BattleTime& time);  // the alliance control gives it its frames
    engine::Vec3 ShotsFrom() const override;

protected:
    virtual void OnFrame(float /*seconds*/) {}
    virtual void OnFall() { End(); }

    void SetHealth(float most);
    // Whom heroes would shoot at, of those that are meant. It turns to the first.
    std::vector<EntityEnemy*> Aim(int n, const Where& where);
    // As a shot of its hero's, which may miss and meets the target's defences. What is left of it
    float HitAsShot(EntityEnemy& enemy, float damage, bool critical = false);
    void Play(const char* clip, bool loop = false, Call done = {});  // of its figure

    void OnHide() override;

private:
    void OnReceiveDamage(CombatAction& action) override;
    void OnCauseDamage(CombatAction& action) override;
    void ShowDamage(float damage);
    void LookLeft(bool left);
    void OnReceiveDead(const EntityDeadEvent&) override;

    engine::Ref<CombatEntity> combat_;
    bool isDead_ = false, looksLeft_ = false;
};

}  // namespace kelvrax
