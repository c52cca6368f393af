// A blizzard weakens and hurts all heroes as long as this one lives. Now and then it hails, harder each time.
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

// Lays two lasting buffs on the heroes when the fight begins, then lets a timed skill hail on
// them. The blizzard's damage is fixed from the attack at the start, while the hail's is worked
// out anew at each fall from strikes_, which runs on from one hail to the next.
class EntityRaidBoss4 final : public EntityRaidBossBase {
    struct Numbers {
        float interval1 = 1, damage1 = 0, atkreduce = 0;                       // of the blizzard
        float duration = 3, interval2 = 0.5f, damage2 = 0, damageIncreas = 0;  // of the hail
        FIELDS(interval1, damage1, atkreduce, duration, interval2, damage2, damageIncreas)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill hail_{*this};
    // Counts the falls of hail in this fight, not the boss's own blows.
    int strikes_ = 0;

    EnumSound StrikeSound() const override { return EnumSound::tf_Boss4attack; }

    void Fight() override {
        See(EnumEntity::SnowCalm, Road());
        EachSlime([this](EntityTower& tower) {
            Give(tower, {.BuffName = "BaoFengXueGongJiLi", .Value1 = numbers_->atkreduce * -100 * ShareOf(&tower)});
            Give(tower, {.BuffName = "BaoFengXueDamage",
                         .Value1 = Attack() * numbers_->damage1,
                         .Interval1 = numbers_->interval1});
        });
        strikes_ = 0;
        hail_.Begin({.lasts = numbers_->duration}, [this](Phase& hail) {
            PlaySound(EnumSound::tf_Boss4skill);
            constexpr engine::Vec3 Above{0, 3};
            // The sign hangs above the main hero. Without one it is left out, and the hail falls
            // all the same.
            if (const EntityTower* middle = Level().Towers().MainEntityTower())
                hail.See(EnumEntity::GuildRaidWorld4Mfz, middle->HitPoint().WorldPosition() + Above);
            // The phase is held by reference, so it has to outlive the calls it makes.
            hail.Every(numbers_->interval2, [this, &hail] { HailFalls(hail); });
        });
    }
    void HailFalls(Phase& hail) {
        // Stands outside the walk over the heroes, so the count rises once for each fall and all
        // heroes take the same. With a damageIncreas of 0.1 the factors are 1, 1.1, 1.2 and so on.
        const float damage = Attack() * numbers_->damage2 * (1 + numbers_->damageIncreas * strikes_++);
        EachSlime([&](EntityTower& tower) {
            hail.See(EnumEntity::GuildRaidWorld4IceDrop, tower.HitPoint().WorldPosition());
            DoSkillAttackTower(tower, damage);
        });
    }
};
REGISTER_FOES(EntityRaidBoss4, "EntityRaidBoss4");

}  // namespace
}  // namespace kelvrax
