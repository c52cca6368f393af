// An orb of flame drops on the nearest enemy and burns those around it. Bosses don't mind.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

class ArtifactOrb final : public Perk {
    struct Numbers {
        float Cd = 0, Distance = 0, MaxHpDamage = 0, MaxEliteHpDamage = 0;
        FIELDS(Cd, Distance, MaxHpDamage, MaxEliteHpDamage)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        if (numbers_->Cd > 0) WheneverReady(numbers_->Cd, [this] { return Drop(); });
    }
    bool Drop() {
        TowerAttribute* aim = Level().Towers().GetTowerAttribute(Tower().towerId);
        const EntityEnemy* target = aim ? aim->GetNearTarget() : nullptr;
        if (!target) return false;
        const engine::Vec3 place = target->GetNode().WorldPosition();
        See(EnumEntity::OrbOfFlameEffect, place);
        EachEnemy(Within(place, numbers_->Distance / TowerControl::YardsMultiple),
                  [this](EntityEnemy& enemy) { Hit(enemy, ByCaster(enemy.PartOfHealth(ShareOf(enemy)))); });
        return true;
    }
    float ShareOf(const EntityEnemy& enemy) const {
        const std::string& rank = enemy.Combat().monsterType;
        return rank == "Ordinary" ? numbers_->MaxHpDamage : rank == "Elite" ? numbers_->MaxEliteHpDamage : 0;
    }
};
REGISTER_PERK(ArtifactOrb, Artifact, 100009);

}  // namespace
}  // namespace kelvrax
