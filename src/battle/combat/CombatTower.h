// What the combat rules ask of a hero on the field: what its equipment sets, relics, artifacts and own skills change
// about a hit. The answers here are those of a hero that wears nothing.
#pragma once

namespace kelvrax {

class CombatEntity;
class DamageAction;

class CombatTower {
public:
    virtual ~CombatTower() = default;

    virtual int TowerLevel() const { return 0; }
    virtual int StarLevel() const { return 0; }
    virtual CombatEntity* GetBearerCombatEntity() { return nullptr; }  // who takes the hits in its place
    virtual void UpdateTowerHpUI(bool /*animated*/) {}
    virtual void CureShieldByArtifactBottle(float /*before*/, float /*add*/, float /*current*/) {}

    // As the one who hits
    virtual float GetSetDamageRatio(const CombatEntity& /*attacker*/) { return 0; }  // a share on top, of its sets
    // The same of its relics, which may change the target and the hit as well
    virtual float GetRelicDamageRatio(CombatEntity& /*target*/, DamageAction&) { return 0; }
    virtual float CasterSetDamagePercent() { return 0; }
    virtual float CasterSetControlPercent() { return 0; }      // how much longer its skills hold enemies
    virtual void setAttackEnemyCritical(bool /*critical*/) {}  // a shot of its is about to hit

    // As the one who is hit, in the order of the calculation
    virtual float GetSetDamageReturnValue(const CombatEntity& /*creator*/) { return 0; }
    virtual float GetRelicDamageReduce(const CombatEntity& /*creator*/) { return 0; }  // what its relics keep off
    virtual float getImmortalAvatarDamage() { return 0; }  // the share that is left; 0: all of it
    virtual bool GetDamageAfterBlock(float& /*damage*/) { return false; }
    virtual float GetActive2Damage(float /*damage*/) { return 0; }  // under its aegis; 0: it stays as it is
    virtual void UpdateDicStatusAbilityDamage(const DamageAction&) {}
    virtual void NotifyTowerReceivePreDamage(DamageAction&) {}  // may change the value
    virtual void DoHukaThunderBodyEnd() {}                      // a deadly hit, before the last stands
};

}  // namespace kelvrax
