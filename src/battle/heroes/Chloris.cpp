// Chloris puts enemies to sleep with a shower of petals. Where one of them falls a bud may grow, which weakens those
// around it and cheers the team on.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/allies/EntityMysticalBud.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/artifacts/SoonerCast.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

// Cheer gives the buff under this name, and OnBullet and OnFrame count its stacks by it. A second
// spelling anywhere would leave those counts at nothing.
constexpr const char* Cheered = "NatureEmissaryAttackSpeedAdd";

class ChlorisBreak final : public Perk {  // the others share in what buds give her, and who is cheered hits harder
    struct Numbers {
        float param1 = 0, param2 = 0;
        FIELDS(param1, param2)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::All; }
    // The rate is a plain field on the combat entity and not a buff that runs out, so it has to be
    // set back for all towers at the end.
    void OnStart() override {
        AtEnd([this] {
            for (EntityTower* tower : Level().Towers().All()) tower->Combat().addLastDamageRateChloris = 0;
        });
    }
    // The rate is assigned, not added, so it follows the stacks as they stand at this shot. With
    // param1 0.02 and 3 stacks it is 0.06, and it is 0 again at the first shot after the cheer has
    // run out.
    void OnBullet(EntityTower& tower, EntityEnemy&, BulletAttribute&) override {
        CombatEntity& cheered = tower.Combat();
        cheered.addLastDamageRateChloris = numbers_->param1 * static_cast<float>(cheered.GetBuffStackCount(Cheered));
    }

public:
    // Cheer asks for this when it reaches slimes other than Chloris. At 0.5 they get half of what
    // she gets.
    float Share() const { return numbers_->param2; }
};
REGISTER_PERK(ChlorisBreak, Level150, 116);

class ChlorisFlowerCannonSkillHandler final : public Perk {
    struct Numbers {
        float time = 0, damageincrease = 0, hpreduce = 0;
        FIELDS(time, damageincrease, hpreduce)
    };
    Params<Numbers> numbers_{*this};
    static constexpr int Petals = 1020;

    // This returns 0 on every path. The hook only serves to notice whom the petals strike, and
    // Enchant does the rest.
    float BeforeHit(EntityTower&, CombatEntity& whom, DamageAction& hit) override {
        if (Level().GetGameMode() == GameMode::BossChallenge) return 0;  // its giants never sleep
        auto* enemy = dynamic_cast<EntityEnemy*>(whom.Body());
        if (enemy && hit.DamageSource == DamageSource::Skill && hit.Effect && hit.Effect->SkillId == Petals)
            After(0, [this, enemy = engine::Ref<EntityEnemy>(enemy)] {  // the petals themselves don't hurt more
                // The petals may have killed the enemy, or it may be gone, by the time this runs,
                // so both are asked again here.
                if (enemy && !enemy->IsDead()) Enchant(*enemy);
            });
        return 0;
    }
    // The sleep's duration goes through HeldByCaster, while the weakening runs for the plain time,
    // so the two need not end together.
    void Enchant(EntityEnemy& enemy) {
        Give(enemy, {.BuffName = "FlowerCannonHypnosis", .Duration = HeldByCaster(numbers_->time)});
        // The units differ: with damageincrease 0.3 and hpreduce 0.02 the buff carries -0.3, still
        // a fraction, and 2, in percent.
        if (Evolved())
            Give(enemy, {.BuffName = "FlowerCannonDamage",
                         .Value1 = -numbers_->damageincrease,
                         .Duration = numbers_->time,
                         .Value2 = Newest() ? numbers_->hpreduce * 100 : 0,
                         .TakesHealth = !AgainstGiant()});
    }
};
REGISTER_PERK(ChlorisFlowerCannonSkillHandler, Skill, 11601);

class ChlorisNatureEmissarySkillHandler final : public Perk {
    struct Numbers {
        float time = 0, param1 = 0, param2 = 0, damage = 0;
        int max = 0, layer = 0;
        FIELDS(time, param1, param2, damage, max, layer)
    };
    Params<Numbers> numbers_{*this};
    static constexpr const char* Stronger = "NatureEmissaryFinalDamage";

    // The stronger buff is given without a duration, so it has to be taken away here when stacks
    // of the cheer are lost.
    void OnFrame(float) override {
        CombatEntity& own = Tower().Combat();
        const bool strong = Newest() && own.GetBuffStackCount(Cheered) >= numbers_->layer;
        // Something happens only on a change. With layer 5, the fifth stack gives the buff, a
        // sixth does nothing, and falling back to 4 removes it. Without this return the buff would
        // be given again on every frame.
        if (strong == own.HaveBuff(Stronger)) return;
        if (strong)
            Give(Tower(), {.BuffName = Stronger, .Value1 = numbers_->damage});
        else
            own.RemoveBuff(Stronger);
    }

public:
    // Plant calls this once for each bud, so a twin cheers the team a second time.
    void Cheer() {  // a bud has come
        const auto* mechanic = Other<ChlorisBreak>();
        EachSlime([&](EntityTower& tower) {
            // Chloris gets the whole, the others the share of ChlorisBreak, or nothing while she
            // lacks that perk. With param1 0.1 and a share of 0.5 she gets 10 and the others 5;
            // param2 is scaled by the same share.
            const float share = &tower == &Tower() ? 1 : mechanic ? mechanic->Share() : 0;
            if (share > 0)
                Give(tower, {.BuffName = Cheered,
                             .Value1 = numbers_->param1 * share * 100,
                             .Duration = numbers_->time,
                             .CustomStackCount = numbers_->max,
                             .Value2 = Evolved() ? numbers_->param2 * share : 0});
        });
    }
};
REGISTER_PERK(ChlorisNatureEmissarySkillHandler, Skill, 11603);

class ChlorisFairyGardenSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, param2 = 0, movespeed = 0, attackspeed = 0, damage = 0;
        FIELDS(param1, param2, movespeed, attackspeed, damage)
    };
    Params<Numbers> numbers_{*this};

public:
    // This only describes the buff; Plant hands it to the bud. The damage is worked out from her
    // attack at that moment, so a later change of attack shows in the next bud and not in those
    // already standing.
    StatusConfigDto Garden() const {  // around each bud
        if (IsOld())
            return {.BuffName = "ChlorisFairyGardenDamage",
                    .Value1 = ByCaster(numbers_->param1 * Attack()),
                    .Value2 = -numbers_->param2,
                    .Interval1 = 1};
        return {.BuffName = "ChlorisFairyGardenMoveSpeed",
                .Value1 = numbers_->movespeed * 100,
                .Value2 = numbers_->attackspeed * 100,
                .Value3 = Evolved() ? -numbers_->damage : 0};
    }
};
REGISTER_PERK(ChlorisFairyGardenSkillHandler, Skill, 11604);

class ChlorisMysticalBudSkillHandler final : public Perk {
    struct Numbers {
        float chance = 0, time = 0, param1 = 0, maxHP = 0, atkreduce = 0, Bossreduce = 0;
        float twin = 0, CooldownReduce = 0, MaxReduce = 0;  // with her artifact
        FIELDS(chance, time, param1, maxHP, atkreduce, Bossreduce, twin, CooldownReduce, MaxReduce)
    };
    Params<Numbers> numbers_{*this};
    SoonerCast sooner_{*this};
    // BeforeWall is the least distance a bud keeps from the wall point, and Reach is how far a
    // blossom strikes.
    static constexpr float BeforeWall = 0.45f, Reach = 2;

    // The place is tested before the roll, so an enemy that goes beyond her range point costs no
    // roll and leaves nothing.
    void OnEnemyGone(EntityEnemy& enemy) override {
        const EntityPlayer& wall = *Level().Towers().entityPlayer();
        const engine::Vec3 place = enemy.HarmPoint().WorldPosition();
        if (place.x > wall.GetRangePointX() || !Chance(numbers_->chance)) return;
        Plant(place);
        // Without the artifact twin is 0 and all ends here. The sooner cast below hangs on the
        // same roll, so it comes with a twin or not at all.
        if (numbers_->twin <= 0 || !Chance(numbers_->twin)) return;
        // The step is at least 0.4 to either side, which keeps the twin from standing in the first
        // bud: aside(0.9f) lies between 0.4 and 0.9 or between -0.9 and -0.4.
        const auto aside = [](float furthest) { return RandomUtils::Range(0.4f, furthest) * (Chance(0.5f) ? 1 : -1); };
        const auto [lowest, highest] = Level().Area().GetEnemyAreaY();
        // The step can lead off the road, so the height is clamped: with a highest of 2, a place
        // at 1.8 moved by 0.5 ends at 2 and not 2.3. Plant sees to the other axis.
        Plant({place.x + aside(0.9f), std::clamp(place.y + aside(0.8f), lowest, highest)});
        sooner_.By(numbers_->CooldownReduce, numbers_->MaxReduce);
    }
    void Plant(engine::Vec3 place) {
        // An enemy may fall right at the wall. With the wall point at 1, a bud due at 1.2 is moved
        // to 1.45, and one at 3 stays.
        place.x = std::max(place.x, Level().Towers().entityPlayer()->GetWallPointX() + BeforeWall);
        // The callback holds a bare pointer to this perk, which therefore has to be there for as
        // long as a bud may still blossom.
        EntityMysticalBud::Numbers bud{.seconds = numbers_->time, .blossom = [this](engine::Vec3 at) { Blossom(at); }};
        if (!IsOld())
            bud.lends.push_back({.BuffName = "MysticalBudDamage",
                                 .Value1 = ByCaster(numbers_->param1 * Attack()),
                                 .Value2 = Newest() ? numbers_->atkreduce * -100 : 0,
                                 .Interval1 = 1});
        // The garden and the emissary are looked up at each planting, so neither is required and
        // one gained later counts from the next bud.
        if (const auto* garden = Other<ChlorisFairyGardenSkillHandler>()) bud.lends.push_back(garden->Garden());
        Tower().Lasting().Summon<EntityMysticalBud>(place, bud);
        if (auto* emissary = Other<ChlorisNatureEmissarySkillHandler>()) emissary->Cheer();
    }
    // There are three outcomes: an old one casts her own skill at the place, an evolved one
    // strikes all within Reach for part of their maximum health, and anything between does
    // nothing.
    void Blossom(engine::Vec3 at) {
        if (IsOld()) return CastOwn(at);
        if (Evolved())
            EachEnemy(Within(at, Reach), [this](EntityEnemy& enemy) {
                Hit(enemy, {.maxHp = numbers_->maxHP, .lessForBosses = numbers_->Bossreduce});
            });
    }
};
REGISTER_PERK(ChlorisMysticalBudSkillHandler, Skill, 11602);

}  // namespace
}  // namespace kelvrax
