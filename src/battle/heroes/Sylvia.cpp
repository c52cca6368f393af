// Sylvia shelters the others at her own expense. Her mist clings to whom she hits, and binds its strength to the earth.
#include <cmath>
#include <optional>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/SkillCounter.h"
#include "battle/shots/EntityEnergy.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

// Slimes of the special element get all of what she gives, the others a share.
float ShareOf(const EntityTower& tower, float others) {
    return tower.Element() == EnumElement::Special ? 1 : others;
}

class SylviaBreak final : public Perk {  // who is hurt may be healed, and then shoots faster
    struct Numbers {
        float chance = 0, param1 = 0, Time = 0, ATKSpeedBuff = 0, param2 = 0;
        FIELDS(chance, param1, Time, ATKSpeedBuff, param2)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::All; }
    void OnHurt(EntityTower& tower, DamageAction& hit) override {
        // Hits that did no damage don't count, and nobody is brought back: a tower without hit
        // points is passed over. The chance is rolled last and decides over the healing and the
        // speed together.
        if (hit.DamageValue <= 0 || !tower.Stands() || tower.HP() <= 0 || !Chance(numbers_->chance)) return;
        const float share = ShareOf(tower, numbers_->param2);
        // Rounded down to whole hit points: a hit for 101, with a share of 0.5 and a param1 of
        // 0.3, heals 15 and not 15.15. A very small hit may heal nothing, yet the speed is still
        // given.
        tower.Combat().AddHP(std::floor(share * hit.DamageValue * numbers_->param1));
        Give(tower, {.BuffName = "SylviaAddAttackSpeed",
                     .Value1 = share * numbers_->ATKSpeedBuff * 100,
                     .Duration = numbers_->Time});
    }
};
REGISTER_PERK(SylviaBreak, Level150, 123);

class GlowgrassInsightSkillHandler final : public Perk {  // grows where enemies fall, and feeds the next shelter
    struct Numbers {
        float chance = 0, damageincrease = 0, AtkRate = 0;
        int stack = 0, max = 0, Num = 0;
        FIELDS(chance, damageincrease, AtkRate, stack, max, Num)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter glowgrass_{*this};

    void OnEnemyDying(EntityEnemy& enemy) override {
        // With a full store nothing grows, and no roll is made.
        if (glowgrass_.Count() >= numbers_->max || !Chance(numbers_->chance)) return;
        glowgrass_.Add(1, numbers_->max);
        EntityEnergy::Send(*this, EnumEntity::DetoxifyGrassEffect, enemy.HarmPoint().WorldPosition(), Tower(),
                           EnumEntity::DetoxifyGrassLightEffect);
    }

public:
    // Called by EarthsShelterSkillHandler at each cast. None and 0 mean different things: none is
    // an unpaid shelter, while 0 was paid for and merely adds no strength, as long as this skill
    // isn't evolved.
    std::optional<float> Spend(float seconds) {  // how much stronger the shelter gets; none: there isn't enough
        if (!glowgrass_.Spend(numbers_->stack)) return std::nullopt;
        // A Num of zero means that there are no blessings, and it also keeps Bless from dividing
        // by zero.
        if (numbers_->Num > 0) Bless(seconds);
        return Evolved() ? numbers_->damageincrease : 0;
    }

private:
    void Bless(float seconds) {  // her artifact turns what is left into strength
        // A whole division of what remains after the shelter was paid. With 7 left and a Num of 3
        // there are 2 blessings, which at an AtkRate of 0.1 give 20.
        const int blessings = glowgrass_.Count() / numbers_->Num;
        // The rest that made no full blessing goes, too: after the 7 above nothing is kept.
        glowgrass_.Set(0);
        if (blessings > 0)
            Give(Tower(), {.BuffName = "ForestBlessingAttackAdd",
                           .Value1 = numbers_->AtkRate * static_cast<float>(blessings) * 100,
                           .Duration = seconds});
    }
};
REGISTER_PERK(GlowgrassInsightSkillHandler, Skill, 12304);

// Strengthens the others while Sylvia pays with her own attack, unless glowgrass pays for it. With
// nobody to shelter, she takes the strength herself.
class EarthsShelterSkillHandler final : public Perk {
    struct Numbers {
        float time = 0, attack1 = 0, attack2 = 0, damageincrease = 0, param1 = 0;
        FIELDS(time, attack1, attack2, damageincrease, param1)
    };
    Params<Numbers> numbers_{*this};

    void OnCast(EntityTower& sylvia, engine::Vec3) override {
        auto* insight = Other<GlowgrassInsightSkillHandler>();
        // Spent before it is known whether there is anybody to shelter, so standing alone costs
        // glowgrass as well. Without that skill the shelter counts as unpaid.
        const std::optional<float> glowgrass = insight ? insight->Spend(numbers_->time) : std::nullopt;
        int sheltered = 0;
        if (!AgainstOne())
            EachSlime([&](EntityTower& tower) {
                if (&tower == &sylvia) return;
                // Sylvia is passed over before this, so zero means that she is alone or in a mode
                // where she fights for herself.
                ++sheltered;
                Shelter(tower, Evolved() ? ShareOf(tower, numbers_->param1) : 1);
            });
        // Leaves before the two buffs below: alone she gets no immunity, and loses no attack
        // either.
        if (sheltered == 0) return StandAlone(glowgrass.value_or(0));
        Give(sylvia, {.BuffName = "SylviaImmuneDamage", .Duration = numbers_->time});
        // Asks whether it was paid, not how much came of it, so even a payment worth 0 spares her
        // the loss. An attack1 of 0.3 is given as -30.
        if (!glowgrass)
            Give(sylvia,
                 {.BuffName = "SylviaReduceATK", .Value1 = numbers_->attack1 * -100, .Duration = numbers_->time});
    }
    bool AgainstOne() const {  // where the team faces one strong enemy she fights for herself
        return Level().GetGameMode() == GameMode::Dungeons || AgainstGiant();
    }
    // Zero until the skill is at its best. Shelter and StandAlone also choose the buff's name by
    // whether there is any such damage.
    float MoreDamage() const {
        const bool helps = AtItsBest();
        return helps ? ByCaster(numbers_->damageincrease) : 0;
    }
    void Shelter(EntityTower& tower, float share) {
        // The name follows Value2: there is one buff with extra damage and one for when that is 0.
        // With a share of 0.5, an attack2 of 0.4 comes out as 20.
        Give(tower, {.BuffName = MoreDamage() > 0 ? "SylviaIncreaseATK" : "SylviaIncreaseFinalDamge",
                     .Value1 = share * numbers_->attack2 * 100,
                     .Duration = numbers_->time,
                     .Value2 = share * MoreDamage()});
    }
    void StandAlone(float glowgrass) {
        // The glowgrass counts in full and her own bonus just with param1: 0.2 from the grass and
        // 0.3 at a param1 of 0.5 make 0.35. Either of the two is enough for the buff with extra
        // damage.
        const float damage = glowgrass + MoreDamage() * numbers_->param1;
        Give(Tower(), {.BuffName = damage > 0 ? "SylviaIncreaseATK" : "SylviaIncreaseFinalDamge",
                       .Value1 = numbers_->param1 * (Evolved() ? numbers_->attack2 : 1) * 100,
                       .Duration = numbers_->time,
                       .Value2 = damage});
    }
};
REGISTER_PERK(EarthsShelterSkillHandler, Skill, 12301);

class EarthbindSkillHandler final : public Perk {  // who is in her mist has less health, and is slower
    struct Numbers {
        float param1 = 0, attackSpeed = 0, hitrate = 0, dodge = 0;
        FIELDS(param1, attackSpeed, hitrate, dodge)
    };
    Params<Numbers> numbers_{*this};

public:
    // Called by DenseMistshroudSkillHandler with the duration of its mist, so that the binding
    // lasts as long as the mist it belongs to.
    void Bind(EntityEnemy& enemy, float seconds) {
        Give(enemy, {.BuffName = "SealReduceMaxHp",
                     .Value1 = numbers_->param1 * -100,
                     .Duration = seconds,
                     .TakesHealth = !AgainstGiant()});
        // The slowness needs the evolved form. The other two values stay at 0 until the newest
        // one.
        if (Evolved())
            Give(enemy, {.BuffName = "SealReduceAttackSpeed",
                         .Value1 = numbers_->attackSpeed * -100,
                         .Duration = seconds,
                         .Value2 = Newest() ? numbers_->hitrate * -100 : 0,
                         .Value3 = Newest() ? numbers_->dodge * -100 : 0});
    }
};
REGISTER_PERK(EarthbindSkillHandler, Skill, 12303);

// One roll per arriving shot decides over everything: the mist on the enemy, the binding that goes
// with it, and Sylvia's own gain.
class DenseMistshroudSkillHandler final : public Perk {
    struct Numbers {
        float chance = 0, duration1 = 0, attack1 = 0, attackSpeed1 = 0, duration2 = 0, damageincrease = 0,
              attackSpeed2 = 0;
        int max = 0, stack = 0;
        FIELDS(chance, duration1, attack1, attackSpeed1, duration2, damageincrease, attackSpeed2, max, stack)
    };
    Params<Numbers> numbers_{*this};

    void OnArrive(EntityTower& sylvia, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        // Leaves out shots that may not set off passive skills, those that splash, and enemies who
        // are already dead, on whom the mist would be wasted.
        if (!shot || !shot->canPassiveSkill || !shot->splashModels.empty() || enemy.IsDead()) return;
        if (!Chance(numbers_->chance)) return;
        // A loss is passed as a negative percentage: an attack1 of 0.05 is -5, and the buff may
        // stack up to max.
        Give(enemy, {.BuffName = "MistyReduceATK",
                     .Value1 = numbers_->attack1 * -100,
                     .Duration = numbers_->duration1,
                     .CustomStackCount = numbers_->max,
                     .Value2 = Newest() ? numbers_->attackSpeed1 * -100 : 0});
        // Earthbind is a skill of its own and may not be there; the mist works without it.
        if (auto* earthbind = Other<EarthbindSkillHandler>()) earthbind->Bind(enemy, numbers_->duration1);
        // Her gain has its own duration and its own limit of stacks, apart from those of the mist.
        // The newest form uses another buff, which brings attack speed as well.
        if (Evolved())
            Give(sylvia, {.BuffName = Newest() ? "MistyIncreaseFinalDamgeNew" : "MistyIncreaseFinalDamge",
                          .Value1 = numbers_->damageincrease,
                          .Duration = numbers_->duration2,
                          .CustomStackCount = numbers_->stack,
                          .Value2 = Newest() ? numbers_->attackSpeed2 * 100 : 0});
    }
};
REGISTER_PERK(DenseMistshroudSkillHandler, Skill, 12302);

}  // namespace
}  // namespace kelvrax
