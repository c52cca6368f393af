// Whatever hangs on a hero in battle: a skill, what level 150 gives, an artifact, a reaction, a set, a relic. A perk is
// there only if it is unlocked or worn, and anew in each battle; a fallen hero's perks are silent until it rises.
//   class WaterBreak final : public Perk { … };
//   REGISTER_PERK(WaterBreak, Level150, 101);      // of a skill: its row in SettingSkill
#pragma once

#include <memory>

#include "battle/combat/AttributeType.h"
#include "battle/perks/Params.h"
#include "battle/perks/PerFighter.h"
#include "battle/perks/Phase.h"
#include "data/tables/heroes/SlimeLevelControl.h"

namespace kelvrax {

class DamageAction;
class EntityEnemy;
class EntityTower;
struct BulletAttribute;
struct EntityDataProjectile;
struct Loot;
struct Volley;

// In this order they hear of things.
enum class PerkKind { GuildTalent, Artifact, Reaction, Element, Skill, Level150, Set, Relic, RelicSet };

struct PerkRow {
    PerkKind kind = PerkKind::Skill;
    int id = 0;
    std::string variable;  // its numbers, JSON
    std::vector<std::pair<int, std::string>> ofPieces =
        {};                // of a set, by the pieces that they need; of a relic, by its stars
    int level = 0;         // of an artifact; worn pieces of a set; stars of a relic; members in a guild's war
    bool atBreak = false;  // levels 150 and 200 bring it: it begins when the whole team's others have
};

class Perk : public engine::Trackable, public Acting<engine::Scope> {
public:
    enum class Hears {
        Own,
        All,
        Always  // also while its own hero lies, and what it gives stays
    };

    virtual ~Perk() = default;

    EntityTower& Tower() const { return *tower_; }
    const PerkRow& Row() const { return row_; }
    template <class T>
    T* Other() const {  // none: locked
        for (Perk* perk : Siblings())
            if (auto* other = dynamic_cast<T*>(perk)) return other;
        return nullptr;
    }
    bool Silent() const { return silent_; }

    virtual Hears Whom() const { return Hears::Own; }
    // Whether it goes on where its own hero may not fight: most of what level 150 gives does.
    virtual bool EvenSealed() const { return row_.kind == PerkKind::Level150; }
    virtual void OnStart() {}  // the battle begins, or its hero has risen
    virtual void OnFrame(float /*seconds*/) {}
    virtual void OnCast(EntityTower&, engine::Vec3 /*place*/) {}            // only of its own hero
    virtual bool OnActive(engine::Vec3 /*place*/) { return false; }         // its own button; false: not now
    virtual void OnAttack(EntityTower&, EntityEnemy&, Volley&) {}           // before the roll
    virtual void OnBullet(EntityTower&, EntityEnemy&, BulletAttribute&) {}  // rolled, not yet counted
    virtual void OnShot(EntityTower&, EntityDataProjectile&) {}
    virtual float BeforeHit(EntityTower&, CombatEntity& /*whom*/, DamageAction&) { return 0; }  // a share on top
    virtual void OnHit(EntityTower&, EntityEnemy&, DamageAction&) {}                            // a shot did harm
    virtual void OnArrive(EntityTower&, EntityEnemy&, DamageAction&) {}  // after that, also when it was dodged
    virtual void OnKill(EntityTower&, EntityEnemy&, DamageAction&) {}
    virtual void BeforeHurt(EntityTower&, DamageAction&) {}
    virtual void OnHurt(EntityTower&, DamageAction&) {}       // misses, too
    virtual void OnCure(EntityTower&, float /*amount*/) {}    // of hit points; 0: other cures
    virtual void OnOverflow(EntityTower&, float /*rest*/) {}  // it was cured further than it has room for
    virtual void OnShield(EntityTower&, AttributeType, bool /*stands*/) {}
    virtual bool Rescue(EntityTower&) { return false; }  // about to fall; the first true ends it
    // Who is about to fall helps itself first. Of those who save others, the lowest is asked first: what would end
    // anyway, what is gathered again, and at last what there is only once.
    virtual int RescueTurn() const { return 0; }
    virtual void OnFall(EntityTower&) {}
    virtual void OnRise(EntityTower&) {}
    virtual void OnEnemyDying(EntityEnemy&) {}  // still with its buffs; not when a wave is cleared
    virtual void OnEnemyGone(EntityEnemy&) {}
    virtual void OnLoot(EntityEnemy* /*from*/, Loot&) {}                     // none: a wave's coins
    virtual float Cooldown(EntityTower&, float seconds) { return seconds; }  // of the hero's skill
    virtual void OnTalent(EntityTower&) {}

    // Of the skill behind its hero's button
    virtual bool CanCast() { return true; }                             // false: now it would meet nobody
    virtual bool CastsItself() const { return true; }                   // false: it is for the player to choose
    virtual bool WantsCast(bool enemiesClose) { return enemiesClose; }  // by itself, at this moment

    // Shares on top of what its hero does
    virtual float DamageShare(EntityTower&) { return 0; }   // of all hits on enemies, splashes too
    virtual float SkillShare(EntityTower&) { return 0; }    // of its skills' damage
    virtual float ControlShare(EntityTower&) { return 0; }  // of how long its skills hold enemies

    // What a hit on its hero asks, in the order of the calculation
    virtual float DamageReturn(EntityTower&, const CombatEntity& /*creator*/) { return 0; }
    virtual float DamageReduce(EntityTower&, const CombatEntity& /*creator*/) { return 0; }
    virtual float ImmortalShare(EntityTower&) { return 0; }  // that is left; 0: all of it
    virtual bool Block(EntityTower&, float& /*damage*/) { return false; }
    virtual float Aegis(EntityTower&, float /*damage*/) { return 0; }  // 0: it stays as it is
    virtual CombatEntity* Bearer(EntityTower&) { return nullptr; }     // who takes the hits in its place

    // Which generation of the skill it is: stars evolve it where areas opened later.
    bool Is(std::initializer_list<SkillEffectLogicType> generations) const;
    bool IsOld() const;      // of the first area, where skills have no forms
    bool ByStars() const;    // the new one, once or twice evolved
    bool Evolved() const;    // any but the new one without evolution
    bool AtItsBest() const;  // the old one, or the new one evolved twice
    bool Newest() const;     // only the latter

    LevelControl& Level() const override;
    CombatEntity* Actor() const override;
    engine::Vec3 ShotsFrom() const override;
    float Attack() const;              // of its hero
    void CastOwn(engine::Vec3 place);  // the skill of its row, which the hero doesn't cast by itself

    void Bind(EntityTower& tower, PerkRow row) {
        tower_ = tower;
        row_ = std::move(row);
    }
    void Start();
    void Silence();  // its phases end, and it hears nothing more

private:
    std::string ParamsRow(int pieces) const override;
    std::vector<Perk*> Siblings() const;

    engine::Ref<EntityTower> tower_;
    PerkRow row_;
    bool silent_ = true;
};

class Perks {
public:
    using Make = std::unique_ptr<Perk> (*)();
    static bool Add(PerkKind kind, int id, Make make);
    static std::unique_ptr<Perk> New(EntityTower& tower, PerkRow row);  // none: nobody has built it

    // What a hero has besides its own skills: gear and reactions add theirs.
    using Source = std::function<void(EntityTower&, std::vector<PerkRow>&)>;
    static bool AddSource(Source source);
    static std::vector<PerkRow> RowsOf(EntityTower& tower);  // in the order in which they hear
};

}  // namespace kelvrax

#define REGISTER_PERK_JOIN_(a, b) a##b
#define REGISTER_PERK_NAME_(a, b) REGISTER_PERK_JOIN_(a, b)
#define REGISTER_PERK(Class, Kind, id)                                                       \
    static const bool REGISTER_PERK_NAME_(perk##Class, __COUNTER__) = ::kelvrax::Perks::Add( \
        ::kelvrax::PerkKind::Kind, id, []() -> std::unique_ptr<::kelvrax::Perk> { return std::make_unique<Class>(); })
