// Yolanda curses whoever comes near, each death makes her darker, and where somebody has died a ghost may rise.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/allies/EntityGhost.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/artifacts/ArtifactBeacon.h"
#include "battle/perks/EntityOnField.h"

namespace kelvrax {
namespace {

// Strengthens shots, curses enemies, and makes use of their deaths. The break and the dark energy
// both add to the same damage of a shot, each reckoning its part without the other's, so it does
// not matter which comes first. Deaths feed the energy, whose stacks are kept as a buff on the
// tower, and may leave a ghost behind. A ghost that touches an enemy calls back into its perk,
// which casts at the place of the one touched.
class YolandaBreak final : public Perk {  // all shots take a share of an enemy's full health
    struct Numbers {
        float EnemyHP = 0;
        FIELDS(EnemyHP)
    };
    Params<Numbers> numbers_{*this};
    float share_ = 0;  // of the shots that leave now

    Hears Whom() const override { return Hears::All; }
    bool EvenSealed() const override { return false; }
    void OnAttack(EntityTower&, EntityEnemy& enemy, Volley&) override {
        // Worked out at the attack and added to the shots in OnBullet, so the attack must come
        // first. A boss sets it to 0 instead of skipping it, or his shots would carry the share of
        // the enemy before him.
        share_ = enemy.IsBoss() ? 0 : ByCaster(enemy.PartOfHealth(numbers_->EnemyHP));
    }
    void OnBullet(EntityTower&, EntityEnemy&, BulletAttribute& shot) override { shot.passiveSkillDamage += share_; }
};
REGISTER_PERK(YolandaBreak, Level150, 107);

class DarkForbiddenSpellSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, bossdamage = 0, hitrate = 0, param2 = 0, time = 0;
        FIELDS(param1, bossdamage, hitrate, param2, time)
    };
    Params<Numbers> numbers_{*this};

    void OnCast(EntityTower&, engine::Vec3 place) override {
        See(EnumEntity::EntityYolandaSkill1, place);
        // The place of the cast is just for the effect above; the damage goes over the enemies
        // wherever they are. The beacon is looked up once for all of them, and may be missing.
        EachEnemy([this, beacon = Other<ArtifactBeacon>()](EntityEnemy& enemy) {
            // Added to the factor and not multiplied: a param1 of 3 and a bossdamage of 1 make 4.
            const float more = enemy.IsBoss() && ByStars() ? numbers_->bossdamage : 0;
            Hit(enemy, DamageTo(enemy, {.attack = numbers_->param1 + more}));
            if (beacon) beacon->Blind(enemy);
            // Asked after the hit, so nobody whom it killed gets the buff. Both numbers are
            // positive in the data and negated here.
            if (Newest() && numbers_->time > 0 && !enemy.IsDead())
                Give(enemy, {.BuffName = "DarkForbiddenSpell",
                             .Value1 = -numbers_->hitrate,
                             .Duration = numbers_->time,
                             .Value2 = -numbers_->param2});
        });
    }
};
REGISTER_PERK(DarkForbiddenSpellSkillHandler, Skill, 10701);

class DarkEnergyAmplificationSkillHandler final : public Perk {
    struct Numbers {
        float attack = 0, param1 = 0, time = 0, atk = 0, damage = 0;
        int max = 0, min = 0;
        FIELDS(attack, param1, time, atk, damage, max, min)
    };
    Params<Numbers> numbers_{*this};
    static constexpr const char* Energy = "DarkEnergyAmplification";

    void OnBullet(EntityTower&, EntityEnemy&, BulletAttribute& shot) override {
        // A share of the shot's general damage, not of what others have added: if the caster
        // leaves attack at 0.2, a general damage of 100 brings 20 more.
        shot.passiveSkillDamage += shot.generalAttackDamage * ByCaster(numbers_->attack);
    }
    void OnEnemyDying(EntityEnemy&) override {
        if (!ByStars() || !Chance(numbers_->param1)) return;
        // CustomStackCount hands over max as the limit of the stacks; an atk of 0.05 is given as
        // 5.
        Give(Tower(), {.BuffName = Energy,
                       .Value1 = numbers_->atk * 100,
                       .Duration = numbers_->time,
                       .CustomStackCount = numbers_->max});
        // Each death renews all of the energy, so both end together.
        if (Newest() && Tower().Combat().GetBuffStackCount(Energy) >= numbers_->min)
            Renew(Tower(), {.BuffName = "AbyssalPower", .Value1 = numbers_->damage, .Duration = numbers_->time});
    }
};
REGISTER_PERK(DarkEnergyAmplificationSkillHandler, Skill, 10702);

class AbyssalCurseSkillHandler final : public Perk {
    struct Numbers {
        float hp = 0.1f, attack = 0, damage = 0, bossRate = 0;
        FIELDS(hp, attack, damage, bossRate)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        // Made for each enemy by himself, since the drain depends on his health and on whether he
        // is a boss.
        if (!AgainstGiant()) Lend({.where = InRange(), .make = [this](EntityEnemy& enemy) { return Curse(enemy); }});
    }
    StatusConfigDto Curse(const EntityEnemy& enemy) const {
        // A bossRate of 0.75 leaves a boss a quarter: a damage of 0.02 becomes 0.005 of his
        // health.
        const float drained = numbers_->damage * (enemy.IsBoss() ? 1 - numbers_->bossRate : 1);
        // The loss of attack needs the stars and the drain the newest form; without them the
        // values are 0 and the rest of the curse still holds.
        return {.BuffName = "DarkCurse",
                .Value1 = numbers_->hp * -100,
                .Value2 = ByStars() ? numbers_->attack * -100 : 0,
                .Value3 = Newest() ? ByCaster(enemy.PartOfHealth(drained)) : 0,
                .Interval3 = 1,
                .TakesHealth = true};
    }
};
REGISTER_PERK(AbyssalCurseSkillHandler, Skill, 10703);

class DominatetheUndeadSkillHandler final : public Perk {
    struct Numbers {
        float time = 0, ghostspeed = 0;
        int ghostnumber = 0;
        FIELDS(time, ghostspeed, ghostnumber)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float FromWall = 5.1f;  // further away none rise

    void OnEnemyGone(EntityEnemy& enemy) override {
        const engine::Vec3 place = enemy.GetNode().WorldPosition();
        // Counts the ghosts of the whole level, not just those of this perk. With a ghostnumber of
        // 0 it is always full and none rises. size() is unsigned, so it is cast to be compared
        // with an int.
        const bool full = static_cast<int>(Level().Allies().Allies<EntityGhost>().size()) >= numbers_->ghostnumber;
        // With the wall at 1, an enemy who goes at 6.1 or nearer may still leave a ghost.
        const bool far = place.x > Level().Towers().entityPlayer()->GetWallPointX() + FromWall;
        if (full || far || AgainstGiant() || Level().GetGameMode() == GameMode::Dungeons) return;
        const bool hurry = Is({SkillEffectLogicType::NewServer_Evolution1});
        // The ghost gets the place where the enemy was. A hurries of 0 is handed over when the
        // evolution is missing.
        Tower().Lasting().Summon<EntityGhost>(
            place, {.seconds = numbers_->time,
                    .touch = [this](EntityEnemy& touched) { CastOwn(touched.Combat().BuffBottomPosition); },
                    .hurries = hurry ? numbers_->ghostspeed : 0});
    }
};
REGISTER_PERK(DominatetheUndeadSkillHandler, Skill, 10704);

}  // namespace
}  // namespace kelvrax
