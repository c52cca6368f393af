// A poisoner: all heroes are poisoned and weak as long as it lives. It drinks its own brews, and badly hurt it
// stands in a circle of poison that slows the heroes down.
#include <array>

#include "battle/raid/EntityRaidBossBase.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

// Poisons and weakens the heroes from the start, and strengthens itself with brews on a timer of
// its own. Below its threshold of health a timed skill raises the circle, whose slowing, damage,
// sight and sound all hang on the phase that Fight hands to Poison.
class EntityRaidBoss8 final : public EntityRaidBossBase {
    static constexpr float Raises = 0.467f, Lands = 0.333f;  // its arms, around the circle
    struct Numbers {
        float hpDamagePer = 0, atkReduce = 0;  // of the poison
        float interval = 0, atkAdd = 0, atkSpeedAdd = 0, criticalAdd = 0, avoRateAdd = 0, dodgeRateAdd = 0;  // brews
        float duration = 0, interval3 = 1, damageByAtk = 0, atkSpeedReduce = 0;  // of the circle
        float damageIncrease = 0, atkSpeedReduceIncrease = 0;
        FIELDS(hpDamagePer, atkReduce, interval, atkAdd, atkSpeedAdd, criticalAdd, avoRateAdd, dodgeRateAdd, duration,
               interval3, damageByAtk, atkSpeedReduce, damageIncrease, atkSpeedReduceIncrease)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill circle_{*this};

    void Fight() override {
        See(EnumEntity::GuildRaidWorld8Jdkc, GetNode().WorldPosition());
        EachSlime([this](EntityTower& tower) {
            // Without damage no poison is given, but the weakness below comes in any case.
            if (numbers_->hpDamagePer > 0)
                Give(tower,
                     {.BuffName = "PoisonDukeDamage", .Value1 = tower.MaxHp() * numbers_->hpDamagePer, .Interval1 = 1});
            Give(tower, {.BuffName = "PoisonAttackReduce", .Value1 = numbers_->atkReduce * -100 * ShareOf(&tower)});
        });
        if (numbers_->interval > 0) Every(numbers_->interval, [this] { DrinkBrews(); });
        // The phase has room for raising the arms, the poison and lowering them: with a duration
        // of 4 that is 0.467 + 4 + 0.333 = 4.8 seconds. Poison starts after the first part.
        circle_.Begin({.below = 0.3f, .lasts = Raises + numbers_->duration + Lands, .clip = "attack2"},
                      [this](Phase& circle) { circle.After(Raises, [this, &circle] { Poison(circle); }); });
    }

    void DrinkBrews() {  // two of five
        // The first two are given in percent, so 0.1 becomes 10; the other three pass as they are.
        std::array<std::pair<const char*, float>, 5> brews{{{"RaidBoss8BrewAttack", numbers_->atkAdd * 100},
                                                            {"RaidBoss8BrewAttackSpeed", numbers_->atkSpeedAdd * 100},
                                                            {"RaidBoss8BrewCriticalChance", numbers_->criticalAdd},
                                                            {"RaidBoss8BrewDamageAvoidance", numbers_->avoRateAdd},
                                                            {"RaidBoss8BrewDodge", numbers_->dodgeRateAdd}}};
        for (std::size_t i = 0; i < 2; ++i) {
            // Moves a random brew of those not yet drawn to place i, so the same one cannot come
            // twice in a round: the first draw has five to choose from, the second the four after
            // it.
            std::swap(brews[i], brews[i + RandomUtils::Next(static_cast<int>(brews.size() - i))]);
            // A brew without strength is drawn but not given, and no other takes its place, so a
            // round may bring fewer than two.
            if (brews[i].second > 0) Give(*this, {.BuffName = brews[i].first, .Value1 = brews[i].second});
        }
    }
    void Poison(Phase& circle) {
        Play("attack2", true);
        circle.See(EnumEntity::EntityDuwuGround, GetNode().WorldPosition());
        // The sound starts here, while the capture is built, and what PlaySound returns is kept so
        // that the end of the phase can stop it.
        circle.AtEnd([sound = PlaySound(EnumSound::tf_Boss8skill)] { SoundExtension::StopSound(sound); });
        // The slowing is fixed for the whole circle, while the damage below takes the attack anew
        // at each tick.
        const float slower = numbers_->atkSpeedReduce * circle_.Grown(numbers_->atkSpeedReduceIncrease);
        EachSlime([&](EntityTower& tower) {
            circle.Give(tower, {.BuffName = "RaidBoss8SWDZAttackSpeed", .Value1 = slower * -100});
        });
        circle.Every(numbers_->interval3, [this] {
            const float damage = Attack() * numbers_->damageByAtk * circle_.Grown(numbers_->damageIncrease);
            EachSlime([&](EntityTower& tower) { DoSkillAttackTower(tower, damage); });
        });
    }
};
REGISTER_FOES(EntityRaidBoss8, "EntityRaidBoss8");

}  // namespace
}  // namespace kelvrax
