/*
 * Moves the wall along x for a fixed time and scorches enemies as they touch it: a hit first, then
 * a push, then a weakening and slowing buff, the last two as far as the numbers ask for them.
 */
#include "battle/zones/EntityWallOfFireGround.h"

#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"

namespace kelvrax {
namespace {

constexpr float Way = 10, Lasts = 3;  // units, seconds
constexpr float DungeonWay = 8, DungeonLasts = 1.5f;

}  // namespace

void EntityWallOfFireGround::OnStart() {
    const bool dungeon = Level().GetGameMode() == GameMode::Dungeons;
    const float way = dungeon ? DungeonWay : Way, takes = dungeon ? DungeonLasts : Lasts;
    WhenTouched([this](EntityEnemy& enemy) { Scorch(enemy); });
    // 10 units in 3 seconds make about 3.33 a second; in dungeons, 8 in 1.5 make about 5.33.
    Every(0, [this, speed = way / takes] {
        GetNode().SetPosition(GetNode().Position() + engine::Vec3{speed * Level().Now().dt, 0});
    });
    Stay(takes);
}
void EntityWallOfFireGround::Scorch(EntityEnemy& enemy) {
    Hit(enemy, numbers.harm, numbers.critical);
    const bool pushes = numbers.push > 0 && !AgainstGiant();
    // The hit above may have killed it.
    if (pushes && !enemy.IsDead() && !enemy.Immune(ActionControlType::ImmuneKnockBack))
        enemy.OnKnockBackByWaveGround(numbers.push);
    if (numbers.seconds > 0)
        Give(enemy, {.BuffName = "AgnarosFireWall",
                     .Value1 = numbers.weaker * -100,
                     .Duration = numbers.seconds,
                     .Value2 = numbers.slower * -100});
}

}  // namespace kelvrax
