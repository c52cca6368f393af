// It burns all heroes as long as it lives, so that nothing heals them well. Now and then something falls on all of
// them.
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

// Gives the heroes two lasting buffs at the start, one against healing and one that burns, and
// then runs a timed skill that shows its fall first and hurts later. The burning is fixed from
// each hero's maximum health, the fall from the boss's attack.
class EntityRaidBoss6 final : public EntityRaidBossBase {
    struct Numbers {
        float interval1 = 2, damage1 = 0, cureReduce = 0, damage2 = 0, damageIncreas = 0;
        FIELDS(interval1, damage1, cureReduce, damage2, damageIncreas)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill meteor_{*this};

    void Fight() override {
        constexpr float Falls = 1;
        See(EnumEntity::GuildRaidWorld6Lhfs, GetNode().WorldPosition());
        EachSlime([this](EntityTower& tower) {
            Give(tower, {.BuffName = "RaidBoss6BleedCureReduce", .Value1 = -numbers_->cureReduce});
            Give(tower, {.BuffName = "RaidBoss6DominatorDamage",
                         .Value1 = tower.MaxHp() * numbers_->damage1,
                         .Interval1 = numbers_->interval1});
        });
        // Falls is both the length of the phase and the delay of the damage, so the two have to be
        // changed together.
        meteor_.Begin({.lasts = Falls}, [this](Phase& meteor) {
            PlaySound(EnumSound::tf_Boss6skill);
            EachSlime(
                [&](EntityTower& tower) { See(EnumEntity::GuildRaidWorld6Hlx, tower.HitPoint().WorldPosition()); });
            meteor.After(Falls, [this] {
                // Attack and growth are read at the impact, not at the warning, and the heroes are
                // gathered anew, so one that fell meanwhile is left out.
                const float damage = Attack() * numbers_->damage2 * meteor_.Grown(numbers_->damageIncreas);
                EachSlime([&](EntityTower& tower) { DoSkillAttackTower(tower, damage); });
            });
        });
    }
};
REGISTER_FOES(EntityRaidBoss6, "EntityRaidBoss6");

}  // namespace
}  // namespace kelvrax
