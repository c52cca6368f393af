// Lunax's: her kills leave moon shards, which one blow against all enemies uses up. Her falling moons stun, and Solax
// is stronger beside her.
#include "battle/LevelControl.h"
#include "battle/controls/SkillCast.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/perks/EntityOnField.h"
#include "battle/perks/SkillCounter.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

constexpr int MoonShards = 5029, FlawlessRadiance = 5030;

class ArtifactTwin final : public Perk, public MayRefuse {
    struct Numbers {
        float Probability = 0, DamageRate = 0, Time = 0, AtkRate = 0;
        int MaxNum = 0, MinNum = 0;
        FIELDS(Probability, DamageRate, Time, AtkRate, MaxNum, MinNum)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter shards_{*this, SkillCounter::EndsWithHero, MoonShards};

    void OnStart() override {
        EntityTower* solax = Level().Towers().GetEntityTower(static_cast<int>(EnumTowerId::Solax));
        if (solax && solax->Stands() && GetArtifactSkillIsEffective(*this, FlawlessRadiance))
            Give(*solax, {.BuffName = "FlawlessRadianceAttackAdd",
                          .Value1 = static_cast<float>(Tower().Numbers().attack) * numbers_->AtkRate});
    }
    void OnKill(EntityTower&, EntityEnemy&, DamageAction&) override {
        if (Chance(numbers_->Probability)) shards_.Add(1, numbers_->MaxNum);
    }
    void OnCast(EntityTower&, engine::Vec3) override {
        if (AgainstGiant() || !GetArtifactSkillIsEffective(*this, FlawlessRadiance)) return;
        EachEnemy([this](EntityEnemy& enemy) {
            Give(enemy, {.BuffName = "FlawlessRadianceVertigo", .Duration = numbers_->Time});
        });
    }

    bool OnActive(engine::Vec3) override {
        const int shards = shards_.Count();
        if (shards < numbers_->MinNum) return false;
        shards_.Set(0);
        See(EnumEntity::TwinMoonRitualStaffEffect, Road());
        const float damage = ByCaster(Attack() * numbers_->DamageRate * static_cast<float>(shards));
        EachEnemy([=, this, critical = SkillCritical()](EntityEnemy& enemy) { Hit(enemy, damage, critical); });
        return true;
    }
    std::string_view WhyNot() override {
        return shards_.Count() < numbers_->MinNum ? "Not Enough Fragments to Cast" : "";
    }
};
REGISTER_PERK(ArtifactTwin, Artifact, 100020);

}  // namespace
}  // namespace kelvrax
