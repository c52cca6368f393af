// A slime on the wall: it shoots as its attack object says, casts, is hurt, falls and rises. What one hero does that
// others don't is in its perks.
#pragma once

#include <array>

#include "battle/combat/CombatEntity.h"
#include "battle/combat/CombatTower.h"
#include "battle/entities/EntityLogicEx.h"
#include "battle/perks/Acting.h"
#include "battle/perks/Perk.h"
#include "battle/records/SpawnData.h"
#include "battle/shown/BuffMarks.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/motion/Puppet.h"

namespace kelvrax {

class EntityHPBar;
class SkillAbility;
struct DRTowerElementsProjectile;
enum class EnumSound;

class EntityTower : public Acting<EntityLogicEx>, public CombatBody, public CombatTower {
public:
    int towerId = 0;
    bool IsSeal = false;  // it may not fight here, and counts as fallen
    bool IsImmuneTimeSpacePause = false;

    const TowerData& Row() const { return *row_; }
    int TowerLevel() const override { return info_.Level; }
    int StarLevel() const override { return info_.StarLevel; }
    CombatEntity& Combat() const { return *combat_; }
    CombatEntity* CombatSide() override { return combat_.Get(); }
    float Attribute(AttributeType type) const { return combat_->AttributeValue(type); }
    float HP() const { return Attribute(AttributeType::HealthPoint); }
    float MaxHp() const { return Attribute(AttributeType::HealthPointMax); }
    float Attack() const { return Attribute(AttributeType::Attack); }
    float AttackSpeed() const { return Attribute(AttributeType::AttackSpeed); }
    EnumElement Element() const { return static_cast<EnumElement>(row_->ElementMaterialId); }
    const SlimAttribute& Numbers() const { return numbers_; }
    bool IsDead() const { return combat_->IsDead(); }
    bool Stands() const { return !IsDead() && !IsSeal; }

    virtual void DoUpdate(const BattleTime& time);    // the tower control gives it its frames
    void ApplyNumbers(const SlimAttribute& numbers);  // talents were bought
    void InitSkills();                                // its perks, after all heroes stand
    void StartPerks(bool atBreak);                    // first the usual ones of the whole team
    const std::vector<std::unique_ptr<Perk>>& Perks() const { return perks_; }

    // Its active skill, aimed as the skill says. False: not now.
    bool doSkill(engine::Vec3 place);
    bool IsSpellIng() const;
    int ActiveSkillId() const;  // its row in SettingSkill; 0: none
    float SkillCooldown();      // seconds between two casts

    // Another form has shots of its own and, where it is drawn, its own look: "hero.117.ninjutsu". "": as always.
    void TakeForm(std::string_view form);

    void CreateProject(const std::shared_ptr<BulletAttribute>& bullet, EntityEnemy& target, bool isDoubleDamage,
                       float delayShow);
    EnumSound ShootSound() const;
    void ResetTowerAnimTimeScale(float attackSpeed);                                       // it shoots
    void Play(std::string_view clip, bool loop = false, std::function<void()> done = {});  // in place of that
    engine::Vec3 Muzzle() const;
    engine::Node& HitPoint() const { return harm_; }  // where enemies' shots fly to

    void showMissEntity();
    bool OnDead(bool forceDead);           // whether it has fallen
    Phase& Lasting() { return lasting_; }  // what goes on then, until it rises: a bud, a trap
    void ReviveTower(float rate);
    void ResetOnRevive();
    void SetTowerSeal() { IsSeal = true; }
    void SetTimeSpacePause() override;
    void ReSumeTimeSpacePause() override;

    BuffMarks& Marks() { return marks_; }

    void RemoveBuff(const std::string& name) { Combat().RemoveBuff(name); }

    LevelControl& Level() const override;
    CombatEntity* Actor() const override { return combat_.Get(); }
    engine::Vec3 ShotsFrom() const override { return Muzzle(); }

    // As one side of a hit
    float GetSetDamageRatio(const CombatEntity& attacker) override;
    float CasterSetDamagePercent() override;
    float CasterSetControlPercent() override;
    CombatEntity* GetBearerCombatEntity() override;
    float GetRelicDamageRatio(CombatEntity& target, DamageAction& hit) override;
    float GetSetDamageReturnValue(const CombatEntity& creator) override;
    float GetRelicDamageReduce(const CombatEntity& creator) override;
    float getImmortalAvatarDamage() override;
    bool GetDamageAfterBlock(float& damage) override;
    float GetActive2Damage(float damage) override;
    void NotifyTowerReceivePreDamage(DamageAction& hit) override;
    void UpdateTowerHpUI(bool animated) override;
    void CureShieldByArtifactBottle(float before, float add, float current) override;

protected:
    void OnShow() override;
    void OnHide() override;

    void OnAnimation(const std::string& name) override;
    void OnCauseDamage(CombatAction& action) override;
    void OnReceiveDamage(CombatAction& action) override;
    void OnReceiveCure(CombatAction* action) override;
    void OnSlimeKillEnemy(CombatAction& action) override;
    void OnReceiveDead(const EntityDeadEvent& event) override;
    void OnReceiveStatus(CombatAction& action) override;
    void OnRemoveStatus(const RemoveStatusEvent& event) override;
    void OnApplyBuff(const BuffData& buff) override { marks_.Came(buff.BuffName); }
    void OnRemoveBuff(const BuffData& buff) override { marks_.Gone(buff.BuffName); }

private:
    void InitCombat();
    void Recover(float seconds);
    void HoldCasts(bool hold);  // what its skills show stands still with it
    void LookAtShields();       // tells which have broken, or stand again
    void ShowDamage(float value, EnumAttackEnemy kind);
    template <class F>
    float SumOfOwn(F share);

    engine::Puppet& figure_ = Bind<engine::Puppet>("imgIcon");
    engine::Node& harm_ = Bind<engine::Node>("Harm");
    engine::Node& bar_ = Bind<engine::Node>("HealthBar");
    EntityHPBar* hpBar_ = nullptr;
    BuffMarks marks_{*this};
    Phase lasting_{*this};

    const TowerData* row_ = nullptr;
    const DRTowerElementsProjectile* otherShots_ = nullptr;  // none: those of its row
    EntityTowerInfoDto info_;
    SlimAttribute numbers_;
    engine::Ref<CombatEntity> combat_;
    std::vector<std::unique_ptr<Perk>> perks_;
    SkillAbility* skill_ = nullptr;
    const SettingSkillData* skillRow_ = nullptr;
    bool shooting_ = false;
    float sinceCure_ = 0, sinceShield_ = 0;
    std::array<bool, 2> shields_{};  // that stood the last time
};

}  // namespace kelvrax
