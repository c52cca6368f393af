// Ice lies on the road for a while and freezes whoever steps on it.
#include "battle/gear/artifacts/RoadPlaces.h"
#include "battle/perks/EntityOnField.h"
#include "battle/towers/EntityTower.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

class EntityFrostedSprite final : public EntityOnField {
public:
    static constexpr EnumEntity Entity = EnumEntity::FrostedCrownEffect;
    struct Numbers {
        float seconds = 0;
    } numbers;

private:
    static constexpr float Radius = 1.2f;
    void OnStart() override {
        Stay(numbers.seconds);
        Lend({.buff = {.BuffName = "Frosted", .Duration = numbers.seconds}, .where = Near(Radius)});
    }
};

class ArtifactFrosted final : public Perk {
    struct Numbers {
        float Cd = 0, Time = 0, Num = 0;
        FIELDS(Cd, Time, Num)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        if (numbers_->Cd > 0 && numbers_->Time > 0) Every(numbers_->Cd, [this] { Freeze(); });
    }
    void Freeze() {
        for (const engine::Vec3 place : RoadPlaces(Level(), static_cast<int>(numbers_->Num)))
            Summon<EntityFrostedSprite>(place, {.seconds = HeldByCaster(numbers_->Time)});
    }
};
REGISTER_PERK(ArtifactFrosted, Artifact, 100006);

}  // namespace
}  // namespace kelvrax
