// One hit after another, from the shot's record to the hit points, and a frame of a full battlefield's buffs, each
// against a plain loop over structs that does the same arithmetic.
#include <algorithm>
#include <vector>

#include "Compare.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/DamageAction.h"
#include "battle/combat/MasterEntity.h"
#include "data/tables/DataComponent.h"
#include "engine/base/Random.h"

using namespace kelvrax;

namespace {

constexpr int Hits = 100000;

struct Numbers {
    float health = 1e12f, shield = 0, goldShield = 0, extraHealth = 0;
    float exhaust = 0, avoided = 0.1f, dodge = 0.05f, hitRate = 1, resistance = 0.1f, skillResistance = 0;
    float rate = 1, elite = 0, ordinary = 0, extraRate = 0, critical = 1, plain = 1, self = 0, stolen = 0, skin = 0;
    float returned = 0, cure = 1, finalCure = 1, blood = 1, tenacity = 0, maximum = 1e12f;
};

void HitPlainly(Numbers& hero, Numbers& enemy, const BulletAttribute& shot) {
    const float chance = enemy.dodge * 100 - (hero.hitRate * 100 - 100);
    if (chance > 0 && chance >= static_cast<float>(engine::Random::Range(1, 100))) return;
    float damage = shot.multiple * static_cast<float>(shot.damage + shot.rangeDamage + shot.doubleAttackDamage);
    const float base = damage;
    damage *= 1 - hero.exhaust;
    damage *= 1 - std::min(enemy.avoided, 1.f);
    damage *= enemy.resistance > 1 ? 0 : 1 - enemy.resistance;
    damage *= 1 - enemy.skillResistance;
    damage *= shot.critical ? hero.critical : hero.plain;
    damage *= hero.rate + hero.elite + hero.ordinary + hero.extraRate;
    damage *= 1 + enemy.self;
    damage = std::max(damage, 0.f);
    const float blood = (1 - enemy.skin) * hero.stolen * (damage - damage * 0 / base);
    float* const layers[] = {&enemy.goldShield, &enemy.shield, &enemy.extraHealth, &enemy.health};
    float** layer = const_cast<float**>(layers);
    while (**layer <= 0 && *layer != &enemy.health) ++layer;
    **layer = std::max(**layer - damage, 0.f);
    const float cure = hero.finalCure * (1 - (1 - hero.cure) * (1 - hero.tenacity)) * hero.blood * blood;
    hero.health = std::min(hero.health + cure, hero.maximum);
}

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
    const auto shot = std::make_shared<BulletAttribute>();
    shot->damage = 100;
    shot->attack = shot->isMainBullet = true;
    Numbers plainHero, plainEnemy;
    Compare(
        "100,000 hits", 10,
        [&] {
            for (int i = 0; i < Hits; ++i) {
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

void CompareBuffs() {
    std::vector<CombatEntity*> fighters;
    std::vector<std::vector<PlainBuff>> plain(200, std::vector<PlainBuff>(5));
    std::vector<Numbers> plainFighters(200);
    Numbers plainHero;
    for (int i = 0; i < 200; ++i) fighters.push_back(&Fighter(EntityType::Monster));
    for (CombatEntity* fighter : fighters)
        for (const char* name : {"PoisonDoctorDamage", "PoisonDukeDamage", "PoisonAttackReduce", "Vertigo", "Frost"})
            fighter->AddBuff({.BuffName = name, .Value1 = 1, .Duration = 1e9f, .Interval1 = 1});
    const BulletAttribute shot{.damage = 1};
    Compare(
        "600 frames of 200 fighters with 5 buffs each", 6,
        [&] {
            for (int frame = 0; frame < 600; ++frame) MasterEntity::Update(1 / 60.f);
        },
        [&] {
            for (int frame = 0; frame < 600; ++frame)
                for (int i = 0; i < 200; ++i)
                    for (int k = 0; k < 5; ++k) {
                        PlainBuff& buff = plain[i][k];
                        buff.timer += 1 / 60.f;
                        if (buff.timer >= buff.duration) buff.value = 0;
                        if (k > 1 || (buff.tick += 1 / 60.f) < buff.interval) continue;
                        buff.tick = 0;
                        HitPlainly(plainHero, plainFighters[i], shot);
                    }
        });
    CombatContext::Clear();
}

}  // namespace

int main() {
    DataComponent::Start();
    DataComponent::PreLoadBaseData();
    DataComponent::PreLoadFunctionData();
    DataComponent::LoadBaseData();
    DataComponent::LoadFunctionData();
    CompareHits();
    CompareBuffs();
}
