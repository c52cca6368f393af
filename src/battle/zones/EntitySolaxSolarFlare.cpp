/*
 * Runs the flare's life on timers: it burns at once and then each second, and after its time
 * either bursts or ends. While it lies there it may also lend a buff to enemies that stand in a
 * second flare as well. Burns and burst choose their enemies through the same Reached test.
 */
#include "battle/zones/EntitySolaxSolarFlare.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/AllianceControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float Radius = 0.65f, Explodes = 0.6f;

}  // namespace

void EntitySolaxSolarFlare::OnStart() {
    // Meets finds the other flares through the same AllianceControl.
    Level().Allies().Join(*this);
    Find<engine::Node>("SolarFlare")->SetActive(true);
    Find<engine::Node>("SolarFlareHit")->SetActive(false);
    Burn();
    // With 3 seconds, burns fall at 0, 1 and 2: the tick at 3 brings left to 0 and does nothing.
    Every(1, [this, left = numbers.seconds]() mutable {  // the last second ends with the burst
        if (--left > 0) Burn();
    });
    // A share of 0.2 becomes a Value1 of -20.
    if (numbers.lessHealth > 0)
        Lend({.buff = {.BuffName = "SolarFlareReduceMaxHP",
                       .Value1 = numbers.lessHealth * -100,
                       .TakesHealth = !AgainstGiant()},
              .where = [this](EntityEnemy& enemy) { return Near(Radius).Fits(enemy) && Meets(enemy); }});
    After(numbers.seconds, [this] { numbers.bursts.attack > 0 ? Burst() : End(); });
}
bool EntitySolaxSolarFlare::Meets(EntityEnemy& enemy) {
    return std::ranges::any_of(Level().Allies().Zones<EntitySolaxSolarFlare>(), [&](EntitySolaxSolarFlare* other) {
        return other != this && other->Near(Radius).Fits(enemy);
    });
}
Where EntitySolaxSolarFlare::Reached() {
    return [inside = Near(Radius)](EntityEnemy& enemy) { return enemy.CanAttacked() && inside.Fits(enemy); };
}
void EntitySolaxSolarFlare::Burn() {
    EachEnemy(Reached(), [this](EntityEnemy& enemy) { Hit(enemy, DamageTo(enemy, numbers.burns)); });
}
void EntitySolaxSolarFlare::Burst() {
    EndAll();
    Find<engine::Node>("SolarFlare")->SetActive(false);
    Find<engine::Node>("SolarFlareHit")->SetActive(true);
    PlaySound(EnumSound::tf_Solaxskill);
    Stay(Explodes);
    EachEnemy(Reached(), [this](EntityEnemy& enemy) {
        Hit(enemy, DamageTo(enemy, numbers.bursts));
        Give(enemy, {.BuffName = "BeaconZhiMang", .Value1 = -100, .Duration = numbers.blinds});
    });
}

}  // namespace kelvrax
