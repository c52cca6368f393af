/*
 * Makes a list of rule objects act as one by handing hooks on to its parts in list order. The
 * parts are owned here and the list is fixed at construction, though each part keeps its own
 * state. A hook that isn't overridden here keeps the base's default and doesn't reach the parts.
 */
#include "battle/worldeffects/WorldEffectComposited.h"

#include <algorithm>

namespace kelvrax {

void WorldEffectComposited::SetLevel(LevelControl& level) {
    // Both are needed: this object has its own level pointer, and each part reads its own.
    WorldEffectBase::SetLevel(level);
    for (const auto& effect : WorldEffects) effect->SetLevel(level);
}
void WorldEffectComposited::Update(const BattleTime& time) {
    for (const auto& effect : WorldEffects) effect->Update(time);
}
const Haste* WorldEffectComposited::Hurry() const {
    for (const auto& effect : WorldEffects)
        if (const Haste* haste = effect->Hurry()) return haste;
    return nullptr;
}

void WorldEffectComposited::WorldAttributeToSlime(EntityTower& tower) {
    for (const auto& effect : WorldEffects) effect->WorldAttributeToSlime(tower);
}
void WorldEffectComposited::WorldAttributeToEnemy(EntityEnemy& enemy) {
    for (const auto& effect : WorldEffects) effect->WorldAttributeToEnemy(enemy);
}
void WorldEffectComposited::SetWorld6SlimeWaveIncreasedDamage(float waveTime) {
    for (const auto& effect : WorldEffects) effect->SetWorld6SlimeWaveIncreasedDamage(waveTime);
}
void WorldEffectComposited::OnSlimeHarmed(DamageAction& hit, EntityTower& tower) {
    // Goes through the public method rather than OnSlimeHarmed, so a part that has a curse strikes
    // with it too.
    for (const auto& effect : WorldEffects) effect->WorldAttributeWhenSlimeBeHarmed(hit, tower);
}
void WorldEffectComposited::WorldAttributeWhenEnemyDead(EntityEnemy& enemy) {
    for (const auto& effect : WorldEffects) effect->WorldAttributeWhenEnemyDead(enemy);
}
void WorldEffectComposited::WorldAttributeWhenEnemyExtraHpClear(EntityEnemy& enemy) {
    for (const auto& effect : WorldEffects) effect->WorldAttributeWhenEnemyExtraHpClear(enemy);
}
bool WorldEffectComposited::WorldAttributeOnEnemyHpFirstBelowThreshold(EntityEnemy& enemy) {
    // Stops at the first part that answers true; those after it don't see this call.
    return std::ranges::any_of(WorldEffects, [&enemy](const auto& effect) {
        return effect->WorldAttributeOnEnemyHpFirstBelowThreshold(enemy);
    });
}

bool WorldEffectComposited::Forbids(EnemySkillType skill) const {
    return std::ranges::any_of(WorldEffects, [skill](const auto& effect) { return effect->Forbids(skill); });
}

void WorldEffectComposited::Describe(WorldEffectRows& rows) const {
    // Rows also brings in the curse of a part, which its Describe alone would leave out.
    for (const auto& effect : WorldEffects) rows.Add(effect->Rows());
}

}  // namespace kelvrax
