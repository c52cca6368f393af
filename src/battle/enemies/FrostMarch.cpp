#include "battle/enemies/FrostMarch.h"

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/entities/EntityParticle.h"
#include "battle/zones/ItemHollisPumpkinBomb.h"

namespace kelvrax {
namespace {

constexpr int IceBurst = 34202;
constexpr float DiesAfter = 0.2f, LastStep = -2;

}  // namespace

void FrostMarch::Reset() {
    if (running_) who_.Combat().RemoveActionControl(Shield);
    running_ = exploded_ = false;
}

void FrostMarch::SetDeathMartyrdomExplosionJuli(float distance, float damage) {
    distance_ = distance;
    damage_ = damage;
}

bool FrostMarch::Begin() {
    const bool canWalk = who_.CanMove() && !who_.IsEaten && !ItemHollisPumpkinBomb::On(who_);
    if (running_ || !canWalk || !who_.Combat().HaveBuff(Shield)) return false;
    running_ = true;
    who_.SetIsDead(false);
    who_.Combat().Attributes()->HealthPoint().SetBase(0);  // also if it was sacrificed: skills let it go its way
    who_.UpdateHealth();
    who_.Combat().RemoveAllBuffs();
    who_.EndAll();                   // it only walks
    who_.GetNode().SetActive(true);  // also from the midst of a leap
    who_.Combat().AddActionControl(Shield, ActionControlType::HurtForbid | ActionControlType::ImmuneControl);
    who_.Marks().Came(Shield);
    who_.Play("walk", true);
    return true;
}

void FrostMarch::Walk(float seconds) {
    if (exploded_) return;
    const EntityPlayer* wall = who_.Level().Towers().entityPlayer();
    const engine::Vec3 here = who_.GetNode().WorldPosition();
    const float next = here.x - who_.MoveSpeed() * seconds / TowerControl::YardsMultiple;
    if (!wall || next < LastStep || next - wall->GetWallPointX() < distance_ / TowerControl::YardsMultiple)
        return Explode();
    who_.GetNode().SetWorldPosition({next, here.y, here.z});
}
void FrostMarch::Explode() {
    exploded_ = true;
    who_.Marks().Gone(Shield);
    who_.Level().ShowEntity<EntityParticleAutoHide>(IceBurst, EntityData(who_.GetNode().WorldPosition()));
    who_.EachSlime([this](EntityTower& tower) { who_.Hit(tower, tower.MaxHp() * damage_); });
    who_.After(DiesAfter, [this] { who_.DieNow(); });
}

}  // namespace kelvrax
