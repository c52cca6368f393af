// One hit, from its value to what it leaves of the target:
//   DamageActionEx::Create(tower, enemy, 250.f).ApplyDamage();
// What the bodies of both sides read of it afterwards stands in its fields.
#pragma once

#include <array>
#include <limits>
#include <memory>
#include <optional>

#include "battle/combat/CombatAction.h"
#include "battle/combat/CombatEnums.h"
#include "battle/records/BulletAttribute.h"
#include "battle/records/FortressAttribute.h"

namespace kelvrax {

class StatusAbility;
struct EffectDataDto;

// What an effect of a skill or a status says about its damage
struct DamageOfEffect {
    float Value = 0;
    kelvrax::DamageType DamageType = kelvrax::DamageType::Physic;
    bool IsCrit = false;
    bool IsSkillAdd = false;                // the bonuses for skills count
    int SkillId = 0;                        // of a skill
    const StatusAbility* Status = nullptr;  // of a status
};

class DamageAction : public CombatAction {
public:
    using CombatAction::CombatAction;
    DamageAction(DamageAction&&) = default;

    static constexpr float Deadly = std::numeric_limits<float>::max();

    virtual float ApplyDamage();  // what the target has received

    kelvrax::DamageSource DamageSource = kelvrax::DamageSource::Attack;
    kelvrax::DamageType DamageType = kelvrax::DamageType::Physic;
    kelvrax::AttackTargetType AttackTargetType = kelvrax::AttackTargetType::PrimaryTarget;
    std::optional<ShotId> EntityId;  // of a bullet, whose record the creator holds
    float CustomDamageValue = 0;
    std::optional<DamageOfEffect> Effect;                   // of a skill or a status
    const kelvrax::EffectDataDto* EffectDataDto = nullptr;  // of a buff's tick
    bool IsDirectHpDamage = false;                          // past the shields

    float DamageValue = 0;
    float DamageValuePermanent = 0;     // before an immortal avatar took its share; 0: none did
    float SecondBulletDamageValue = 0;  // the part of a double attack
    float DamageRetrunValue = 0;        // reflected to the creator's owner
    float BloodValue = 0;               // life steal
    float PassiveSkillDamage = 0;
    EnumAttackEnemy HurtType = EnumAttackEnemy::NONE;
    bool IsCritical = false;
    bool IsMainEnemy = false;
    bool IsSplash = false;
    bool DeadHitByNyx = false;
    bool CanSuckBlood = false;
    bool IsForceDamageZero = false;

    // Area damage that this hit brings along
    bool rangDamageCritical = false;
    int NeedEquipRangeDamageType = 0;  // 1: of the starlight set
    std::array<std::optional<float>, static_cast<int>(RangeDamageType::Count)> RangeDamageDic;
    std::optional<float>& RangeDamage(RangeDamageType type) { return RangeDamageDic[static_cast<int>(type)]; }

    std::optional<kelvrax::DamageToHealthData> DamageToHealthData;
    const BulletAttribute* slimeBulletAttribute() const { return shot_.get(); }

protected:
    virtual void PreProcess();
    virtual void PostProcess();
    void Clamp(bool kills);
    void AnnounceDeath(CombatEntity& dead, CombatEntity* killer);

private:
    friend class DamageCalculation;
    void Apply();
    bool Forbidden() const;
    void TakeShot();  // its record serves one hit
    void Reflect();
    void StealLife();
    void LastStands();

    std::shared_ptr<BulletAttribute> shot_;
};

class DamageActionEx final : public DamageAction {
public:
    using DamageAction::DamageAction;
    static DamageActionEx Create(CombatEntity* creator, CombatEntity* target, ShotId shot);
    static DamageActionEx Create(CombatEntity* creator, CombatEntity* target, kelvrax::AttackTargetType type);
    static DamageActionEx Create(CombatEntity* creator, CombatEntity* target, float value);
    static DamageActionEx Create(CombatEntity* creator, CombatEntity* target, float value, bool skillCritical);
    static DamageActionEx Create(CombatEntity* creator, CombatEntity* target, float value,
                                 kelvrax::DamageSource source);
    static DamageActionEx Create(kelvrax::DamageSource source, const kelvrax::EffectDataDto& effect);
    static DamageActionEx CreateDirectHp(CombatEntity* creator, CombatEntity* target, float value, bool direct = true);
};

}  // namespace kelvrax
