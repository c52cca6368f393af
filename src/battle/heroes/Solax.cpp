// Solax bathes the team in light. Whoever falls near the wall may leave a little sun there, and enemies in range burn.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/artifacts/ArtifactHeartSun.h"
#include "battle/perks/ForTeam.h"
#include "battle/perks/NearWall.h"
#include "battle/perks/RangeGround.h"
#include "battle/zones/EntitySolaxSolarFlare.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// SolaxBreak uses this twice: to choose who gets its buff and who gets the full share.
bool IsSunOrMoon(const EntityTower& tower) {
    const auto id = static_cast<EnumTowerId>(tower.towerId);
    return id == EnumTowerId::Solax || id == EnumTowerId::Lunax;
}

class SolaxBreak final : public ForTeam {  // the sun and the moon hit more surely, and the others share its light
    struct Numbers {
        float param1 = 0, param2 = 0;
        FIELDS(param1, param2)
    };
    Params<Numbers> numbers_{*this};

public:
    // Asked by SolarLightFusionSkillHandler to scale its warmth. The sun and the moon count fully,
    // the others with param1.
    float Share(const EntityTower& tower) const { return IsSunOrMoon(tower) ? 1 : numbers_->param1; }

private:
    // The others get no buff here; their part comes through Share. A param2 of 0.1 is given as 10.
    void Help(EntityTower& tower) override {
        if (IsSunOrMoon(tower)) Give(tower, {.BuffName = "SolaxMingzhong", .Value1 = numbers_->param2 * 100});
    }
};
REGISTER_PERK(SolaxBreak, Level150, 120);

// All hit harder, take less and are cured further, as long as the light rests on Solax itself.
class SolaxCoronaLightSkillHandler final : public Perk {
    struct Numbers {
        float time = 0, HPheal = 0, damagereduce = 0, param2 = 0, hp = 0, damageincrease = 0, param1 = 0;
        FIELDS(time, HPheal, damagereduce, param2, hp, damageincrease, param1)
    };
    Params<Numbers> numbers_{*this};
    // Holds together whatever Shine does to the team. Its end also runs the AtEnd steps, which
    // take back the icon's size and the cure rate.
    Phase light_{*this};
    static constexpr const char* Light = "SolaxNoCriticalDamageAdd";

    void OnCast(EntityTower&, engine::Vec3) override {
        SoundExtension::PlaySound(EnumSound::tf_silasskill1);
        // Begun without a duration, since OnFrame decides when it ends.
        light_.Begin();
        EachSlime([this](EntityTower& tower) { Shine(tower); });
    }
    void OnFrame(float) override {
        // The buff on Solax itself is the clock: when it runs out or is taken away early, the
        // phase ends for the whole team, even for towers that still have theirs.
        if (light_.Running() && !Tower().Combat().HaveBuff(Light)) light_.End();
    }
    void Shine(EntityTower& tower) {
        // Strictly more than the share: with 1000 hit points at most and an hp of 0.5, a tower at
        // 501 is healthy and one at 500 isn't. It is judged once at the cast, and later wounds
        // don't change what was given.
        const bool healthy = tower.HP() > tower.MaxHp() * numbers_->hp;
        // A param2 of 0.2 gives 20. With a damageincrease of 0.5, a healthy tower gets 30 from the
        // newest form.
        const float harder = Newest() && healthy ? 1 + numbers_->damageincrease : 1;
        light_.Give(tower, {.BuffName = Light, .Value1 = numbers_->param2 * 100 * harder, .Duration = numbers_->time});
        Grow(tower);
        if (!Evolved()) return;
        // The counterpart of the bonus above. In the newest form a tower gets one of the two,
        // never both: the healthy hit harder and the wounded are tougher.
        const float tougher = Newest() && !healthy ? 1 + numbers_->param1 : 1;
        light_.Raise(tower, AttributeType::ExtraDamageResistanceSefSkill, ModifierType::Add,
                     numbers_->damagereduce * tougher);
        // Shared between now and the end of the phase, because the very modifier that is added
        // here has to be handed back for removal. The tower is held by a weak reference, as it may
        // be gone by then.
        const auto further = std::make_shared<FloatModifier>(FloatModifier{numbers_->HPheal});
        tower.Combat().AddMaxHpRateByCure(further);
        light_.AtEnd([further, tower = engine::Ref<EntityTower>(tower)] {
            if (tower) tower->Combat().MinMaxHpRateByCure(further);
        });
    }
    // Called before Shine asks whether it is evolved, so the icon grows at any level. Both sizes
    // are absolute: growing twice still leaves 1.1, and the end returns to 1.
    void Grow(EntityTower& tower) {
        tower.Find<engine::Node>("imgIcon")->SetScale(1.1f);
        light_.AtEnd([tower = engine::Ref<EntityTower>(tower)] {
            if (tower) tower->Find<engine::Node>("imgIcon")->SetScale(1);
        });
    }
};
REGISTER_PERK(SolaxCoronaLightSkillHandler, Skill, 12001);

// SolarFlareSkillHandler calls OnFlare for each flare it plants; nothing here runs by itself.
class SolarLightFusionSkillHandler final : public Perk {  // each new flare heals, and many of them make strong
    struct Numbers {
        int max = 0, maxstore = 0;
        float duration1 = 0, statusdebuff = 0, param1 = 0, damageincrease = 0, damagereduce = 0;
        FIELDS(max, maxstore, duration1, statusdebuff, param1, damageincrease, damagereduce)
    };
    Params<Numbers> numbers_{*this};
    static constexpr const char* Warmth = "SolaxRegeneration";

public:
    void OnFlare() {
        // With SolaxBreak the whole team is warmed, each tower by its share. Without it the warmth
        // stays with Solax, in full.
        if (const auto* shared = Other<SolaxBreak>())
            EachSlime([&](EntityTower& tower) { Warm(tower, shared->Share(tower)); });
        else
            Warm(Tower(), 1);
    }

private:
    void Warm(EntityTower& tower, float share) {
        Give(tower, {.BuffName = Warmth,
                     .Value1 = numbers_->statusdebuff * share,
                     .Duration = numbers_->duration1,
                     .CustomStackCount = numbers_->max,
                     .Value2 = numbers_->param1 * 100 * share});
        // Counted after the stack above was given, so that one is included. With a maxstore of 5,
        // four stacks give 0 and stop here, five give 1 and seven give 3.
        const int beyond = tower.Combat().GetBuffStackCount(Warmth) - numbers_->maxstore + 1;
        if (beyond < 1 || !Evolved()) return;
        // All stacks from maxstore on, not just the newest. Three of them at a share of 0.5 make
        // 1.5, and both values below are multiplied by it.
        const float strength = share * static_cast<float>(beyond);
        const StatusConfigDto stronger{.BuffName = "SolaxFinalDamageAdd",
                                       .Value1 = numbers_->damageincrease * strength,
                                       .Duration = numbers_->duration1,
                                       .Value2 = numbers_->damagereduce * strength};
        if (tower.Combat().HaveBuff(stronger.BuffName))
            tower.Combat().ResetBuffValue(stronger, Actor());  // more of it, but not for longer
        else
            Give(tower, stronger);
    }
};
REGISTER_PERK(SolarLightFusionSkillHandler, Skill, 12003);

// Plants flares where enemies fall near the wall and tells the perks that live on them.
class SolarFlareSkillHandler final : public Perk {
    struct Numbers {
        float range = 0, chance = 0, duration1 = 0, AllyHP = 0, param1 = 0, attack = 0, time = 0, maxHpReduce = 0;
        int max = 0;
        FIELDS(range, chance, duration1, AllyHP, param1, attack, time, maxHpReduce, max)
    };
    Params<Numbers> numbers_{*this};

    // Flares need a wall to lie at, so there are none in dungeons and none against a giant.
    bool HasWall() const { return Level().GetGameMode() != GameMode::Dungeons && !AgainstGiant(); }
    void OnKill(EntityTower&, EntityEnemy& killed, DamageAction&) override {
        if (!HasWall()) return;
        const engine::Vec3 place = killed.GetNode().WorldPosition();
        // Counted from the level's zones, not from a list of its own, so flares that have burnt
        // out need no sweeping here.
        const auto flares = static_cast<int>(Level().Allies().Zones<EntitySolaxSolarFlare>().size());
        // The roll comes after the cheaper questions about number and place, and isn't made when a
        // flare couldn't be planted anyway.
        if (flares >= numbers_->max || !NearWall(*this, place, numbers_->range) || !Chance(numbers_->chance)) return;
        // What isn't unlocked yet is passed as zero: the burst until it is evolved, the loss of
        // health until it is the newest. Burning and blinding come from the start.
        Summon<EntitySolaxSolarFlare>(place, {.seconds = numbers_->duration1,
                                              .burns = {.maxHp = numbers_->AllyHP, .lessForBosses = numbers_->param1},
                                              .bursts = {.attack = Evolved() ? numbers_->attack : 0},
                                              .blinds = numbers_->time,
                                              .lessHealth = Newest() ? numbers_->maxHpReduce : 0});
        // Told after the flare exists, and just when one was planted. Either listener may be
        // absent, so both are asked for each time.
        if (auto* fusion = Other<SolarLightFusionSkillHandler>()) fusion->OnFlare();
        if (auto* heart = Other<ArtifactHeartSun>()) heart->OnSolarFlare();
    }
};
REGISTER_PERK(SolarFlareSkillHandler, Skill, 12002);

class Solar200SkillHandler final : public Perk {  // the wind of the sun, which blows as far as the heroes shoot
    struct Numbers {
        float AllyHP = 0, param1 = 0, param2 = 0;
        FIELDS(AllyHP, param1, param2)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        // Built anew for each enemy, since the amount depends on its health and on whether it is a
        // boss. The wind below is the same for everybody and can be lent as one fixed buff.
        Lend({.where = InRange(), .make = [this](EntityEnemy& enemy) { return Burning(enemy); }});
        if (Evolved()) Lend({.buff = {.BuffName = "SolaxSolarWind", .Value1 = -numbers_->param2}, .where = InRange()});
        SeeInRange(*this, EnumEntity::SunSolarWind, 3.1f);
    }
    // Damage per second as a part of the enemy's health, with less for bosses: an AllyHP of 0.01
    // and a param1 of 0.8 leave 0.002 for a boss and 0.01 for others.
    StatusConfigDto Burning(const EntityEnemy& enemy) const {
        const float less = enemy.IsBoss() ? 1 - numbers_->param1 : 1;
        return {.BuffName = "SolaxZhuoshao",
                .Value1 = enemy.PartOfHealth(numbers_->AllyHP * less),
                .Interval1 = 1,
                .IsSkillEffect1 = true};
    }
};
REGISTER_PERK(Solar200SkillHandler, Skill, 12004);

}  // namespace
}  // namespace kelvrax
