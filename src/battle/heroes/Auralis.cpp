// Auralis stops time for everybody but herself. Meanwhile she draws on her team's strength, and whoever dies leaves a
// crystal that flies to her as soon as time goes on.
#include <algorithm>
#include <utility>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/shots/EntityEnergy.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"
#include "framework/RandomUtils.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

class AuralisBreak final : public Perk {
    struct Numbers {
        float param1 = 0, ATKSpeedBuff = 0, param2 = 0;
        FIELDS(param1, ATKSpeedBuff, param2)
    };
    Params<Numbers> numbers_{*this};

public:
    float CrystalShare() const { return numbers_->param2; }  // of what a crystal gives her, for each of the others
    void Draw(Phase& wind) {                                 // of the others' attack, as long as it blows
        float drawn = 0;
        EachSlime([&](EntityTower& tower) {
            if (&tower == &Tower()) return;
            const float share = numbers_->param1 * tower.Attack();
            drawn += share;
            wind.Give(tower, {.BuffName = "AuralisReduceAtk", .Value1 = -share});
        });
        wind.Give(Tower(),
                  {.BuffName = "AuralisAtkAndAtkSpeed", .Value1 = numbers_->ATKSpeedBuff * 100, .Value2 = drawn});
    }
};
REGISTER_PERK(AuralisBreak, Level150, 124);

struct EntityStagnantWindGround final : EntityOnField {  // it blows while all else stands still
    void OnUpdate(engine::FrameTime frame) override { EntityLogicEx::OnUpdate(frame); }
};

class AuralisStagnantWindSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, time = 0, damageincrease = 0, range = 0;
        float raid = 0;  // hits of hers for each that her team can't land there meanwhile
        FIELDS(param1, time, damageincrease, range, raid)
    };
    Params<Numbers> numbers_{*this};
    Phase wind_{*this, Phase::GoesOn};

    void OnStart() override { Tower().IsImmuneTimeSpacePause = true; }
    void OnCast(EntityTower& tower, engine::Vec3) override {
        PlaySound(EnumSound::tf_silasskill1);
        wind_.Begin(numbers_->time);
        wind_.See<EntityStagnantWindGround>(EnumEntity::EntityAuralisStagnantWind, Road());
        if (Newest()) ReachFurther(tower);
        if (Evolved())
            wind_.Give(tower, {.BuffName = "AuralisStagnantWindBarrier", .Value1 = numbers_->damageincrease});
        EachEnemy(&EntityEnemy::CanAttacked, [this, critical = SkillCritical()](EntityEnemy& enemy) {
            Hit(enemy, {.attack = numbers_->param1}, critical);
        });
        if (Level().GetGameMode() == GameMode::GuildRaid) StrikeForTeam();
        Level().DoSkillTimeSpacePause();
        wind_.AtEnd([this] { Level().DoSkillTimeSpaceResume(); });
        if (auto* mechanic = Other<AuralisBreak>()) mechanic->Draw(wind_);
    }
    void StrikeForTeam() {  // a raid's own time runs on
        float missed = 0;
        EachSlime([&](EntityTower& tower) {
            if (&tower != &Tower()) missed += tower.Attack() * tower.AttackSpeed() * numbers_->time;
        });
        EachEnemy(&EntityEnemy::CanAttacked, [&](EntityEnemy& boss) { Hit(boss, missed * numbers_->raid); });
    }
    void ReachFurther(EntityTower& tower) {
        wind_.Give(tower, {.BuffName = "AuralisAttackRange", .Value1 = numbers_->range});
        const auto draw = [this] {
            Level().Towers().entityPlayer()->ResetRangeLine(Tower().Attribute(AttributeType::AttackRange));
        };
        draw();
        wind_.Every(0, draw);  // talents that are bought meanwhile draw the team's
        wind_.AtEnd([this] {
            Tower().RemoveBuff("AuralisAttackRange");
            Level().Towers().ChangeTowerRangeLine();
        });
    }
};
REGISTER_PERK(AuralisStagnantWindSkillHandler, Skill, 12401);

class AuralisStormCrystaSkillHandler final : public Perk {
    struct Numbers {
        float hitRate = 0, attack = 0, time = 0, chance = 0;
        int max = 0, num1 = 0, num2 = 0;
        FIELDS(hitRate, attack, time, chance, max, num1, num2)
    };
    Params<Numbers> numbers_{*this};
    int held_ = 0;                         // still on their way
    static constexpr float Hovers = 0.8f;  // seconds, when time goes on

    void OnStart() override { held_ = 0; }
    void OnCast(EntityTower&, engine::Vec3) override {
        if (!ByStars()) return;
        Form(numbers_->num1, [this] { return SomewhereOnTheField(); });
    }
    void OnEnemyDying(EntityEnemy& enemy) override {
        const bool still = Level().GetTimeSpacePause();
        if (!still && !(Newest() && held_ < numbers_->max && Chance(numbers_->chance))) return;
        const int count = still ? 1 : numbers_->num2;
        const auto there = [place = enemy.HarmPoint().WorldPosition(), count] {
            constexpr float Wide = 0.2f, High = 0.4f;
            if (count < 2) return place;
            return place + engine::Vec3{RandomUtils::Range(-Wide, Wide), RandomUtils::Range(-High, High)};
        };
        Form(count, there, still ? 0 : Hovers);
    }
    // They fly by the field's time, so those that form while it stands still wait.
    void Form(int count, const std::function<engine::Vec3()>& where, float hovers = 0) {
        for (count = std::min(count, numbers_->max - held_); count > 0; --count) {
            ++held_;
            EntityEnergy::Send(
                *this, EnumEntity::EntityAuralisEnergy, where(), Tower(), EnumEntity::EntityAuralisEnergyEffect,
                [this] { Gather(); }, hovers);
        }
    }
    void Gather() {
        --held_;
        const auto* mechanic = Other<AuralisBreak>();
        EachSlime([&](EntityTower& tower) {
            const float share = &tower == &Tower() ? 1 : mechanic ? mechanic->CrystalShare() : 0;
            if (share > 0)
                Give(tower, {.BuffName = "AuralisStormCrystal",
                             .Value1 = numbers_->hitRate * share,
                             .Duration = numbers_->time,
                             .CustomStackCount = numbers_->max,
                             .Value2 = numbers_->attack * share * 100});
        });
    }
    engine::Vec3 SomewhereOnTheField() const {
        if (Level().GetGameMode() == GameMode::Dungeons || AgainstGiant())
            return Tower().GetNode().WorldPosition() +
                   engine::Vec3{RandomUtils::Range(2.f, 3.f), RandomUtils::Range(-2.f, 2.f)};
        constexpr float FromWall = 1.5f, Right = 4;
        const auto [down, up] = Level().Area().GetEnemyAreaY();
        const float left = Level().Towers().entityPlayer()->GetWallPointX() + FromWall;
        return {RandomUtils::Range(left, Right), RandomUtils::Range(down, up)};
    }
};
REGISTER_PERK(AuralisStormCrystaSkillHandler, Skill, 12402);

class AuralisHuntingInstinctSkillHandler final
    : public Perk {  // her shots mark their prey, and the mark's end hurts it
    struct Numbers {
        float param1 = 0, duration1 = 0, attack = 0, AllyHP = 0, param2 = 0;
        FIELDS(param1, duration1, attack, AllyHP, param2)
    };
    Params<Numbers> numbers_{*this};
    PerEnemy<bool> marked_;  // each only once: else nobody whom she keeps shooting at would see the end of it
    static constexpr const char* Halo = "HuntingInstinctHalo";
    static constexpr float Radius = 1.5f;

    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        if (!shot || !shot->canPassiveSkill || !shot->splashModels.empty() || enemy.IsDead()) return;
        if (Level().GetTimeSpacePause() || std::exchange(marked_[enemy], true)) return;
        Give(enemy,
             {.BuffName = "AuralisHuntingInstinct", .Value1 = -numbers_->param1, .Duration = numbers_->duration1},
             [this, prey = engine::Ref<EntityEnemy>(enemy)] {
                 if (prey && !prey->IsDead()) Strike(*prey);
             });
    }
    void Strike(EntityEnemy& prey) {
        if (!Evolved()) return;
        const Harm harm{.attack = numbers_->attack, .maxHp = numbers_->AllyHP, .lessForBosses = numbers_->param2};
        if (!Newest()) return Hit(prey, DamageTo(prey, harm));
        prey.HideBuffEffectItemEx(Halo);
        prey.ShowBuffEffectItemEx(Halo, EnumItem::HuntingInstinctHaloAOEEffect, prey.HarmPoint());
        EachEnemy(Within(prey, Radius), [&](EntityEnemy& enemy) {
            if (enemy.CanAttacked()) Hit(enemy, DamageTo(enemy, harm));
        });
    }
};
REGISTER_PERK(AuralisHuntingInstinctSkillHandler, Skill, 12403);

class Auralis200SkillHandler final : public Perk {
    struct Numbers {
        float time = 0, param1 = 1, attack = 0, damageincrease = 0;
        int duration1 = 0;
        float weaker = 0, misses = 0;  // with her artifact: shares by which the storm wears enemies down
        FIELDS(time, param1, attack, damageincrease, duration1, weaker, misses)
    };
    Params<Numbers> numbers_{*this};
    Phase storm_{*this};

    void OnStart() override {
        if (numbers_->time > 0) Every(numbers_->time, [this] { Storm(); });
    }
    void Storm() {
        storm_.Begin(static_cast<float>(numbers_->duration1));
        storm_.See(EnumEntity::EntityStormComeGround, Level().Casts().GetSkillPos(Tower()));
        storm_.Every(numbers_->param1, [this] { Rage(); });
        Rage();
        if (numbers_->weaker > 0)
            storm_.Lend(
                {.buff = {.BuffName = "WindErosionReduceAtkAndHit",
                          .Value1 = numbers_->weaker * -100,
                          .Value2 = numbers_->misses * -100},
                 .where = [](EntityEnemy& enemy) { return !enemy.isSummon && !enemy.Combat().IsSpecialMonster; }});
        if (!Evolved()) return;
        EachSlime([this](EntityTower& tower) {
            if (tower.Element() == EnumElement::Wind)
                storm_.Give(tower, {.BuffName = "AuralisAddFinalDamage", .Value1 = numbers_->damageincrease});
        });
    }
    void Rage() {
        EachEnemy(&EntityEnemy::CanAttacked, [this, critical = SkillCritical()](EntityEnemy& enemy) {
            Hit(enemy, {.attack = numbers_->attack}, critical);
        });
    }
};
REGISTER_PERK(Auralis200SkillHandler, Skill, 12404);

}  // namespace
}  // namespace kelvrax
