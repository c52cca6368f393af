/*
 * Compares what a hero suffers with what was shown at the last look, and acts where the two
 * differ: an event about silence, a sound and an animation for stone, a mark for being taunted.
 * The shield's bar and the damage numbers have calls of their own and don't depend on LookAt. What
 * was last shown is kept in one component on the hero's node, and Begin empties it so that a new
 * showing starts neither silenced nor of stone.
 */
#include "battle/towers/HeroSigns.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/shown/EntityTowerHurt.h"
#include "battle/towers/EntityTower.h"
#include "data/EnumEntity.h"
#include "engine/draw/Bar.h"
#include "framework/events/BattleEvents.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int MaxNumbers = 3;                                                                  // over one hero at once
const std::string Taunted = "Taunt", Stone = "ShihuaXuanyun", RaidStone = "RaidBoss12Shihua";  // made once
const std::string Silenced = "Silence";

bool IsTaunted(const EntityTower& hero) {  // by its target
    const TowerAttribute* aim = hero.Level().Towers().GetTowerAttribute(hero.towerId);
    const EntityEnemy* target = aim ? aim->currentAttackendEnemy() : nullptr;
    return target && !target->IsDead() && target->IsFristAttack;
}

}  // namespace

HeroSigns& HeroSigns::Of(const EntityTower& hero) {
    return hero.GetNode().GetOrAdd<HeroSigns>();
}
void HeroSigns::Begin() {
    numbers_.clear();
    silenced_ = stone_ = false;
}

void HeroSigns::LookAt(EntityTower& hero) {
    CombatEntity& combat = hero.Combat();
    const bool silenced = combat.HaveBuff(Silenced) || combat.HaveBuff(Stone);  // who is only stunned still casts
    // std::exchange stores the new state and returns the old one, so the event goes out once for
    // each change and not with each look.
    if (std::exchange(silenced_, silenced) != silenced)
        hero.Level().Tell(GameSkillSilenceEventArgs{.TowerId = hero.towerId, .State = silenced ? 1 : 0});
    // Either buff makes it stone. If one takes over from the other between two looks, nothing is
    // played again.
    const bool stone = combat.HaveBuff(Stone) || combat.HaveBuff(RaidStone);
    if (std::exchange(stone_, stone) != stone) TurnToStone(hero, stone);
    // There is no flag for this one: the marks themselves know whether it is shown.
    if (const bool taunted = IsTaunted(hero); taunted != hero.Marks().Shows(Taunted))
        taunted ? hero.Marks().Came(Taunted) : hero.Marks().Gone(Taunted);
}
void HeroSigns::TurnToStone(EntityTower& hero, bool stone) {
    SoundExtension::PlaySound(stone ? EnumSound::tf_bossclg2petri1 : EnumSound::tf_bossclg2petri2);
    hero.Play(stone ? "shihua" : "daiji", !stone);
}

void HeroSigns::ShowShield(const EntityTower& hero) {
    auto* bar = hero.Find<engine::Bar>("ShieldBar");
    if (!bar) return;
    const CappedValue shield = hero.Combat().CurrentShield();
    const bool holds = !hero.IsDead() && shield.Value() > 0;
    bar->GetNode().SetActive(holds);
    if (holds) bar->SetValue(shield.Percent());
}

// Where there is no room for another number, a plain hit takes over the oldest plain one.
void HeroSigns::ShowDamage(EntityTower& hero, float value, EnumAttackEnemy kind) {
    // References whose number has gone are empty. They must go first, since the branch below
    // writes through the last one without looking.
    std::erase_if(numbers_, [](const auto& number) { return !number; });
    const bool critical = kind == EnumAttackEnemy::CRITICAL;
    if (hero.DamageTipNum < MaxNumbers) {
        EntityHurtData data(value, critical ? kind : EnumAttackEnemy::ATTACK, &hero,
                            *hero.Find<engine::Node>("damageTransform"));
        // Where several stand one above the other, a number that high would seem to be the next one's.
        data.IsBossChallenge = hero.Level().GetGameMode() == GameMode::BossChallenge;
        const auto number = hero.Level().ShowDamageEntity<EntityTowerHurt>(
            critical ? EnumEntity::SlmCritical : EnumEntity::SlmInjured, std::move(data));
        if (number && !critical) numbers_.push_back(number);
    } else if (!critical && !numbers_.empty()) {
        // From a, b, c it makes b, c, a: the oldest gets the new value and is now the last to be
        // rewritten. A critical hit that finds no room isn't shown, nor is a plain one when no
        // plain number is left.
        std::ranges::rotate(numbers_, numbers_.begin() + 1);
        numbers_.back()->RefreshUI(value);
    }
}

}  // namespace kelvrax
