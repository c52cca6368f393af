#include "battle/allies/EntityGhost.h"

#include "battle/LevelControl.h"
#include "battle/controls/AllianceControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float Reach = 2.4f, Wakes = -1;  // units; so much longer until its first blow

}  // namespace

void EntityGhost::OnStart() {
    ready_ = Wakes;
    Play("chuxian");
    Stay(numbers.seconds);
}
float EntityGhost::AttackSpeed() const {
    return 1 + numbers.hurries * static_cast<float>(Level().Allies().Allies<EntityGhost>().size());
}
void EntityGhost::OnFrame(float seconds) {
    ready_ += seconds * AttackSpeed();
    if (ready_ < 1) return;
    for (EntityEnemy* enemy : Aim(1, Near(Reach))) {
        ready_ = 0;
        PlaySound(EnumSound::tf_dark200skill);
        Play("attack");
        ShootAt(*enemy, EnumEntity::Level200AnProjectile, [this](EntityEnemy& hit) {
            See(EnumEntity::Level200AnHitEffect, hit.HarmPoint().WorldPosition());
            if (numbers.touch) numbers.touch(hit);
        });
    }
}

}  // namespace kelvrax
