/*
 * Brings an enemy closer to the wall in a leap of one second. DoChuanSong sets leaping_ and lays
 * out all steps in advance, and Land shifts the body while it is hidden. DoChuanSong doesn't ask
 * CanChuanSong itself, so the caller has to. A first strike sets HasAttack, which rules out
 * further leaps until OnStart.
 */
#include "battle/enemies/Leaping.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/entities/EntityParticle.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

constexpr float Fades = 0.3f, Gone = 0.1f, Appears = 0.4f, Recovers = 0.2f;
constexpr float FieldEdge = 5.6f;  // who is beyond isn't seen

float WallX(const LevelControl& level) {
    const EntityPlayer* wall = level.Towers().entityPlayer();
    return wall ? wall->GetWallPointX() : 0;
}

}  // namespace

void Leaping::OnStart() {
    HasAttack = leaping_ = false;
    GetNode().SetActive(true);
}

bool Leaping::CanChuanSong(float distance) const {
    const float x = GetNode().WorldPosition().x;
    return !IsDead() && !leaping_ && !HasAttack && !IsBoss() && !IsMaster() && !isSummon && x < FieldEdge &&
           x - WallX(Level()) > distance / TowerControl::YardsMultiple;
}

void Leaping::DoChuanSong(float distance) {
    leaping_ = true;
    Play("daiji", true);
    ShowPuff();
    // Counted from the start of the leap: hidden at 0.3 seconds, moved at 0.4, shown at 0.8, free
    // to act at 1.
    After(Fades, [this] { GetNode().SetActive(false); });
    After(Fades + Gone, [this, distance] { Land(distance); });
    After(Fades + Gone + Appears, [this] { GetNode().SetActive(true); });
    After(Fades + Gone + Appears + Recovers, [this] { leaping_ = false; });
}
void Leaping::Land(float distance) {
    const engine::Vec3 here = GetNode().WorldPosition();
    const float closest = WallX(Level()) + AttackRange / TowerControl::YardsMultiple;
    const float next = std::max(here.x - distance / TowerControl::YardsMultiple, closest);
    // Who already stands nearer than closest stays put: at 1.5 with closest 2, next is 2 and the
    // smaller 1.5 wins.
    GetNode().SetWorldPosition({std::min(next, here.x), here.y, here.z});
    ShowPuff();
}
void Leaping::ShowPuff() {
    Level().ShowEntity<EntityParticleAutoHide>(EnumEntity::EntityZDYan, EntityData(GetNode().WorldPosition()));
}

}  // namespace kelvrax
