/*
 * Turns a death under the frost shield into a last walk to the wall. Rescue takes the death back
 * and sets martyr_, OnExecute then moves the body on until it is near enough, and Explode strikes
 * the heroes and leaves the real end to DieNow. OnShow clears both flags, so the walk and the
 * burst happen once per showing.
 */
#include "battle/enemies/GreatWall.h"

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/entities/EntityParticle.h"
#include "battle/zones/ItemHollisPumpkinBomb.h"

namespace kelvrax {
namespace {

constexpr int IceBurst = 34202;
constexpr float DiesAfter = 0.2f, LastStep = -2;

}  // namespace

void GreatWall::OnShow() {
    martyr_ = exploded_ = false;
    EntityEnemy::OnShow();
}

void GreatWall::SetDeathMartyrdomExplosionJuli(float distance, float damage) {
    distance_ = distance;
    damage_ = damage;
}

bool GreatWall::Rescue() {
    const bool canWalk = !IsEaten && !ItemHollisPumpkinBomb::On(*this);
    if (martyr_ || !canWalk || !Combat().HaveBuff(FrostShield)) return false;
    martyr_ = true;
    SetIsDead(false);
    // martyr_ has to be set by now: OnRemoveBuff reads it to skip the base handling for the
    // shield.
    Combat().RemoveAllBuffs();
    Combat().AddActionControl(FrostShield, ActionControlType::HurtForbid | ActionControlType::ImmuneControl);
    Marks().Came(FrostShield);
    Play("walk", true);
    return true;
}

void GreatWall::OnExecute(float seconds) {
    if (!martyr_ || exploded_) return;
    const EntityPlayer* wall = Level().Towers().entityPlayer();
    const engine::Vec3 here = GetNode().WorldPosition();
    const float next = here.x - MoveSpeed() * seconds / TowerControl::YardsMultiple;
    // Without a wall it explodes where it stands; LastStep ends the walk whatever the distance
    // says.
    if (!wall || next < LastStep || next - wall->GetWallPointX() < distance_ / TowerControl::YardsMultiple)
        return Explode();
    GetNode().SetWorldPosition({next, here.y, here.z});
}
void GreatWall::Explode() {
    exploded_ = true;
    Marks().Gone(FrostShield);
    Level().ShowEntity<EntityParticleAutoHide>(IceBurst, EntityData(GetNode().WorldPosition()));
    EachSlime([this](EntityTower& tower) { Hit(tower, tower.MaxHp() * damage_); });
    After(DiesAfter, [this] { DieNow(); });
}

}  // namespace kelvrax
