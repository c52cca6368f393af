// What perks, enemies and allies can do, in the same words for all. What one of them begins ends with it.
//   Every(numbers_->time, [this] { EachEnemy(Within(*this, 2), [this](EntityEnemy& enemy) { Hit(enemy, 12); }); });
// Time is the field's: it stands still with it, and is never divided by the game's speed.
#pragma once

#include <string>
#include <vector>

#include "battle/combat/AttributeType.h"
#include "battle/combat/FloatNumeric.h"
#include "battle/combat/StatusConfigDto.h"
#include "battle/perks/FieldClock.h"
#include "battle/perks/Where.h"
#include "engine/app/Scope.h"

namespace kelvrax {

class CombatEntity;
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
    void WheneverReady(float seconds, std::function<bool()> tryIt);  // false: again in the next frame

    // Who is alive on the field, bosses too, in order of arrival. Deaths and spawns meanwhile do no harm.
    void EachEnemy(const EnemyCall& call) { EachEnemy({}, call); }
    void EachEnemy(const Where& where, const EnemyCall& call);
    void EachSlime(const TowerCall& call);  // neither fallen nor sealed
    std::vector<EntityEnemy*> Enemies(const Where& where = {});
    std::vector<EntityEnemy*> Nearest(int n, const Where& where = {});
    std::vector<EntityEnemy*> Some(int n, const Where& where = {});  // drawn
    Where InRange() const;                                           // of the heroes' shots

    // Hits land at once, as they are.
    void Hit(CombatBody& whom, float damage, bool critical = false);
    float ByCaster(float damage) const;       // what it is as part of a skill: gear may raise those
    float HeldByCaster(float seconds) const;  // likewise, how long it holds an enemy
    void ShootAt(EntityEnemy& whom, engine::RowId entity, EnemyCall onHit, float speed = 12);
    static void KnockBack(EntityEnemy& enemy, float distance);  // unless it is immune
    // Ends with its giver; on enemies only what has no duration of its own.
    void Give(CombatBody& whom, const StatusConfigDto& buff, Call ranOut = {});
    void Lend(Aura aura);
    // Raises an attribute as long as this goes on. Who changes the modifier calls UpdateModifier.
    void Raise(CombatBody& whom, AttributeType which, ModifierType how, std::shared_ptr<FloatModifier> by);
    void AtEnd(Call undo);  // for what is no buff

    void EndAll();  // it falls silent: timers, phases, what was given

    virtual ~Acts();

protected:
    virtual bool RunsOn() const { return false; }                       // also while time stands still
    virtual std::string ParamsRow(int /*pieces*/) const { return {}; }  // JSON; none: ""
    void ReadParams();                                                  // before it starts

private:
    friend class ParamsBase;
    friend class Phase;
    struct Gift {
        engine::Ref<CombatEntity> whom;
        std::string buff;
    };
    void Start(float seconds, bool repeats, Call call);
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
};

}  // namespace kelvrax
