// Who comes to the Twilight Ancient Tree besides those who live in it
#include "battle/enemies/MultiMode.h"
#include "battle/enemies/RepairingSage.h"

namespace kelvrax {
namespace {

REGISTER_FOES(EntityEnemy, "EntityDuskTreeInfantryEnemy", "EntityDuskTreeShooterEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityDuskTreeInfantryEnemy");
REGISTER_FOES(MultiModeArcher<>, "MMEntityDuskTreeShooterEnemy");
REGISTER_FOES(RepairingSage<>, "EntityDuskTreeMagicianEnemy");

}  // namespace
}  // namespace kelvrax
