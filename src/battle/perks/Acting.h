// What perks, enemies and allies can do, in the same words for all. What one of them begins ends with it.
//   Every(numbers_->time, [this] { EachEnemy(Within(*this, 2), [this](EntityEnemy& enemy) { Hit(enemy, 12); }); });
// Time is the field's: it stands still with it, and is never divided by the game's speed.
#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "battle/combat/AttributeType.h"
#include "battle/combat/CombatTraits.h"
#include "battle/combat/FloatNumeric.h"
#include "battle/combat/StatusConfigDto.h"
#include "battle/entities/EntityData.h"
#include "battle/perks/FieldClock.h"
#include "battle/perks/Where.h"
#include "engine/app/Scope.h"

namespace kelvrax {

class CombatEntity;
class EntitySkillBase;
class EntityTower;
class LevelControl;
class ParamsBase;
class Phase;

// What is lent to enemies as long as the lender is there, and as long as they are where it says: a buff, or what makes
// one for each. Several who lend the same one lend it once.
struct Aura {
    StatusConfigDto buff;
    kelvrax::Where where;
    std::function<StatusConfigDto(EntityEnemy&)> make;  // in place of the buff
    std::function<void(EntityEnemy&)> give, take;       // for what is no buff; its name is that of `buff`
};

// What skills do to one enemy: so often the hero's attack, and a share of its full health. Bosses suffer less of that.
struct Harm {
    float attack = 0, maxHp = 0, lessForBosses = 0;
    bool ofGiants = false;  // that share also in the boss challenge
};

class Acts {
public:
    using Call = std::function<void()>;
    using EnemyCall = std::function<void(EntityEnemy&)>;
    using TowerCall = std::function<void(EntityTower&)>;

    Acts() = default;
    Acts(const Acts&) = delete;
    Acts& operator=(const Acts&) = delete;

    virtual LevelControl& Level() const = 0;
    virtual CombatEntity* Actor() const = 0;  // to whom its hits and buffs are credited; none: nobody
    virtual engine::Vec3 ShotsFrom() const = 0;

    static bool Chance(float p);  // one draw: 0 never, 1 always
    void After(float seconds, Call call);
    void Every(float seconds, Call call);
    void Every(float first, float then, Call call);                  // first after so long, then at this pace
    void WheneverReady(float seconds, std::function<bool()> tryIt);  // false: again in the next frame
    void WheneverReady(float first, float then, std::function<bool()> tryIt);

    // Who is alive on the field, bosses too, in order of arrival. Deaths and spawns meanwhile do no harm.
    void EachEnemy(const EnemyCall& call) { EachEnemy({}, call); }
    void EachEnemy(const Where& where, const EnemyCall& call);
    void EachSlime(const TowerCall& call);  // neither fallen nor sealed
    std::vector<EntityEnemy*> Enemies(const Where& where = {});
    std::vector<EntityEnemy*> Nearest(int n, const Where& where = {});
    std::vector<EntityEnemy*> Some(int n, const Where& where = {});  // drawn
    Where InRange() const;                                           // of the heroes' shots
    engine::Vec3 Road() const;                                       // its middle, before the wall
    bool AgainstGiant() const;                                       // one enemy with health for many heroes

    // Hits land at once, as they are.
    void Hit(CombatBody& whom, float damage, bool critical = false);
    void Hit(EntityEnemy& enemy, const Harm& harm, bool critical = false);  // two hits; the attack may be critical
    float ByCaster(float damage) const;       // what it is as part of a skill: gear may raise those
    float HeldByCaster(float seconds) const;  // likewise, how long it holds an enemy
    float DamageTo(const EntityEnemy& enemy, const Harm& harm) const;  // by the caster
    bool SkillCritical() const;                                        // one draw for a whole cast
    // Who stands around an enemy suffers, too; the damage is taken as it is, and `item` is seen on that enemy. The boss
    // challenge's giant stands alone and suffers itself, so `whom` leaves out whoever has its share already.
    void Splash(EntityEnemy& middle, float damage, const Where& whom, engine::RowId item, bool critical = false);
    void ShootAt(EntityEnemy& whom, engine::RowId entity, EnemyCall onHit, float speed = 12);
    // What has a duration of its own runs out by itself, except in a phase; the rest ends with its giver. `gone`: it
    // has run out, or was cleansed.
    void Give(CombatBody& whom, const StatusConfigDto& buff, Call gone = {});
    void Lend(CombatBody& whom, const StatusConfigDto& buff);   // ends with its giver, also before its time
    void Renew(CombatBody& whom, const StatusConfigDto& buff);  // who has it already has it anew, with these values
    void Stack(CombatBody& whom, const StatusConfigDto& buff, int count);  // so many of it, whatever was there
    void Lend(Aura aura);
    // Raises an attribute as long as this goes on. Who changes the modifier calls UpdateModifier.
    void Raise(CombatBody& whom, AttributeType which, ModifierType how, float by);
    void Raise(CombatBody& whom, AttributeType which, ModifierType how, std::shared_ptr<FloatModifier> by);
    // One of its traits, as long as this goes on: Set(tower, &CombatTraits::forceDamageZeroRate, 0.1f);
    template <class T>
    void Set(CombatBody& whom, T CombatTraits::*which, std::type_identity_t<T> value) {
        Change(
            whom, [=](CombatTraits& traits) { traits.*which = value; },
            [=](CombatTraits& traits) { traits.*which = T(); });
    }
    void NeverMiss(CombatBody& whom);  // its attacks land, as long as this goes on
    void AtEnd(Call undo);             // for what is no buff

    void EndAll();  // it falls silent: timers, phases, what was given

    virtual ~Acts();

protected:
    virtual bool RunsOn() const { return false; }                       // also while time stands still
    virtual const bool* WaitsWhile() const { return nullptr; }          // its own time stands still while that is true
    virtual bool TakesAllBack() const { return false; }                 // what it gives, also before its time
    virtual std::string ParamsRow(int /*pieces*/) const { return {}; }  // JSON; none: ""
    void ReadParams();                                                  // before it starts

private:
    friend class ParamsBase;
    friend class Phase;
    struct Gift {
        engine::Ref<CombatEntity> whom;
        std::string buff;
    };
    using TraitsCall = std::function<void(CombatTraits&)>;
    void Change(CombatBody& whom, const TraitsCall& now, TraitsCall atEnd);
    bool TakesBack(const StatusConfigDto& buff) const { return buff.Duration <= 0 || TakesAllBack(); }
    void Start(FieldClock::Timer timer);
    void Forget();  // what is over anyway

    std::vector<FieldClock::Handle> timers_;
    std::vector<Gift> gifts_;
    std::vector<Call> undo_;
    std::vector<ParamsBase*> params_;
    std::vector<Phase*> phases_;
};

template <class Base>
class Acting : public Base, public Acts {
public:
    using Acts::EachEnemy;
    using Base::Base;

    // An ally, a zone or a trap comes (battle/allies, battle/zones). It goes with whoever has called it: a hero, a
    // phase.
    template <class T>
    engine::Ref<T> Summon(engine::Vec3 place, const typename T::Numbers& numbers = {}) {
        const engine::Ref<T> came = this->template ShowEntity<T>(T::Entity, EntityData(place));
        if (came) {
            came->numbers = numbers;
            came->Begin(*this);
        }
        return came;
    }
    // The same for what is only seen. Its layout says how long it stays.
    template <class T = EntitySkillBase>
    engine::Ref<T> See(engine::RowId entity, engine::Vec3 place) {
        const engine::Ref<T> seen = this->template ShowEntity<T>(entity, EntityData(place));
        if (seen) seen->Begin(*this);
        return seen;
    }
};

}  // namespace kelvrax
