// One hit after another, from the shot's record to the hit points, and a frame of a full battlefield's buffs and shots,
// each against a plain loop over structs that does the same arithmetic.
#include <algorithm>
#include <vector>

#include "Compare.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/DamageAction.h"
#include "battle/combat/MasterEntity.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneTree.h"
#include "engine/scene/Trigger.h"
#include "tests/data/tables/GameTables.h"

using namespace kelvrax;

namespace {

// Times the combat code twice against plain arithmetic: single hits first, then whole frames.
// CompareHits sends shots from one hero to one monster through DamageActionEx, with HitPlainly as
// its reference. CompareFrames steps the buffs of 200 monsters through MasterEntity, first alone
// and then together with 500 moving triggers, with PlainField as its reference. Both make their
// entities in the shared CombatContext and clear it at the end, so that the fighters of one
// comparison don't add to the other's frames.
constexpr int Hits = 100000;

// Factors stand at 1 and additions at 0, so they cost their arithmetic without changing a hit. The
// three that do count, avoided, dodge and resistance, repeat what CompareHits sets on the real
// enemy and have to change along with it.
struct Numbers {
    float health = 1e12f, shield = 0, goldShield = 0, extraHealth = 0;
    float exhaust = 0, avoided = 0.1f, dodge = 0.05f, hitRate = 1, resistance = 0.1f, skillResistance = 0;
    float rate = 1, elite = 0, ordinary = 0, extraRate = 0, critical = 1, plain = 1, self = 0, stolen = 0, skin = 0;
    float returned = 0, cure = 1, finalCure = 1, blood = 1, tenacity = 0, maximum = 1e12f;
};

// One hit in plain floats. With the default numbers a damage of 100 and a multiple of 1 become 90
// after avoided and 81 after resistance.
void HitPlainly(Numbers& hero, Numbers& enemy, const BulletAttribute& shot) {
    // A dodge of 0.05 against a hit rate of 1 gives a chance of 5, so a roll of 5 or less is a
    // miss. A hit rate of 1.05 would bring it to 0, and then no number is rolled at all.
    const float chance = enemy.dodge * 100 - (hero.hitRate * 100 - 100);
    if (chance > 0 && chance >= static_cast<float>(engine::Random::Range(1, 100))) return;
    float damage = shot.multiple * static_cast<float>(shot.damage + shot.rangeDamage + shot.doubleAttackDamage);
    const float base = damage;
    damage *= 1 - hero.exhaust;
    damage *= 1 - std::min(enemy.avoided, 1.f);
    // A resistance above 1 would turn the factor negative and the damage into healing, so it
    // counts as full resistance.
    damage *= enemy.resistance > 1 ? 0 : 1 - enemy.resistance;
    damage *= 1 - enemy.skillResistance;
    damage *= shot.critical ? hero.critical : hero.plain;
    damage *= hero.rate + hero.elite + hero.ordinary + hero.extraRate;
    damage *= 1 + enemy.self;
    damage = std::max(damage, 0.f);
    const float blood = (1 - enemy.skin) * hero.stolen * (damage - damage * 0 / base);
    // The order in which damage is taken: both shields, then extra health, then health.
    float* const layers[] = {&enemy.goldShield, &enemy.shield, &enemy.extraHealth, &enemy.health};
    // Stops at the first layer that has something left, and at health in any case, so it can't run
    // past the array. The layer found takes the hit alone: 30 left against 81 ends at 0, and the
    // other 51 aren't passed on.
    float** layer = const_cast<float**>(layers);
    while (**layer <= 0 && *layer != &enemy.health) ++layer;
    **layer = std::max(**layer - damage, 0.f);
    // Tenacity takes back part of a reduced cure: a cure of 0.5 with a tenacity of 0.4 gives 1 -
    // 0.5 * 0.6 = 0.7.
    const float cure = hero.finalCure * (1 - (1 - hero.cure) * (1 - hero.tenacity)) * hero.blood * blood;
    hero.health = std::min(hero.health + cure, hero.maximum);
}

// The huge maximum keeps a fighter alive through all turns. It's set before the reset, so that the
// current health starts from it. The reference is for use until CombatContext::Clear().
CombatEntity& Fighter(EntityType type) {
    CombatEntity& fighter = CombatContext::NewCombatEntity(type, "field");
    fighter.CurrentHealth().SetMaxValue(1e12f);
    fighter.CurrentHealth().Reset();
    return fighter;
}

void CompareHits() {
    CombatEntity& hero = Fighter(EntityType::Hero);
    CombatEntity& enemy = Fighter(EntityType::Monster);
    enemy.Attributes()->AvoRate().SetBase(0.1f);
    enemy.Attributes()->DodgeRate().SetBase(0.05f);
    enemy.Attributes()->ExtraDamageResistance().SetBase(0.1f);
    // One record serves all hits, and the plain loop reads the same one, so both sides start from
    // equal damage.
    const auto shot = std::make_shared<BulletAttribute>();
    shot->damage = 100;
    shot->attack = shot->isMainBullet = true;
    Numbers plainHero, plainEnemy;
    Compare(
        "100,000 hits", 10,
        [&] {
            for (int i = 0; i < Hits; ++i) {
                // The record is filed under the shot's id before the action is made with that same
                // id, since the id is all the action gets of the shot.
                hero.BulletAttributeCompoent.AddBulletAttribute({1, i}, shot);
                DamageActionEx::Create(&hero, &enemy, ShotId{1, i}).ApplyDamage();
            }
        },
        [&] {
            for (int i = 0; i < Hits; ++i) HitPlainly(plainHero, plainEnemy, *shot);
        });
    CombatContext::Clear();
}

struct PlainBuff {
    float timer = 0, duration = 1e9f, tick = 0, interval = 1, value = 1;
};

constexpr int Fighters = 200, BuffsEach = 5, Shots = 500;
// At 12 units a second this step moves a shot by 0.2, so it can't jump over a fighter 0.8 wide.
constexpr float Step = 1 / 60.f, FighterSize = 0.8f, ShotSize = 0.2f;
constexpr engine::Vec2 ShotSpeed{0, 12};

engine::Vec2 Anywhere() {
    return {engine::Random::Range(-5.5f, 5.5f), engine::Random::Range(-10.f, 10.f)};
}

struct PlainField {
    struct Fighter {
        Numbers numbers;
        PlainBuff buffs[BuffsEach];
        engine::Vec2 place = Anywhere();
    };
    Numbers hero;
    std::vector<Fighter> fighters{Fighters};
    std::vector<engine::Vec2> shots{Shots};
    // Grows in each frame in which a shot and a fighter overlap, whereas the triggers' counter
    // grows on entering, so the two totals aren't meant to agree.
    int touches = 0;

    PlainField() { std::ranges::generate(shots, Anywhere); }

    void StepBuffs() {
        const BulletAttribute shot{.damage = 1};
        for (Fighter& fighter : fighters)
            for (int k = 0; k < BuffsEach; ++k) {
                PlainBuff& buff = fighter.buffs[k];
                buff.timer += Step;
                if (buff.timer >= buff.duration) buff.value = 0;
                // Only the first two buffs deal damage, matching the two damage buffs that
                // CompareFrames names first. The others stop at the first condition, so their tick
                // isn't even advanced.
                if (k > 1 || (buff.tick += Step) < buff.interval) continue;
                buff.tick = 0;
                HitPlainly(hero, fighter.numbers, shot);
            }
    }
    void StepShots() {
        // Two boxes touch when their centres are at most half of both sizes apart on each axis:
        // (0.8 + 0.2) / 2 = 0.5.
        constexpr float Reach = (FighterSize + ShotSize) / 2;
        // Each shot is held against each fighter without any sorting by place, which makes 100,000
        // pairs a frame.
        for (engine::Vec2& shot : shots) {
            shot = shot.y > 10 ? engine::Vec2{shot.x, -10} : shot + ShotSpeed * Step;
            for (const Fighter& fighter : fighters)
                touches += std::abs(fighter.place.x - shot.x) <= Reach && std::abs(fighter.place.y - shot.y) <= Reach;
        }
    }
};

// The node belongs to the tree, so the trigger returned may be used as long as the tree stands.
engine::Trigger& Put(engine::SceneTree& tree, float size) {
    engine::Node& node = tree.World().NewChild();
    node.SetPosition(Anywhere());
    auto& trigger = node.Add<engine::Trigger>();
    trigger.SetBox({size, size});
    return trigger;
}

void CompareFrames() {
    PlainField plain;
    for (int i = 0; i < Fighters; ++i) {
        CombatEntity& fighter = Fighter(EntityType::Monster);
        for (const char* name : {"PoisonDoctorDamage", "PoisonDukeDamage", "PoisonAttackReduce", "Vertigo", "Frost"})
            fighter.AddBuff({.BuffName = name, .Value1 = 1, .Duration = 1e9f, .Interval1 = 1});
    }
    // 600 steps are 10 seconds, enough for each damage buff with its interval of 1 to strike about
    // ten times in a turn.
    Compare(
        "600 frames of 200 fighters with 5 buffs each", 6,
        [&] {
            for (int frame = 0; frame < 600; ++frame) MasterEntity::Update(Step);
        },
        [&] {
            for (int frame = 0; frame < 600; ++frame) plain.StepBuffs();
        });

    engine::SceneTree tree;
    std::vector<engine::Trigger*> shots;
    int touches = 0;
    // Fighters carry the tag and shots seek it, so fighters aren't tested against each other, just
    // as in the plain loop.
    for (int i = 0; i < Fighters; ++i) Put(tree, FighterSize).GetNode().SetTag("monster");
    for (int i = 0; i < Shots; ++i) {
        engine::Trigger& shot = *shots.emplace_back(&Put(tree, ShotSize));
        shot.SetSeeks("monster");
        shot.SetVelocity(ShotSpeed);
        shot.OnEnter([&](engine::Trigger&) { ++touches; });
    }
    Compare(
        "600 frames of 200 fighters with 5 buffs each and 500 shots", 6,
        [&] {
            for (int frame = 0; frame < 600; ++frame) {
                MasterEntity::Update(Step);
                engine::Trigger::StepAll(Step);
                // StepAll moves the shots by their velocity; this only sends those above 10 back
                // to -10, as StepShots does.
                for (engine::Trigger* shot : shots)
                    if (const engine::Vec3 at = shot->GetNode().Position(); at.y > 10)
                        shot->GetNode().SetPosition({at.x, -10});
            }
        },
        [&] {
            for (int frame = 0; frame < 600; ++frame) {
                plain.StepBuffs();
                plain.StepShots();
            }
        });
    CombatContext::Clear();
}

}  // namespace

// The tables come first, because the fighters and the buffs named above are made from what they
// hold.
int main() {
    LoadGameTables();
    CompareHits();
    CompareFrames();
}
