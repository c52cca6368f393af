// Wynne's field draws enemies together and shocks them, her shots burst, and current runs through all who come within
// reach. Now and then she casts a net over the whole road.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/AreaDamage.h"
#include "battle/perks/EntityOnField.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Weakens, pulls, shocks and hits the enemies on the road. The break and the pulse lend their
// buffs to whoever is in range, from the start on; the magnetic field runs in one phase for each
// cast, which draws first and shocks at its end. The bomb writes its burst onto the shot in
// OnBullet and spends it in OnHit. The net is an entity of its own that moves along the road and
// hands whomever it touches back to its perk. Which effects apply is asked when they are needed,
// through IsOld, Evolved and Newest.
class WynneBreak final : public Perk {  // the larger the team, the weaker the enemies before it
    struct Numbers {
        float ATKDown = 0, MoveDebuff = 0;
        FIELDS(ATKDown, MoveDebuff)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        // Both numbers must be above zero; if one is not, the other is not lent either.
        if (numbers_->ATKDown <= 0 || numbers_->MoveDebuff <= 0) return;
        // The size of the team is read here, at the start. An ATKDown of 0.02 with a team of five
        // gives -10, while the slowdown does not grow with the team.
        const auto team = static_cast<float>(Level().Towers().All().size());
        Lend({.buff = {.BuffName = "DianAttackReduce",
                       .Value1 = numbers_->ATKDown * team * -100,
                       .Value2 = AgainstGiant() ? 0 : numbers_->MoveDebuff * -100},
              .where = InRange()});
    }
};
REGISTER_PERK(WynneBreak, Level150, 109);

class MagneticFieldSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, param2 = 0, stun = 1, increasedDamage = 0;
        FIELDS(param1, param2, stun, increasedDamage)
    };
    Params<Numbers> numbers_{*this};
    Phase field_{*this};
    static constexpr float Lasts = 3, Speed = 1.2f;  // seconds; units a second

    static bool Reached(EntityEnemy& enemy) {
        return !enemy.Combat().HaveBuff("AbyssMasterBubble") && !enemy.Immune(ActionControlType::ImmuneWorld2);
    }
    // Narrower than Reached: an enemy who does not follow the magnet may still be kept from
    // attacking, but is neither held nor drawn.
    static bool Drawn(EntityEnemy& enemy) { return Reached(enemy) && enemy.FollowsMagnet(); }

    Hears Whom() const override { return Hears::Always; }  // what she has begun goes on without her
    void OnCast(EntityTower&, engine::Vec3) override {
        // The phase must begin before anything is hung on it; drawing and the shock both belong to
        // it.
        field_.Begin();
        if (!AgainstGiant()) DrawAll();  // nothing moves or holds one
        field_.After(Lasts, [this] {
            field_.End();
            // Goes over the enemies without a filter, so those whom the field could not draw are
            // shocked as well.
            EachEnemy([this](EntityEnemy& enemy) { Shock(enemy); });
        });
    }
    void DrawAll() {
        // Two names, because a control is removed by its name alone: under a shared one, taking
        // away the hold would also give back the attack.
        Forbid("MagneticField", &Reached, ActionControlType::AttackForbid);
        Forbid("MagneticPull", &Drawn, ActionControlType::MoveForbid);
        field_.Every(0, [this] {
            const engine::Vec3 place = Level().Casts().GetSkillPos(Tower());  // in the lair it walks along
            EachEnemy(&Drawn, [&](EntityEnemy& enemy) { Draw(enemy, place); });
        });
    }
    // The functions outlive this call and so copy what they need. Of the name they copy just the
    // pointer, so it must be a literal or something else that lasts.
    void Forbid(const char* name, const Where& whom, ActionControlType what) {
        field_.Lend({.buff = {.BuffName = name},
                     .where = whom,
                     .give = [=](EntityEnemy& enemy) { enemy.Combat().AddActionControl(name, what); },
                     .take = [=](EntityEnemy& enemy) { enemy.Combat().RemoveActionControl(name); }});
    }
    void Draw(EntityEnemy& enemy, engine::Vec3 to) {
        const engine::Vec3 from = enemy.GetNode().WorldPosition(), way = (to - from).Flat();
        // Never further than what is left of the way, so nobody is thrown past the middle. If the
        // caster changes nothing, a frame of 0.05 seconds allows 0.06 units; an enemy 0.04 away
        // moves 0.04.
        const float step = std::min(HeldByCaster(Speed * Level().Now().dt), way.Length());
        // An enemy already at the place has a way of length 0, and the check keeps that from being
        // divided by.
        if (step > 0) enemy.GetNode().SetWorldPosition(from + way * (step / way.Length()));
    }
    // The hit comes first and the stun goes to survivors. The share of health is added when
    // evolved and not old, and never for a boss.
    void Shock(EntityEnemy& enemy) {
        const bool old = IsOld();
        const bool further = Evolved() && !old;
        const float health = further && !enemy.IsBoss() ? enemy.PartOfHealth(numbers_->param2) : 0;
        Hit(enemy, ByCaster(Attack() * numbers_->param1 + health));
        if (!Evolved() || enemy.IsDead()) return;
        // Tenacity shortens the stun unless old: a second that the caster leaves unchanged becomes
        // 0.75 with a tenacity of 0.25.
        Give(enemy, {.BuffName = "CiChangVertigo",
                     .Value1 = Newest() ? -numbers_->increasedDamage : 0,
                     .Duration = HeldByCaster(numbers_->stun) * (old ? 1 : 1 - enemy.Combat().Tenacity())});
    }
};
REGISTER_PERK(MagneticFieldSkillHandler, Skill, 10901);

class ElectromagneticBombSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, param2 = 0, time1 = 0, increasedDamage = 0, time2 = 0;
        FIELDS(param1, param2, time1, increasedDamage, time2)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Radius = 1.2f;

    // The strength of the burst is fixed here, with the attack of this moment, and not when the
    // shot lands.
    void OnBullet(EntityTower&, EntityEnemy&, BulletAttribute& shot) override {
        shot.needDianRangeDamage = true;
        shot.dianRangeDamageValue = ByCaster(Attack() * numbers_->param1);
    }
    void OnHit(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        const float damage = AreaDamage(hit, RangeDamageType::SSWynne);
        // No damage means no burst, and then nobody nearby is paralysed either.
        if (damage <= 0) return;
        const Where near = Within(enemy, Radius);
        Splash(enemy, damage, near, EnumItem::Diancibaodan, hit.rangDamageCritical);
        EachEnemy(near, [&](EntityEnemy& other) {
            // The enemy who was struck is left out. The others are looked at after the splash,
            // which may have changed who can still be attacked.
            if (&other != &enemy && other.CanAttacked()) Paralyse(other);
        });
    }
    // Called for each neighbour, so each has a roll of his own.
    void Paralyse(EntityEnemy& enemy) {
        if (!ByStars() || !Chance(numbers_->param2)) return;
        Give(enemy, {.BuffName = "ElectromagneticParalysis",
                     .Value1 = Newest() ? -numbers_->increasedDamage : 0,
                     .Duration = HeldByCaster(Newest() ? numbers_->time2 : numbers_->time1)});
    }
};
REGISTER_PERK(ElectromagneticBombSkillHandler, Skill, 10902);

class ElectromagneticPulseSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, time1 = 1, atk = 0, min = 0, max = 0;
        FIELDS(param1, time1, atk, min, max)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        // The buff is made for each enemy by itself, since its damage may depend on where he is.
        Lend({.where = InRange(), .make = [this](EntityEnemy& enemy) { return Pulse(enemy); }});
    }
    StatusConfigDto Pulse(EntityEnemy& enemy) {
        const bool old = IsOld();
        StatusConfigDto pulse{.BuffName = "Electromagnetic",
                              .Value1 = CalculateDamageValue(enemy),
                              .Value2 = Evolved() && !old ? numbers_->atk * -100 : 0,
                              .Interval1 = old ? 1 : numbers_->time1};
        // He walks on while the pulse lasts, so the newest form reckons the damage again instead
        // of keeping the first value. He may be gone by then, so he is held by a Ref and counts 0
        // if it is empty.
        if (Newest())
            pulse.ValueCalculateAction1 = [this, enemy = engine::Ref<EntityEnemy>(enemy)] {
                return enemy ? CalculateDamageValue(*enemy) : 0;
            };
        return pulse;
    }
    float CalculateDamageValue(const EntityEnemy& enemy) const {  // in the end, up to three times as much at the wall
        const float damage = ByCaster(Attack() * numbers_->param1);
        if (!Newest()) return damage;
        constexpr float Before = 0.2f;
        const EntityPlayer& wall = *Level().Towers().entityPlayer();
        const float away = enemy.HarmPoint().WorldPosition().x - wall.GetWallPointX() - Before;
        const float reach = wall.GetShownRangeX() - wall.GetWallPointX() - Before;
        // With the wall at 0 and the shown range at 5.2, reach is 5. An enemy at 2.7 is 2.5 away,
        // which makes close 0.5 and the damage double. Beyond the range the first term is negative
        // and min takes over; max caps it at the wall, and a max of 1 gives the threefold.
        const float close = std::min(std::max(1 - away / reach, numbers_->min), numbers_->max);
        return damage * (2 * close + 1);
    }
};
REGISTER_PERK(ElectromagneticPulseSkillHandler, Skill, 10903);

class Level200Electricity final : public EntityOnField {  // it sweeps over the road
public:
    static constexpr EnumEntity Entity = EnumEntity::Level200Electricity;
    struct Numbers {
        // Whoever summons it must fill this in: it is called without a check, and an empty
        // std::function throws.
        std::function<void(EntityEnemy&)> caught;
    } numbers;

private:
    static constexpr float Way = 10, Takes = 2;  // units; seconds
    void OnStart() override {
        WhenTouched([this](EntityEnemy& enemy) { numbers.caught(enemy); });
        Every(0, [this] {
            // Ten units in two seconds are 5 a second, so a frame of 0.02 seconds moves it by 0.1.
            GetNode().SetPosition(GetNode().Position() + engine::Vec3{Way / Takes * Level().Now().dt, 0});
        });
        // The same constant sets the speed and the stay, so a change to it keeps the length of the
        // way.
        Stay(Takes);
    }
};

class ElectromagneticCatchNetSkillHandler final : public Perk {
    struct Numbers {
        float Time = 0, param1 = 0, param2 = 0, time2 = 3;
        FIELDS(Time, param1, param2, time2)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Rests = 5, HeldOnce = 3;  // seconds

    void OnStart() override {
        // A Time of zero or less means no net at all.
        if (numbers_->Time <= 0) return;
        Every(numbers_->Time, numbers_->Time + Rests, [this] {
            const EntityPlayer& wall = *Level().Towers().entityPlayer();
            PlaySound(EnumSound::tf_eles200skill);
            // Asked at each run and not at the start: being stone costs her this net, but not the
            // later ones.
            if (Tower().Combat().HaveBuff("ShihuaXuanyun")) return;  // she is stone
            Summon<Level200Electricity>({wall.GetWallPointX(), wall.GetEntityPlayerPointY()},
                                        {.caught = [this](EntityEnemy& enemy) { Catch(enemy); }});
        });
    }
    void Catch(EntityEnemy& enemy) {
        Hit(enemy, {.attack = numbers_->param1});
        if (!Evolved() || enemy.IsDead()) return;
        const bool old = IsOld();
        // Old: tenacity weakens the value, so 0.5 against a tenacity of 0.2 is 0.4, for 3 seconds.
        // Otherwise the value is whole and lasts time2.
        Give(enemy, {.BuffName = "ElectromagneticCatch",
                     .Value1 = numbers_->param2 * (old ? 1 - enemy.Combat().Tenacity() : 1),
                     .Duration = old ? HeldOnce : numbers_->time2});
    }
};
REGISTER_PERK(ElectromagneticCatchNetSkillHandler, Skill, 10904);

}  // namespace
}  // namespace kelvrax
