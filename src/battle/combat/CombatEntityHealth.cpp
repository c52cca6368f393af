// What hits take from a fighter, and what cures give back. One layer takes each hit: the first shield that holds, then
// the extra hit points, then the hit points themselves. Only from plain shields the rest of a hit goes on.
#include "battle/combat/CombatEntity.h"
#include "battle/combat/CombatTower.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "battle/statistics/BattleStatistics.h"

namespace kelvrax {

void CombatEntity::ReceiveDamage(DamageAction& damage) {
    // Reported before anything is taken, so shields and hit points still stand as they were. Death
    // is neither tested nor published here; that is left to the caller.
    BattleStatistics::Report(*this, damage);
    if (Absorb(damage.DamageValue, {.eyeShield = EyeShieldTakes(damage)})) TellExtraHpClear();
}
void CombatEntity::ReceiveDamageOnlyHp(DamageAction& damage) {
    BattleStatistics::Report(*this, damage);
    // Skips every shield, yet extra hit points still go before the hit points.
    if (Absorb(damage.DamageValue, {.shields = false})) TellExtraHpClear();
}
void CombatEntity::ReceiveReturnDamage(DamageAction& damage) {
    if (Absorb(damage.DamageRetrunValue, {.eyeShield = EyeShieldTakes(damage)})) TellExtraHpClear();
}
// No action carries these, so their caller shows them, before anybody hears what has come of them.
void CombatEntity::ReceiveOtherDamage(float amount, EnumTowerId tower, const std::function<void()>& done,
                                      const std::function<void()>& survived) {
    // Without layers named, the eye shield stays out of it. The result is kept so that done() runs
    // before the body hears that the extra hit points are gone.
    const bool extraHpCleared = Absorb(amount, {});
    if (done) done();
    if (extraHpCleared) TellExtraHpClear();
    if (CheckDead())
        PublishDead({tower});
    else if (survived)
        survived();
    BattleStatistics::Report(amount);
}
void CombatEntity::ReceiveRangeDamage(float amount, const std::function<void()>& done,
                                      const std::function<void()>& survived) {
    ReceiveOtherDamage(amount, EnumTowerId::None, done, survived);
}
void CombatEntity::MinusShieldHp(float amount) {
    // What exceeds the shield is not passed on to the hit points here.
    if (CurrentShield().Value() > 0) CurrentShield().Minus(amount);
}

// Whether it has used up the extra hit points
bool CombatEntity::Absorb(float amount, Layers layers) {
    // With a shieldType of PhysicShield or SkillShield the hit takes nothing at all.
    if (amount <= 0 || (shieldType != ShieldType::Shield && shieldType != ShieldType::MagicShield)) return false;
    if (FloatNumeric* shield = layers.shields ? FirstShield(layers.eyeShield) : nullptr) {
        // Worked out before the shield shrinks. A hit of 50 on a shield of 30 leaves 20, which
        // goes straight to the hit points, past other shields and extra hit points; with
        // MagicShield those 20 are lost.
        const float rest = amount - shield->Value;
        shield->MinusBase(amount);
        if (shieldType == ShieldType::Shield && rest > 0) CurrentHealth().Minus(rest);
        return false;
    }
    if (CurrentExtraHp().Value() > 0) {
        CurrentExtraHp().Minus(amount);
        // A hit of 25 on 10 extra hit points ends them and spares the hit points. True comes only
        // from the hit that used them up, so the body is told once.
        return CurrentExtraHp().Value() <= 0;
    }
    CurrentHealth().Minus(amount);
    return false;
}
void CombatEntity::TellExtraHpClear() {
    if (body_) body_->OnReceiveExtraHpClear();
}
// The order decides which shield is spent first: gold, eye, extra, plain. Null means that none
// holds.
FloatNumeric* CombatEntity::FirstShield(bool eyeShield) {
    if (attributes_->GoldShieldValue().Value > 0) return &attributes_->GoldShieldValue();
    if (eyeShield && attributes_->EyeShieldValue().Value > 0) return &attributes_->EyeShieldValue();
    if (UsesExtraShield() && attributes_->ExtraShieldValue().Value > 0) return &attributes_->ExtraShieldValue();
    if (attributes_->ShieldValue().Value > 0) return &attributes_->ShieldValue();
    return nullptr;
}
// Only a long-range monster's hit on a hero counts; without a target or creator the eye shield is
// passed over.
bool CombatEntity::EyeShieldTakes(const DamageAction& damage) const {
    return damage.Target && damage.Target->IsHero() && damage.Creator && damage.Creator->IsMonster() &&
           damage.Creator->monsterRangeType == "LongRange";
}

float CombatEntity::TotalCureRate() const {
    // Tenacity makes up part of what the cure rate lacks: rate 0.5 and tenacity 0.2 give 1 - 0.5 *
    // 0.8 = 0.6, times the final rate. At a cure rate of 1 tenacity changes nothing.
    return attributes_->FinalCureRate().Value *
           (1 - (1 - attributes_->CureRate().Value) * (1 - attributes_->Tenacity().Value));
}
float CombatEntity::TotalBloodRate() const {
    return TotalCureRate() * attributes_->FinalBloodRate().Value;
}
float CombatEntity::CureRoom() {
    // The two bonuses multiply: 0.1 and 0.2 give 1.1 * 1.2 = 1.32, so 1000 full hit points may be
    // cured up to 1320.
    return (1 + maxHpRate) * (1 + CurrentHealth().MaxHpRateByCure());
}
float CombatEntity::CureCap() {
    return CurrentHealth().MaxValue() * CureRoom();
}
bool CombatEntity::CuresExtraHealth() {
    const CappedValue extra = CurrentExtraHp();
    // Only a partly used layer is cured. Once at zero it is not brought back this way, and when
    // full the cure goes to the hit points.
    return extra.MaxValue() != 0 && extra.Value() > 0 && extra.Value() < extra.MaxValue();
}

void CombatEntity::AddHP(float amount) {
    // The amount is taken as it is, without cure rates. Hit points must be below their maximum to
    // start, though the cap handed on is the higher CureCap().
    if (CuresExtraHealth())
        CurrentExtraHp().Add(amount, CurrentExtraHp().MaxValue() * CureRoom());
    else if (CurrentHealth().Value() < CurrentHealth().MaxValue())
        CurrentHealth().Add(amount, CureCap());
    else
        return;
    TriggerActionPoint(ActionPointType::PostReceiveCure, nullptr);
}

// What goes beyond the cap may still fill a bottle.
void CombatEntity::Cure(float amount, CureCaps caps, bool extraHealthToo) {
    if (amount <= 0) return;
    const bool extra = extraHealthToo && CuresExtraHealth();
    // The dead are cured only through extra hit points they still have. Callers who want
    // PostReceiveCure heard must trigger it themselves.
    if (!extra && CheckDead()) return;
    CappedValue cured = extra ? CurrentExtraHp() : CurrentHealth();
    const float before = cured.Base();
    if (cured.Value() < (extra ? caps.extraHealth : caps.health))
        cured.Add(amount, extra ? caps.extraHealth : caps.health);
    // Reached even when the cap left no room, so the tower sees the whole amount beside what was
    // really gained.
    FillBottle(before, amount, cured.Base());
}
void CombatEntity::FillBottle(float before, float add, float current) {
    if (tower_) tower_->CureShieldByArtifactBottle(before, add, current);
}
void CombatEntity::BloodHPCure(DamageAction& damage) {
    Cure(TotalBloodRate() * damage.BloodValue, {CureCap(), CurrentExtraHp().MaxValue() * CureRoom()});
}
void CombatEntity::ReceiveHPCure(CureAction& cure) {
    const float rate = 1 + CurrentHealth().MaxHpRateByCure();
    // Leaves out maxHpRate, unlike life steal. With the bonuses 0.1 and 0.2 on 1000, life steal
    // may reach 1320, this cure 1200, and the overload with a plain amount 1000.
    Cure(TotalCureRate() * cure.CureValue, {CurrentHealth().MaxValue() * rate, CurrentExtraHp().MaxValue() * rate});
}
void CombatEntity::ReceiveHPCure(float amount) {
    Cure(TotalCureRate() * amount, {CurrentHealth().MaxValue(), CurrentExtraHp().MaxValue()});
}
void CombatEntity::ReceiveOnlyHPCure(CureAction& cure) {
    // The cap of 0 is not used, as extra hit points are excluded.
    Cure(TotalCureRate() * cure.CureValue, {CurrentHealth().MaxValue(), 0}, false);
}
void CombatEntity::CureShieldByArtifactBottle(CureAction& cure) {
    const float amount = TotalCureRate() * cure.CureValue;
    // Before and after are the same value: the hit points stay untouched and the whole amount
    // counts as surplus.
    if (amount > 0) FillBottle(CurrentHealth().Base(), amount, CurrentHealth().Base());
}

void CombatEntity::ReceiveShieldCure(CureAction& cure) {
    CurrentShield().Add(cure.CureValue);
}
void CombatEntity::AddShieldCure(float amount) {
    if (!CurrentShield().IsFull()) CurrentShield().Add(amount);
}
void CombatEntity::AddGoldShieldCure(float amount) {
    if (!CurrentGoldShield().IsFull()) CurrentGoldShield().Add(amount);
}
void CombatEntity::BloodGoldShieldCure(DamageAction& damage) {
    CureGoldShield(damage.BloodValue);
}
void CombatEntity::ReceiveGoldShieldCure(CureAction& cure) {
    CureGoldShield(cure.CureValue);
}
void CombatEntity::ReceiveGoldShieldCure(float amount) {
    CureGoldShield(amount);
}
void CombatEntity::CureGoldShield(float amount) {
    const float cured = TotalBloodRate() * amount;
    // A gold shield that is used up stays so, whereas AddGoldShieldCure() has no such condition
    // and applies no rate.
    if (cured > 0 && CurrentGoldShield().Value() > 0 && !CurrentGoldShield().IsFull()) CurrentGoldShield().Add(cured);
}

void CombatEntity::SuoHP1() {
    if (!CheckDead()) return;
    // Works from below zero too: at -4 it adds 5.
    CurrentHealth().Add(1 - CurrentHealth().Value(), CureCap());
    TriggerActionPoint(ActionPointType::PostReceiveCure, nullptr);
}
void CombatEntity::DoHPFull(float rate) {
    // Adds a share of the cap to what is there rather than setting it: 0.5 with a cap of 1320 adds
    // 660. A rate of 0 or less means the whole cap.
    CurrentHealth().Add((rate > 0 ? rate : 1) * CureCap(), CureCap());
    TriggerActionPoint(ActionPointType::PostReceiveCure, nullptr);
}

// Each bonus fills it up by all of them. A curse that comes or goes gives nothing.
void CombatEntity::RefreshCurrentShield(bool byCurse) {
    if (!attributes_) return;
    const FloatNumeric& maximum = attributes_->ShieldValueMax();
    CappedValue shield = CurrentShield();
    // With a base of 100 and a maximum of 150, each call adds 50, not just the latest bonus.
    if (!byCurse && maximum.Value > maximum.BaseValue()) shield.Add(maximum.Value - maximum.BaseValue());
    // Applies to curses as well: if the maximum falls to 80, a shield of 95 loses 15.
    if (shield.Value() > maximum.Value) shield.Minus(shield.Value() - maximum.Value);
}
void CombatEntity::AddMaxHpRateByCure(std::shared_ptr<FloatModifier> modifier) {
    attributes_->HealthPointMaxHpRateByCure().AddModifier(ModifierType::Add, std::move(modifier));
    if (tower_) tower_->UpdateTowerHpUI(false);
}
void CombatEntity::MinMaxHpRateByCure(const std::shared_ptr<FloatModifier>& modifier) {
    // Needs the same modifier that was added, and must come before CureCap() is read, so that the
    // excess is measured against the lowered cap.
    attributes_->HealthPointMaxHpRateByCure().RemoveModifier(ModifierType::Add, modifier);
    const float excess = CurrentHealth().Value() - CureCap();
    if (excess > 0) {
        CurrentHealth().Minus(excess);
        // Hit points went down here, but this is the point by which listeners and body learn of
        // the change.
        TriggerActionPoint(ActionPointType::PostReceiveCure, nullptr);
    }
    if (tower_ && !IsDead()) tower_->UpdateTowerHpUI(false);
}

}  // namespace kelvrax
