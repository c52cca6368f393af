/*
 * Checks what heroes put on the field: that it appears, acts on the right enemies the right number
 * of times, and is gone afterwards. Cases about whole heroes build a team and let it fight, while
 * those about a single summoned thing use Duel, which offers one hardened enemy and a place just
 * before it. Callbacks handed to the summoned things count what happened, and an engine::Ref that
 * has turned empty shows that the thing has left. Time passes only through Run, so checks straight
 * after a call demand an immediate effect.
 */
#include "HeroTrial.h"
#include "battle/allies/EntityGhost.h"
#include "battle/allies/EntityMagicFlower.h"
#include "battle/allies/EntityMysticalBud.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/AllianceControl.h"
#include "battle/zones/EntitySolaxSolarFlare.h"
#include "battle/zones/EntityWallOfFireGround.h"
#include "battle/zones/ItemHollisPumpkinBomb.h"

using namespace kelvrax;

namespace {

// Enemies and heroes are numbered apart: this is the enemy 101, whereas 101 in a team is the hero
// Arp.
constexpr int Guard = 101;

std::vector<int> Guards(int count) {
    return std::vector<int>(count, Guard);
}

// The hero fights for so long, and each second an enemy near the wall falls to it.
void Slay(EnemyField& field, EntityTower& hero, int seconds) {
    // Time passes before each blow, and a second in which no enemy is there or the hero lies still
    // counts. The call therefore lasts the given seconds but may bring fewer deaths.
    for (; seconds > 0; --seconds) {
        field.Run(1);
        if (field.Enemies().empty() || !hero.Stands()) continue;
        // The place of death matters to some skills, so the enemy is moved to the wall before the
        // blow.
        field.First().GetNode().SetWorldPosition({-1, 5});
        hero.Hit(field.First(), 1e12f);
    }
}

}  // namespace

TEST_CASE("What a hero has brought goes when it falls, and it begins anew when it rises") {
    for (const int hero : {126, 130})
        for (const int stars : {0, 10}) {
            CAPTURE(hero);
            CAPTURE(stars);
            EnemyField field(Trial{.team = {hero, 101}, .foes = Guards(6), .stars = stars});
            EntityTower& tower = *field.arena->Towers().GetEntityTower(hero);
            const EntityTower& other = *field.arena->Towers().GetEntityTower(101);
            const auto brings = [&] {
                // Fights second by second and stops as soon as something stands there, giving up
                // after 60 seconds.
                for (int i = 0; i < 60 && HeroTrial::Brought() == 0; ++i) Slay(field, tower, 1);
                return HeroTrial::Brought() > 0;
            };
            CHECK(brings());
            tower.OnDead(true);
            // No time has run since the fall, so what was brought must go at once. The buff on the
            // other hero is looked at only after a further tenth of a second.
            CHECK(HeroTrial::Brought() == 0);
            CHECK(field.arena->Allies().Allies().empty());
            field.Run(0.1f);
            CHECK_FALSE(other.Combat().HaveBuff("FenicisHeavenlyFlameEmpowerment"));
            tower.ReviveTower(1);
            tower.ResetOnRevive();
            CHECK(brings());
            CHECK(field.log == "");
        }
}

TEST_CASE("Who has turned to stone neither casts a net nor lets light fall") {
    for (const int hero : {109, 110})
        for (const bool stone : {false, true}) {
            CAPTURE(hero);
            CAPTURE(stone);
            HeroTrial field(hero, 10, Casts::ByTest);
            field.Arp().SetTowerSeal();
            EntityEnemy& far = field.Bring(6);
            if (stone) field.Hero().Combat().AddBuff({.BuffName = "ShihuaXuanyun", .Duration = 60});
            // The callback holds the enemy at x 6 while time runs, so it can't walk closer and be
            // hurt for that reason. The stone lasts 60 seconds and so covers all 17.
            field.Run(17, [&] { far.GetNode().SetWorldPosition({6, 5.4f}); });
            CHECK((far.HP() < far.MaxHP()) == !stone);
        }
}

TEST_CASE("Soulfire gathers on its skill's icon, is spent by a cast, and is lost with Fenicis") {
    EnemyField field(Trial{.team = {130}, .foes = Guards(8), .stars = 10});
    std::vector<int> counts;
    engine::Scope scope;
    // Keeps each count announced for skill 13003 in order, so the front is the first gain and the
    // back the present state.
    Hear<SkillCounterEventArgs>(scope, *field.arena, [&](const SkillCounterEventArgs& now) {
        if (now.SkillId == 13003) counts.push_back(now.Count);
    });
    Slay(field, field.Hero(), 120);
    REQUIRE_FALSE(counts.empty());
    CHECK(counts.front() == 1);
    // At one death a second, up to 120 enemies fall, yet the count ends at 20. The cast then takes
    // 10 of them, and the hero's fall takes the rest.
    CHECK(counts.back() == 20);
    field.Hero().doSkill({});
    field.Run(0.1f);
    CHECK(counts.back() == 10);
    field.Hero().OnDead(true);
    field.Run(0.1f);
    CHECK(counts.back() == 0);
}

TEST_CASE("A trap waits for the first enemy, bursts once, and is gone") {
    EnemyField field({Guard});
    while (field.Enemies().empty()) field.Run(0.1f);
    int harmed = 0;
    EntityEnemy& enemy = EnemyField::Harden(field.First());
    // The trap lies 1.5 to the left of the enemy, on its way. It must do nothing in the first 0.2
    // seconds, while the enemy is still short of it, and burst exactly once in the ten that
    // follow.
    const auto trap = field.arena->Lasting().Summon<EntityMoniliaSporeBomb>(
        enemy.GetNode().WorldPosition() - engine::Vec3{1.5f, 0}, {.harm = [&](engine::Vec3) { ++harmed; }});
    REQUIRE(trap);
    field.Run(0.2f);
    CHECK(harmed == 0);
    field.Run(10);
    CHECK(harmed == 1);
    CHECK_FALSE(trap);
}

namespace {

// One guard that nothing kills, before a hero whose skills do nothing yet
struct Duel : EnemyField {
    // Waits until the enemy has come and walked into reach before taking the place, so that a
    // thing put there meets it soon. An enemy at x 3, for instance, gives a place at x 2.
    Duel() : EnemyField({Guard}) {
        while (Enemies().empty()) Run(0.1f);
        enemy = &Harden(First());
        while (!enemy->InReach()) Run(0.1f);
        place = enemy->GetNode().WorldPosition() - engine::Vec3{1, 0};
    }
    // T can't be deduced from its nested Numbers, so callers name it, and in return they may pass
    // the numbers as a plain braced list.
    template <class T>
    engine::Ref<T> Summon(const typename T::Numbers& numbers) {
        return Hero().Summon<T>(place, numbers);
    }
    // Belongs to the field, and is set once the enemy has come.
    EntityEnemy* enemy;
    // Some tests move it before they summon, for instance right onto the enemy.
    engine::Vec3 place;
};

}  // namespace

TEST_CASE("A ghost haunts who is near, and more often where ghosts hurry each other") {
    int slow = 0, fast = 0;
    // Two fresh duels differ only in the hurry, 0 and then 2, and count into separate totals. Six
    // seconds outlast the ghost's five, so both totals cover a whole life.
    for (const auto& [hurry, touches] : {std::pair(0.f, &slow), {2.f, &fast}}) {
        Duel duel;
        const auto ghost = duel.Summon<EntityGhost>(
            {.seconds = 5, .touch = [&, touches = touches](EntityEnemy&) { ++*touches; }, .hurries = hurry});
        duel.Run(6);
        CHECK_FALSE(ghost);
    }
    CHECK(slow > 0);
    CHECK(fast > slow);
}

TEST_CASE("A bud lends its harm to those around it, opens once, and takes back what it lent") {
    Duel duel;
    int opened = 0;
    const auto bud = duel.Summon<EntityMysticalBud>({.lends = {{.BuffName = "MagicFlowerFinalDamage", .Value1 = -0.1f}},
                                                     .blossom = [&](engine::Vec3) { ++opened; }});
    duel.Run(1);
    // After one second the bud is still closed and its loan is in force. By the fourth it has
    // opened, and the loan must have gone with it rather than linger on the enemy.
    CHECK(duel.enemy->Combat().HaveBuff("MagicFlowerFinalDamage"));
    duel.Run(3);
    CHECK(opened == 1);
    CHECK_FALSE(bud);
    CHECK_FALSE(duel.enemy->Combat().HaveBuff("MagicFlowerFinalDamage"));
}

TEST_CASE("Magic flowers shoot, hurry each other, and wither") {
    Duel duel;
    int hits = 0, withered = 0;
    const EntityMagicFlower::Numbers numbers{.seconds = 5,
                                             .attack = 0.1f,
                                             .hit = [&](EntityEnemy&, float) { ++hits; },
                                             .wither = [&](engine::Vec3) { ++withered; },
                                             .faster = 0.1f,
                                             .fasterFor = 3,
                                             .fasterStacks = 5};
    const auto first = duel.Summon<EntityMagicFlower>(numbers);
    const auto second = duel.Summon<EntityMagicFlowerDead>(numbers);
    // Both flowers hold two stacks as soon as the second one stands, so its arrival must also
    // reach the flower that was there before.
    CHECK(first->Combat().GetBuffStackCount("MagicFlowerAddAtkSpeed") == 2);
    CHECK(second->Combat().GetBuffStackCount("MagicFlowerAddAtkSpeed") == 2);
    duel.Run(7);
    CHECK(hits > 5);
    CHECK(withered == 2);
}

TEST_CASE("A flare's burst spares whom nobody can attack") {
    for (const bool spared : {false, true}) {
        Duel duel;
        // The flare lies right on the enemy, so distance can't be what spares it. The state lasts
        // 60 seconds, far longer than the flare.
        duel.place = duel.enemy->GetNode().WorldPosition();
        if (spared) duel.enemy->AddStateCantBulletAttack(60, "");
        duel.Summon<EntitySolaxSolarFlare>({.seconds = 0.1f, .bursts = {.attack = 1}, .blinds = 5});
        duel.Run(0.3f);
        CHECK(Has(*duel.enemy, "BeaconZhiMang") == !spared);
    }
}

TEST_CASE("Only where two solar flares meet do enemies lose full health") {
    Duel duel;
    duel.place = duel.enemy->GetNode().WorldPosition();
    const EntitySolaxSolarFlare::Numbers numbers{.seconds = 1, .burns = {.maxHp = 0.01f}, .lessHealth = 0.1f};
    // Puts the enemy back at the flares' centre while time runs, since it would otherwise walk out
    // of them.
    const auto stand = [&] { duel.enemy->GetNode().SetWorldPosition(duel.place); };
    duel.Summon<EntitySolaxSolarFlare>(numbers);
    duel.Run(0.4f, stand);
    CHECK_FALSE(duel.enemy->Combat().HaveBuff("SolarFlareReduceMaxHP"));
    duel.Summon<EntitySolaxSolarFlare>(numbers);
    // The first flare lives from 0 to 1 second and the second from 0.4 to 1.4, so both burn at
    // this check, at 0.8. By 2.8 both are over, and the lowered maximum must be lifted again.
    duel.Run(0.4f, stand);
    CHECK(duel.enemy->Combat().HaveBuff("SolarFlareReduceMaxHP"));
    CHECK(duel.enemy->HP() <= duel.enemy->MaxHP());
    duel.Run(2);
    CHECK_FALSE(duel.enemy->Combat().HaveBuff("SolarFlareReduceMaxHP"));
}

TEST_CASE("A wall of fire scorches whom it passes") {
    Duel duel;
    duel.place.x = -2;
    // Given 60 seconds, the wall must still be gone after four, so its end can't hang on its time
    // alone.
    const auto wall = duel.Summon<EntityWallOfFireGround>({.harm = {.attack = 1}, .weaker = 0.2f, .seconds = 60});
    duel.Run(4);
    CHECK_FALSE(wall);
    CHECK(duel.enemy->Combat().HaveBuff("AgnarosFireWall"));
}

TEST_CASE("A pumpkin hides its enemy until it has gone off") {
    Duel duel;
    int harmed = 0;
    const engine::Node& figure = *duel.enemy->Find<engine::Node>("imgIcon");
    ItemHollisPumpkinBomb::Throw(duel.Hero(), *duel.enemy, {.seconds = 1, .harm = [&](EntityEnemy&) { ++harmed; }});
    duel.Run(1);
    CHECK(ItemHollisPumpkinBomb::On(*duel.enemy));
    CHECK_FALSE(figure.Active());
    duel.Run(2);
    CHECK(harmed == 1);
    CHECK_FALSE(ItemHollisPumpkinBomb::On(*duel.enemy));
    CHECK(figure.Active());
}

TEST_CASE("Nobody walks or strikes inside a pumpkin, and who dies in it is seen again") {
    Duel duel;
    EntityEnemy& enemy = *duel.enemy;
    const float x = enemy.GetNode().WorldPosition().x;
    int harmed = 0;
    ItemHollisPumpkinBomb::Throw(duel.Hero(), enemy, {.seconds = 1, .harm = [&](EntityEnemy&) { ++harmed; }});
    duel.Run(1);
    CHECK(enemy.GetNode().WorldPosition().x == x);
    CHECK_FALSE(enemy.CanAttack());
    // Held as a Ref, because the figure is looked at again after its enemy has died.
    const engine::Ref<engine::Node> figure = *enemy.Find<engine::Node>("imgIcon");
    duel.Hero().Hit(enemy, 1e15f);
    duel.Run(0.1f);
    CHECK(enemy.IsDead());
    CHECK(figure->Active());
    CHECK_FALSE(ItemHollisPumpkinBomb::On(enemy));
    // Leaves the pumpkin ample time to go off, which it must no longer do once its enemy is dead.
    duel.Run(3);
    CHECK(harmed == 0);
}

TEST_CASE("A trap goes off below somebody's feet, however tall he is") {
    Duel duel;
    // The first guard must not set off the trap in the giant's stead.
    duel.enemy->DieNow();
    int harmed = 0;
    duel.Summon<EntityMoniliaSporeBomb>({.harm = [&](engine::Vec3) { ++harmed; }});
    EntityEnemy& giant = duel.Add(1304, duel.place);
    // Both rounds share one trap. Held 1.5 below it the giant must leave it whole, and held 0.5
    // below it must set it off, so the order can't be swapped.
    for (const auto& [above, bursts] : {std::pair(-1.5f, 0), {-0.5f, 1}}) {
        duel.Run(1, [&, y = above] { giant.GetNode().SetWorldPosition(duel.place + engine::Vec3{0, y}); });
        CHECK(harmed == bursts);
    }
}

TEST_CASE("Traps keep apart, and closer together the more there are") {
    Duel duel;
    AllianceControl& allies = duel.arena->Allies();
    const engine::Vec3 place{-20, 5};  // where the talents' shrooms don't grow
    CHECK(allies.posIsOk(place));
    duel.arena->Lasting().Summon<EntityFlameShroom>(place);
    CHECK_FALSE(allies.posIsOk(place + engine::Vec3{1, 0}));
    CHECK(allies.posIsOk(place + engine::Vec3{2, 0}));
    // A distance of 1 is too close and 2 is enough. With 25 as the number, 1.5 will do as well.
    CHECK(allies.posIsOk(place + engine::Vec3{1.5f, 0}, 25));
    const auto found = allies.GetTrapPos(12);
    CHECK(found.size() == 12);
}

TEST_CASE("What shows a single blow is soon gone") {
    Duel duel;
    std::map<EnumEntity, engine::Ref<EntitySkillBase>> seen;
    for (const EnumEntity effect :
         {EnumEntity::FenicisSoulflameNearEffect, EnumEntity::FenicisSoulflameShockEffect,
          EnumEntity::SSLunaxXinyuebaofa, EnumEntity::UnicornImpactEffect, EnumEntity::PureHeartEffect,
          EnumEntity::EntityNyxarionDreadstormEffect, EnumEntity::EntityNyxarionSpineEffect})
        seen[effect] = duel.Hero().See(effect, duel.place);
    duel.Run(1);
    // Shows that this effect was really there after a second, so that its absence later means it
    // has ended.
    CHECK(seen[EnumEntity::FenicisSoulflameNearEffect]);
    duel.Run(5);
    for (const auto& [effect, shown] : seen) {
        CAPTURE(static_cast<int>(effect));
        CHECK_FALSE(shown);
    }
}

TEST_CASE("What bursts around a shot's target strikes the boss challenge's giant itself, who stands alone") {
    constexpr int Wynne = 109, Haku = 117, Panda = 126;
    // Gives the hit points that one hand-made shot costs the enemy. Casts are silenced and no time
    // runs, so two calls with the same hero differ by the rules of the game mode.
    const auto suffers = [](int hero, GameMode rules) {
        LaterArea later;
        EnemyField field(Trial{.team = {hero}, .foes = Guards(1), .rules = rules, .stars = 10});
        EntityTower& tower = field.Hero();
        EntityEnemy& enemy = field.Add(Guard, {-1, 5});
        enemy.Combat().Attributes()->HealthPoint().SetBase(1e8);
        for (const auto& cast : field.arena->Casts().Casts()) cast->SetSilence(true);
        if (hero == Haku) tower.doSkill({});  // he changes his school
        if (hero == Panda) tower.Combat().AddBuff({.BuffName = "PandaCatAgility", .Duration = 10});
        const auto shot = std::make_shared<BulletAttribute>();
        shot->isMainBullet = true;
        shot->damage = 1e5;
        // The order is that of a real shot: perks may change it first, then it is stored under its
        // id, the hit is created with that id and applied, and only then do perks hear of the hit.
        field.arena->Towers().Tell(&tower, [&](Perk& perk) { perk.OnBullet(tower, enemy, *shot); });
        tower.Combat().BulletAttributeCompoent.AddBulletAttribute({-1, 0}, shot);
        DamageActionEx hit = DamageActionEx::Create(&tower.Combat(), &enemy.Combat(), ShotId{-1, 0});
        hit.ApplyDamage();
        field.arena->Towers().Tell(&tower, [&](Perk& perk) { perk.OnHit(tower, enemy, hit); });
        return 1e8f - enemy.HP();
    };
    struct Case {
        int hero;
        GameMode rules;
        bool more;  // than in a chapter
    };
    for (const Case& now : {Case{Wynne, GameMode::BossChallenge, true}, Case{Wynne, GameMode::GuildRaid, false},
                            Case{Haku, GameMode::BossChallenge, true}, Case{Haku, GameMode::GuildRaid, true},
                            Case{Panda, GameMode::BossChallenge, false}}) {  // it always claws its target
        CAPTURE(now.hero);
        CAPTURE(now.rules);
        // The margin keeps small differences from counting: if a chapter's shot takes 100000,
        // another mode must take more than 105000.
        CHECK((suffers(now.hero, now.rules) > 1.05f * suffers(now.hero, GameMode::Normal)) == now.more);
    }
}
