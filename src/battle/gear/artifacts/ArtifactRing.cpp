// Shots of wind slimes go on through whom they hit, weaker than before.
#include <algorithm>

#include "battle/perks/Perk.h"
#include "battle/records/SpawnData.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

constexpr EnumTowerId Piercing[] = {EnumTowerId::Yana, EnumTowerId::Wynne, EnumTowerId::Haku, EnumTowerId::Jack};

class ArtifactRing final : public Perk {
    struct Numbers {
        float AtkRate = 0, Num = 0;
        FIELDS(AtkRate, Num)
    };
    Params<Numbers> numbers_{*this};

    void OnShot(EntityTower& tower, EntityDataProjectile& shot) override {
        if (std::ranges::count(Piercing, static_cast<EnumTowerId>(tower.towerId)) == 0) return;
        const BulletAttribute first = *shot.BulletAttributes.front();
        for (int i = 0; i < static_cast<int>(numbers_->Num); ++i) {
            auto further = std::make_shared<BulletAttribute>();
            further->attack = true;
            further->multiple = first.multiple;
            further->damage = first.damage * numbers_->AtkRate;
            shot.BulletAttributes.push_back(std::move(further));
        }
    }
};
REGISTER_PERK(ArtifactRing, Artifact, 100003);

}  // namespace
}  // namespace kelvrax
