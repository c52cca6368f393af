// Hollis throws pumpkins that go off, and eats the candy of fallen enemies until there is a party.
#include <algorithm>
#include <ranges>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/artifacts/ArtifactPhantom.h"
#include "battle/perks/SkillCounter.h"
#include "battle/zones/ItemHollisPumpkinBomb.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

// The rate is written once, at the start, to each tower that the level holds at that moment.
class HollisBreak final : public Perk {  // some hits on the team do nothing
    struct Numbers {
        float param1 = 0;
        FIELDS(param1)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::Always; }
    void OnStart() override {
        for (EntityTower* tower : Level().Towers().All())
            Set(*tower, &CombatTraits::forceDamageZeroRate, numbers_->param1);
    }
};
REGISTER_PERK(HollisBreak, Level150, 115);

// A cast picks the targets and throws; each pumpkin then calls GoOff for the enemy it was thrown
// at. The critical roll belongs to the cast, so its pumpkins are critical together or not at all.
class HollisBombSkillHandler final : public Perk, public MayRefuse {
    struct Numbers {
        float param1 = 0, time = 0, attack = 0, AllyHP = 0, param2 = 0;
        FIELDS(param1, time, attack, AllyHP, param2)
    };
    Params<Numbers> numbers_{*this};
    static constexpr int Fewest = 3;
    static constexpr float Reach = 2;

    std::string_view WhyNot() override { return Enemies().empty() ? "No Enemy in the Battle Field Now." : ""; }
    void OnCast(EntityTower&, engine::Vec3) override {
        const bool critical = !ByStars() && SkillCritical();
        const ItemHollisPumpkinBomb::Numbers pumpkin{.seconds = numbers_->time,
                                                     .harm = [=, this](EntityEnemy& enemy) { GoOff(enemy, critical); },
                                                     .big = Newest()};
        int thrown = 0;
        const auto bomb = [&](EntityEnemy& enemy) {
            ++thrown;
            ItemHollisPumpkinBomb::Throw(Tower().Lasting(), enemy, pumpkin);
        };
        std::vector<EntityEnemy*> spared;
        // The list is walked from its last enemy to its first, each with its own roll. Those that
        // miss are kept in that order for the second pass.
        for (EntityEnemy* enemy : Enemies(&EntityEnemy::CanAttacked) | std::views::reverse)
            Chance(numbers_->param1) ? bomb(*enemy) : spared.push_back(enemy);
        // Tops up to Fewest without a further roll. With five enemies and one lucky roll, two of
        // the four spared get a pumpkin too; with only two enemies, two are all that fly.
        for (EntityEnemy* enemy : spared)
            if (thrown < Fewest) bomb(*enemy);
    }
    void GoOff(EntityEnemy& enemy, bool critical) {
        // Read before the hit, so that the splash is centred where the enemy stood even if the hit
        // kills it.
        const engine::Vec3 place = enemy.GetNode().WorldPosition();
        const float damage = DamageTo(
            enemy, {.attack = numbers_->attack, .maxHp = Evolved() ? numbers_->AllyHP : 0, .lessForBosses = 1});
        Hit(enemy, damage, critical);
        // Neighbours take a part of the damage worked out for the struck enemy, not for
        // themselves: 200 with a param2 of 0.5 makes 100 for each.
        if (Newest()) EachEnemy(Within(place, Reach), [&](EntityEnemy& near) { Hit(near, damage * numbers_->param2); });
    }
};
REGISTER_PERK(HollisBombSkillHandler, Skill, 11501);

// Drink, called by the candy party perk, gives the stacks. OnFrame reads their number back from
// the tower and keeps the extra attack in step with it, also when stacks run out.
class HollisCandyElixirSkillHandler final : public Perk {  // each candy makes it hit harder; many, harder still
    struct Numbers {
        int stack = 0;
        float time = 0, hitRate = 0, damageincrease = 0;
        int layer = 0;
        float attack = 0, max = 0;
        FIELDS(stack, time, hitRate, damageincrease, layer, attack, max)
    };
    Params<Numbers> numbers_{*this};
    int strong_ = 0;  // candies that raise its attack now

    void OnStart() override { strong_ = 0; }
    // Drink and OnFrame must share this name, or the stacks given would not be the stacks counted.
    // Newest is asked first and so wins where both tiers hold.
    const char* Elixir() const {
        return Newest()    ? "candyElixirHitRateAdditional"
               : Evolved() ? "candyElixirHitRate"
                           : "candyElixirFinalDamageRate";
    }
    void OnFrame(float) override {
        if (!Newest() || numbers_->layer <= 0) return;
        // Only candies beyond layer count: with a layer of 5, eight stacks make 3 and four make 0.
        const int strong = std::max(Tower().Combat().GetBuffStackCount(Elixir()) - numbers_->layer, 0);
        // exchange stores the new count and returns the old one, so the buff is touched only in
        // frames where the count has changed.
        if (std::exchange(strong_, strong) == strong) return;
        // max caps the sum, not the single candy: 3 candies of 0.02 under a max of 0.05 give 0.05,
        // handed over as 5.
        if (strong > 0)
            Renew(Tower(), {.BuffName = "candyElixirAttack",
                            .Value1 = std::min(numbers_->max, numbers_->attack * static_cast<float>(strong)) * 100});
        else
            Tower().Combat().RemoveBuff("candyElixirAttack");
    }

public:
    void Drink() {
        if (numbers_->time <= 0 || numbers_->stack <= 0) return;
        StatusConfigDto elixir{.BuffName = Elixir(),
                               .Value1 = numbers_->damageincrease,
                               .Duration = numbers_->time,
                               .CustomStackCount = numbers_->stack};
        if (Evolved()) {
            elixir.Value1 = numbers_->hitRate;
            elixir.Value2 = numbers_->damageincrease;
        }
        Give(Tower(), elixir);
    }
};
REGISTER_PERK(HollisCandyElixirSkillHandler, Skill, 11504);

// Kills fill the candy count until it reaches max, then party_ runs for a time. While it runs no
// candy is gathered, and hits that arrive shrink enemies instead.
class HollisCandyPartySkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, time = 0;
        int max = 0;
        float attack = 0, movespeed = 0, maxHP = 0;
        FIELDS(param1, time, max, attack, movespeed, maxHP)
    };
    Params<Numbers> numbers_{*this};
    static constexpr const char* Shrunk = "CandyPartyReduceAttack";
    SkillCounter candies_{*this};
    Phase party_{*this};

    void OnEnemyDying(EntityEnemy& enemy) override {
        if (enemy.isSummon || !Tower().Stands() || party_.Running() || !Chance(numbers_->param1)) return;
        auto* phantom = Other<ArtifactPhantom>();
        candies_.Add(1 + (phantom ? phantom->KillEnemyGetCandy() : 0), numbers_->max);
        if (candies_.Count() >= numbers_->max) Celebrate();
        // One drink for each kill that gave candy, however many the phantom added, and also for
        // the kill that starts the party.
        if (auto* elixir = Other<HollisCandyElixirSkillHandler>()) elixir->Drink();
    }
    void Celebrate() {
        candies_.Set(0);
        party_.Begin(numbers_->time);
        Tower().TakeForm("party");
        party_.AtEnd([this] { Tower().TakeForm(""); });
    }
    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction&) override {
        if (!party_.Running() || enemy.IsDead() || enemy.Combat().HaveBuff(Shrunk)) return;
        // Fractions become negative percentages, 0.3 turning into -30. Slower movement needs the
        // evolved tier, less health the newest.
        Give(enemy, {.BuffName = Shrunk,
                     .Value1 = numbers_->attack * -100,
                     .Value2 = Evolved() ? numbers_->movespeed * -100 : 0,
                     .Value3 = Newest() ? numbers_->maxHP * -100 : 0,
                     .TakesHealth = !AgainstGiant()});
        // Asked again because the buff may not have taken; without this an enemy could look small
        // while being no weaker.
        if (enemy.Combat().HaveBuff(Shrunk))  // it grows again when that ends
            enemy.Scales().ApplyScaleModifier(Shrunk, {0.5f, 0.5f, 1}, 0.5f, ScaleMode::Multiply);
    }
};
REGISTER_PERK(HollisCandyPartySkillHandler, Skill, 11502);

// Each shot is a surprise. The evolved box has more in it the longer it is aimed at the same enemy.
class HollisLuckyBlindBoxSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, max = 0, param2 = 0;
        FIELDS(param1, max, param2)
    };
    Params<Numbers> numbers_{*this};
    engine::Ref<EntityEnemy> target_;
    int shots_ = 0;  // at it

    void OnStart() override {
        target_.Reset();
        shots_ = 0;
        AtEnd([this] { Tower().Combat().addDamageRateProject = 0; });
    }
    void OnAttack(EntityTower&, EntityEnemy& enemy, Volley&) override {
        if (target_.Get() == &enemy) return;
        target_ = enemy;
        shots_ = 0;
    }
    void OnShot(EntityTower& tower, EntityDataProjectile&) override {
        const bool grows = ByStars();
        // Growth starts at param1: with 0.1 and a param2 of 0.05 the shots add 0.1, 0.15, 0.2 and
        // so on, until max stops them below. Otherwise each shot draws anew between param1 and
        // max, and shots_ is left alone.
        const float more = grows ? numbers_->param1 + numbers_->param2 * static_cast<float>(shots_++)
                                 : RandomUtils::Range(numbers_->param1, numbers_->max);
        tower.Combat().addDamageRateProject = 1 + std::min(more, numbers_->max);
    }
};
REGISTER_PERK(HollisLuckyBlindBoxSkillHandler, Skill, 11503);

}  // namespace
}  // namespace kelvrax
