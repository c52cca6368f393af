/*
 * Brings enemies onto one side's field, by two ways that meet in Come. Update takes them from the
 * queue of the current wave by the clock and fetches the next wave once the queue is empty and its
 * time is up; GetUp places one that the rival has defeated, and lets it rest first. Come gives
 * both kinds their element, damage count, immunity and level display. A duel has a single wave as
 * far as the base knows, and DuelField counts the real ones itself.
 */
#include "battle/duel/DuelWaves.h"

#include "battle/controls/BattleAreaControl.h"
#include "battle/duel/Duel.h"
#include "battle/shown/EntityHPBar.h"
#include "data/EnumItem.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr float Edge = 6.35f, EdgeInStillness = 5.6f, Across = 5;  // where they come, where they get up
constexpr float GettingUp = 0.5f;

// For a moment it neither moves nor can be hurt, but it is there.
void Rest(EntityEnemy& enemy) {
    constexpr const char* Own = "GettingUp";
    // The controls and the effect share one name, by which both are taken away again when the rest
    // is over.
    enemy.Combat().AddActionControl(
        Own, ActionControlType::MoveForbid | ActionControlType::AttackForbid | ActionControlType::HurtForbid);
    enemy.AddStateCantBulletAttack(GettingUp, "");
    enemy.ShowBuffEffectItemEx(Own, EnumItem::ItemKill4Resurrection, enemy.GetNode());
    enemy.After(GettingUp, [&enemy] {
        enemy.Combat().RemoveActionControl(Own);
        enemy.HideBuffEffectItemEx(Own);
    });
}

}  // namespace

DuelField::DuelField(DuelSide& side, WorldWaveControl& waves)
    : WaveEnemyControl(side, waves, 0, {}), side_(side), next_(side.GetDuel().Enemies().Wave(0)) {}

// The rival's enemies come at the same moments, so a skill that stops time here doesn't keep them away.
void DuelField::Update(const BattleTime& time) {
    const Duel& duel = side_.GetDuel();
    if (duel.Begun()) {
        // Both must hold: a wave still in the queue is not cut short. With 30 seconds of enemies
        // and 5 between waves, the next begins after 35.
        if (next_.empty() && since_ >= duel.Enemies().Seconds(wave_)) {
            next_ = duel.Enemies().Wave(++wave_);
            since_ = 0;
        }
        since_ += time.on;
        // At most one enemy comes per frame, and others that are due follow in the next frames.
        // Moments are in milliseconds, since_ in seconds.
        if (!next_.empty() && since_ > next_.front().CumulativeTime / 1000) {
            EnemyElement enemy = std::move(next_.front());
            next_.pop_front();
            // The enemy's index is the seed, so the same enemy of a wave comes at the same height
            // on both sides. A draw of 37 means 0.37.
            const float height = static_cast<float>(engine::XorShiftRandom(enemy.EnemyIndex).Range(0, 100)) / 100;
            Come(std::move(enemy), side_.GetTimeSpacePause() ? EdgeInStillness : Edge, height, false);
        }
    }
    // Enemies are updated even while no new ones may come.
    UpdateEnemies(time);
}

EntityEnemy* DuelField::Come(EnemyElement element, float x, float height, bool getsUp) {
    const auto [low, high] = side_.Area().GetEnemyAreaY();
    // Large enemies need room at the top, but no more than 2: in an area from 0 to 6, size 3
    // leaves 0 to 4, and height 0.5 puts it at 2.
    const float top = high - static_cast<float>(std::min(element.EnemySize, 2));
    // This has to be asked before the element is moved into the new enemy; from then on its level
    // is read from there.
    const bool immune = side_.GetDuel().Enemies().IsImmuneElite(element);
    EntityEnemy* enemy = CreateEnemy(std::move(element), {x, low + (top - low) * height});
    if (!enemy) return nullptr;
    const EnemyLevelData& level = enemy->Element().Spawn.Level;
    enemy->Combat().ElementType = level.ElementType;
    side_.CountHits(*enemy);
    if (getsUp) Rest(*enemy);
    if (immune)
        enemy->Combat().AddActionControl("ArenaEliteImmuneAllControl",
                                         ActionControlType::ImmuneControl | ActionControlType::ImmuneWorld2 |
                                             ActionControlType::ImmuneAllEffect | ActionControlType::ImmuneKnockBack);
    if (auto* bar = enemy->Find<EntityHPBar>("HPBar")) bar->Init4Pvp(level.DrEnemyLevel.DisplayLevel);
    return enemy;
}

EntityEnemy* DuelField::GetUp(EnemyElement element) {
    // Unlike those of a wave, it gets a height that is drawn anew.
    return Come(std::move(element), Across, RandomUtils::NextFloat(), true);
}

DuelWaves::DuelWaves(DuelSide& side) : WorldWaveControl(side, 0), side_(side) {}
std::unique_ptr<WaveEnemyControl> DuelWaves::AcquireWaveEnemyControl(int) {
    return std::make_unique<DuelField>(side_, *this);
}

}  // namespace kelvrax
