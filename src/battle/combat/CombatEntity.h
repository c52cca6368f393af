// The combat side of a fighter or a bullet: attributes, hit points and shields, buffs, statuses, skills, and what it
// may not do. Its body on the field is told of all that happens to it.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/combat/CappedValue.h"
#include "battle/combat/CombatBody.h"
#include "battle/combat/CombatEnums.h"
#include "battle/combat/CombatTraits.h"
#include "battle/combat/Entity.h"
#include "battle/combat/StatusConfigDto.h"
#include "battle/records/BulletAttribute.h"
#include "battle/records/FortressAttribute.h"
#include "engine/base/Geometry.h"

namespace kelvrax {

class Buff;
class BuffAbility;
class CombatTower;
class CureAction;
class DamageAction;
class SkillAbility;
class SkillExecution;
class StatusComponent;
struct DRSkillConfig;
struct DRStatusConfig;

class CombatEntity : public Entity, public CombatTraits {
public:
    CombatEntity(EntityType type, const std::string& battleAreaName);
    ~CombatEntity() override;

    const EntityType entityType;
    bool IsHero() const { return entityType == EntityType::Hero; }
    bool IsMonster() const { return entityType == EntityType::Monster; }
    bool IsAlliance() const { return entityType == EntityType::Alliance; }

    // Who is credited with its actions, and who gets its life steal: itself, unless somebody sets another
    CombatEntity* Owner() const { return owner_.Get(); }
    void SetOwner(CombatEntity* owner) { owner_ = owner; }
    CombatEntity* BloodOwner() const { return bloodOwner_.Get(); }
    void SetBloodOwner(CombatEntity* owner) { bloodOwner_ = owner; }

    void SetBody(CombatBody* body) { body_ = body; }  // until the body is hidden; none: nothing is told to it any more
    CombatBody* Body() const { return body_; }
    // Shots may be under way when their shooter's body goes. Each has a hold on it, so that it can still hurt.
    std::shared_ptr<void> Hold();
    void Leave();  // the field: destroyed now, or with the last hold
    void SetTowerData(EnumTowerId tower, CombatTower* control, EnumElement element);
    CombatTower* Tower() const { return tower_; }  // heroes only
    CombatEntity* GetBearerCombatEntity();

    engine::Vec3 Position;
    engine::Vec3 HarmPosition;  // where hits on it are shown
    engine::Vec3 BuffBottomPosition;
    float Rotation = 0;  // 90: it looks to the right, 270: to the left

    // Fighters have attributes; bullets have the records of their shots.
    AttributeComponent* Attributes() const { return attributes_.get(); }
    float AttributeValue(AttributeType type, float withoutAttributes = 0) const {
        return attributes_ ? attributes_->GetNumeric(type).Value : withoutAttributes;
    }
    // Those that others ask for most
    float Tenacity() const { return AttributeValue(AttributeType::Tenacity); }
    float AttackRange() const { return AttributeValue(AttributeType::AttackRange); }
    float CriticalChance() const { return AttributeValue(AttributeType::CriticalChance); }
    float CriticalMultiplier() const { return AttributeValue(AttributeType::CriticalMultiplier); }
    float SkillCriticalMultiplier() const { return AttributeValue(AttributeType::SkillCriticalMultiplier); }
    float SplashChance() const { return AttributeValue(AttributeType::SplashChance); }
    float MultiAttackChance() const { return AttributeValue(AttributeType::MultiAttackChance); }
    float MultiAttackTargetNumber() const { return AttributeValue(AttributeType::MultiAttackTargetNumber); }
    float MinMultiAttackTargetNumber() const { return AttributeValue(AttributeType::MinMultiAttackTargetNumber); }

    kelvrax::BulletAttributeCompoent BulletAttributeCompoent;         // of its shots that are about to hit
    std::optional<kelvrax::FortressAttribute> FortressAttribute;      // of the attack that it carries out
    std::optional<kelvrax::EnemyAttackTowerDto> EnemyAttackTowerDto;  // of an enemy

    HealthPoint CurrentHealth() { return HealthPoint(*attributes_); }
    CappedValue CurrentShield() { return {attributes_->ShieldValue(), attributes_->ShieldValueMax()}; }
    CappedValue CurrentGoldShield() { return {attributes_->GoldShieldValue(), attributes_->GoldShieldValueMax()}; }
    CappedValue CurrentEyeShield() { return {attributes_->EyeShieldValue(), attributes_->EyeShieldValueMax()}; }
    CappedValue CurrentExtraHp() { return {attributes_->ExtraHealthPoint(), attributes_->ExtraHealthPointMax()}; }
    CappedValue CurrenExtraShield() { return {attributes_->ExtraShieldValue(), attributes_->ExtraShieldValueMax()}; }
    bool CheckDead() const { return attributes_->HealthPoint().Value <= 0; }
    bool IsDead() const { return life == LifeState::Dead; }

    // Damage: through the shields to the hit points
    void ReceiveDamage(DamageAction& damage);
    void ReceiveDamageOnlyHp(DamageAction& damage);
    void ReceiveReturnDamage(DamageAction& damage);
    void ReceiveOtherDamage(float amount, EnumTowerId tower, const std::function<void()>& done = {},
                            const std::function<void()>& survived = {});
    void ReceiveRangeDamage(float amount, const std::function<void()>& done = {},
                            const std::function<void()>& survived = {});
    void MinusShieldHp(float amount);

    // Cures
    void AddHP(float amount);
    void BloodHPCure(DamageAction& damage);
    void ReceiveHPCure(CureAction& cure);
    void ReceiveHPCure(float amount);
    void ReceiveOnlyHPCure(CureAction& cure);
    void CureShieldByArtifactBottle(CureAction& cure);
    void ReceiveShieldCure(CureAction& cure);
    void AddShieldCure(float amount);
    void AddGoldShieldCure(float amount);
    void BloodGoldShieldCure(DamageAction& damage);
    void ReceiveGoldShieldCure(CureAction& cure);
    void ReceiveGoldShieldCure(float amount);
    void SuoHP1();  // keeps a dead one at one hit point
    void DoHPFull(float rate = 0);
    void RefreshCurrentShield(bool byCurse = false);  // its maximum has changed
    void AddMaxHpRateByCure(std::shared_ptr<FloatModifier> modifier);
    void MinMaxHpRateByCure(const std::shared_ptr<FloatModifier>& modifier);

    // Of an action the newest listener hears first and the body last; of a death the body first, then the others in the
    // order in which they came. A listener may end itself while it is called.
    using ActionListener = std::function<void(ActionPointType, CombatAction*)>;
    using DeadListener = std::function<void(const EntityDeadEvent&)>;
    int ListenActionPoint(ActionPointType points, ActionListener listener);
    int ListenDead(DeadListener listener);
    void UnListenActionPoint(int listening);  // what either of them has returned
    void TriggerActionPoint(ActionPointType point, CombatAction* action);
    void TriggerBuffActionPoint(ActionPointType point, const BuffData& buff);
    void PublishDead(const EntityDeadEvent& event);

    // Calls back after so many seconds, until what it returns is destroyed or the fighter is.
    Entity& ListenerCondition(ConditionEventType type, float seconds, std::function<void()> callback);

    // What it may not do. Statuses, buffs and the battle itself each have flags of their own, so none undoes another's.
    ActionControlType TotalActionControlType() const {
        return StatusActionControlType | NewActionControlType | DirectActionControlType;
    }
    ActionControlType StatusActionControlType = ActionControlType::None;
    ActionControlType NewActionControlType = ActionControlType::None;
    ActionControlType DirectActionControlType = ActionControlType::None;
    ActionControlType TakenControls(ActionControlType controls) const;  // what is left of them where it is immune
    void RefreshActionControls();                                       // after a buff has come or gone
    // Heroes who can't move don't shoot either.
    bool CanMove() const { return !Shares(TotalActionControlType(), ActionControlType::MoveForbid); }
    void AddActionControl(const std::string& key, ActionControlType type);
    void RemoveActionControl(const std::string& key);
    int GetActionControlCount(ActionControlType type) const;
    bool CheckImmuneControl(const std::string& buffName) const;
    bool CheckImmuneWorld2(const std::string& buffName) const;
    bool CheckImmuneWorld5(const std::string& buffName) const;
    bool CheckAllImmune(const std::string& buffName) const;
    bool CheckImmuneAllEffect() const { return Shares(NewActionControlType, ActionControlType::ImmuneAllEffect); }
    static bool IsControlBuff(const std::string& buffName);
    bool CanAddDeeBuff() const;  // false: it is protected from all that harms

    void EnableForcedDodge(float initialChance, float increasePerFail);
    void DisableForcedDodge();
    bool TryTriggerForcedDodge();
    void ResetForcedDodgeChance();

    double Now() const { return now_; }  // seconds by its own clock, which the times of buffs and statuses go by

    // Buffs, by name. The dead, the immune and special monsters take none.
    BuffAbility* Buffs();                                      // none: a special monster
    const BuffAbility* Buffs() const { return buffs_.get(); }  // none yet
    bool AddBuff(const StatusConfigDto& request, CombatEntity* source = nullptr);
    void ResetBuff(const StatusConfigDto& request, CombatEntity* source = nullptr);
    void ResetBuffValue(const StatusConfigDto& request, CombatEntity* source = nullptr);
    void RemoveBuff(const std::string& name);
    void RemoveStackBuff(const std::string& name, int count);
    void AddBuffDuration(const std::string& name, float seconds);
    void ResetDurationTimer(const std::string& name);
    void ResetDurationValue(const std::string& name, float seconds);
    float GetBuffRemainDuration(const std::string& name);
    std::vector<const Buff*> GetBuffsByName(const std::string& name);
    bool QuickHaveBuff(const std::string& name) const;

    // Of special monsters only statuses, of all others only buffs
    bool HaveBuff(const std::string& name);
    // Buffs, and where there are none of that name, statuses
    float GetBuffDurationPercent(const std::string& name);
    int GetBuffStackCount(const std::string& name);
    void RemoveAllBuffs();  // and all statuses
    void RemoveAllDeBuffs();

    // Statuses, by the id of their row. Bullets have none.
    StatusComponent* Statuses() const { return statuses_.get(); }
    StatusAbility* AddStatus(const StatusRequest& request, CombatEntity* owner = nullptr);  // none: not taken
    StatusAbility* AttachStatus(const DRStatusConfig& config);  // whatever it is immune to; not yet active
    bool HasStatus(const std::string& id) const;
    StatusAbility* GetStatus(const std::string& id) const;  // the oldest
    const std::vector<StatusAbility*>& GetStatusList(const std::string& id) const;
    int GetStatusNum(const std::string& id) const { return static_cast<int>(GetStatusList(id).size()); }
    float GetStatusTimePercent(const std::string& id) const;
    void RemoveStatusNum(const std::string& id, int count);
    void OnStatusRemove(const std::string& id);
    void RemoveAllStatus();
    void RemoveAllDebuffStatus();

    // Skills and attacks
    SkillAbility& AttachSkill(const DRSkillConfig& config);  // again: the same one
    const std::map<int, engine::Ref<SkillAbility>>& IdSkills() const { return idSkills_; }
    std::vector<engine::Ref<SkillExecution>> SpellingExecution;  // in progress, the newest last
    void AttackNormal(CombatEntity& target, const std::vector<StatusRequest>& statuses);  // that come with the hit

protected:
    void Update(float dt) override;
    void OnDestroy() override;
    virtual bool UsesExtraShield() const { return false; }

private:
    struct Listening {
        int id;
        ActionPointType points;  // none: it has ended
        ActionListener onAction;
        DeadListener onDead;
    };
    struct Layers {
        bool shields = true, eyeShield = false;
    };
    struct CureCaps {
        float health, extraHealth;
    };
    struct ForcedDodge {
        bool enabled = false;
        float initial = 0, increase = 0, current = 0;
    };

    bool Absorb(float amount, Layers layers);
    void TellExtraHpClear();
    FloatNumeric* FirstShield(bool eyeShield);
    bool EyeShieldTakes(const DamageAction& damage) const;
    float TotalCureRate() const;
    float TotalBloodRate() const;
    float CureRoom();  // how far above the full hit points cures go, as a factor
    float CureCap();
    void Cure(float amount, CureCaps caps, bool extraHealthToo = true);
    bool CuresExtraHealth();
    void FillBottle(float before, float add, float current);
    void CureGoldShield(float amount);

    int Listen(Listening listening);
    void TellBody(ActionPointType point, CombatAction* action);
    template <class Call>
    void EachListening(ActionPointType point, Call call);

    engine::Ref<CombatEntity> owner_, bloodOwner_;
    CombatBody* body_ = nullptr;
    std::weak_ptr<void> hold_;
    bool left_ = false;
    CombatTower* tower_ = nullptr;
    std::unique_ptr<AttributeComponent> attributes_;
    std::unique_ptr<BuffAbility> buffs_;
    std::unique_ptr<StatusComponent> statuses_;
    std::map<std::string, ActionControlType> actionControls_;
    std::map<int, engine::Ref<SkillAbility>> idSkills_;
    std::vector<std::unique_ptr<Listening>> listenings_;
    ActionPointType listenedTo_ = ActionPointType::None;
    int telling_ = 0;  // calls under way
    ForcedDodge forcedDodge_;
    double now_ = 0;
};

// An enemy whose extra shield takes hits as well
class BehemothCombatEntity final : public CombatEntity {
public:
    using CombatEntity::CombatEntity;

protected:
    bool UsesExtraShield() const override { return true; }
};

}  // namespace kelvrax
