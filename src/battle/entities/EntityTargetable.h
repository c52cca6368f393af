// Base of whoever heroes shoot at. It ties a figure on the field to its combat side: numbers spring from it, its bar
// falls, its buffs show, and it dies. A kind of enemy overrides the hooks that it needs and calls the base in them.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "battle/combat/CombatEntity.h"
#include "battle/entities/EnemyPredictData.h"
#include "battle/entities/EntityLogicEx.h"
#include "battle/shown/DeadEffect.h"
#include "battle/shown/RandomSound.h"
#include "battle/shown/ScaleController.h"

namespace kelvrax {

class EntityHPBar;
class LevelControl;
struct EntityDataEnemy;

class EntityTargetable : public EntityLogicEx, public CombatBody {
public:
    CombatEntity& Combat() const { return *combatEntity_; }
    CombatEntity* CombatSide() override { return combatEntity_.Get(); }
    bool HasCombat() const { return static_cast<bool>(combatEntity_); }
    bool IsDead() const { return !HasCombat() || Combat().life != LifeState::Alive; }  // or about to die
    void SetIsDead(bool isDead);                                                       // false: it is saved, or rises
    float HP() const { return Combat().CurrentHealth().Value(); }
    float MaxHP() const { return Combat().CurrentHealth().MaxValue(); }
    float SHP() const { return Combat().CurrentShield().Value(); }
    EnumTowerId DamageDeadTowerId() const { return damageDeadTowerId_; }  // who dealt the last blow

    // What the shots in flight will leave of it
    EnemyPredictData PredictData;
    bool IsFeignDeath() const { return PredictData.IsFeignDeath(); }
    int BulletCount() const { return PredictData.BulletCount(); }
    void AddBulletCount() { PredictData.AddBulletCount(); }
    void ReduceBulletCount() { PredictData.ReduceBulletCount(); }
    virtual void DamageBefore(float value, bool isDeadHit);  // a shot is on its way
    void CureBefore(float value);
    void ResetDamageBefore();

    ScaleController& Scales() { return *scales_; }

    engine::Node& HarmPoint() const { return harmPoint_ ? *harmPoint_ : GetNode(); }
    engine::Vec3 GetFirePointPos(engine::Vec3 offset = {}) const;

    virtual bool CanMove() const { return true; }  // as far as it is up to itself
    virtual bool CanAttack() const;
    virtual void OnKnockBackByWaveGround(float /*distance*/) {}
    void ReceiveShare(float amount, bool critical);  // of a hit on somebody else: nothing changes it any more
    void UpdateHealth();                             // shows how it stands with its hit points

    // Marks of buffs and skills, by name. Hidden ones stay ready. Show returns what has just appeared; none: nothing,
    // such a mark is there already.
    struct EffectPlace {
        std::optional<engine::Vec3> position, scale;
    };
    engine::View* ShowBuffEffectItemEx(const std::string& type, engine::RowId item, engine::Node& parent,
                                       const EffectPlace& place = {});
    void HideBuffEffectItemEx(const std::string& type);
    void HideAllBuffEffectItemEx();
    void RemoveAllStatus();  // buffs and statuses, and their marks
    engine::View* GetBuffEffectItem(const std::string& type) const;

    void OnUpdate(engine::FrameTime frame) override;

protected:
    void OnShow() override;
    void OnHide() override;

    virtual void SetCombatEntityAttribute();
    virtual void Damage(EnumAttackEnemy state, float value, const DamageAction* hit);
    virtual void ISResurrection() { SetIsDead(true); }  // its hit points are gone
    virtual void HideHpBar();
    virtual void Dead();
    void Die();  // once a life: the news of a death may come again

    void OnCauseDamage(CombatAction& action) override;
    void OnReceiveDamage(CombatAction& action) override;
    void OnReceiveCure(CombatAction* action) override;
    void OnReceiveDead(const EntityDeadEvent& event) override;  // overrides decide when it dies

    const EntityDataEnemy* Spawned() const;  // none: it stands beside the home
    LevelControl* Battle() const;            // none: likewise

    const std::string& PassiveSkillVariable() const;  // its own numbers, JSON

private:
    void ShowNumber(EnumAttackEnemy state, float value);
    void FollowBody();

    engine::Node* const harmPoint_ = Find<engine::Node>("Harm");
    engine::Node* const firePoint_ = Find<engine::Node>("firePoint");
    engine::Node* const buffBottom_ = Find<engine::Node>("buffBottom");
    engine::Node* const hpBarRoot_ = Find<engine::Node>("HealthBar");
    const DeadEffect* const deadEffect_ = GetNode().GetInChildren<DeadEffect>(true);
    const RandomSound* const randomSound_ = GetNode().GetInChildren<RandomSound>(true);
    EntityHPBar* hpBar_ = nullptr;

    engine::Ref<CombatEntity> combatEntity_;
    std::optional<ScaleController> scales_;
    std::map<std::string, engine::Ref<engine::View>> effects_;
    EnumTowerId damageDeadTowerId_ = EnumTowerId::None;
};

}  // namespace kelvrax
