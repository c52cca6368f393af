/*
 * Puts slimes on a simulated field and checks how they take buffs, damage, death and revival, and
 * what the player sees of it. Most cases set up a field, change the hero through its combat side,
 * let time run and then read hit points, marks, labels or the puppet's clip. Buffs and animations
 * only move on while the field runs, so the durations in the buffs and the seconds passed to the
 * field have to fit together.
 */
#include "battle/towers/EntityTower.h"

#include <doctest/doctest.h>

#include "../../Allocations.h"
#include "../enemies/EnemyField.h"
#include "battle/combat/DamageAction.h"
#include "battle/shown/EntityTowerHurt.h"
#include "data/player/GameInfo.h"
#include "engine/app/Stage.h"

using namespace kelvrax;

namespace {

// Texts of the damage numbers now visible. They are sorted as strings, so a comparison doesn't
// depend on their order in the scene.
std::vector<std::string> NumbersOnField() {
    std::vector<std::string> numbers;
    for (const auto* number : engine::Stage::Entities().Root().GetAllInChildren<EntityTowerHurt>())
        if (number->Shown()) numbers.push_back(number->Find<engine::Label>("_ttHurt")->Text());
    std::ranges::sort(numbers);
    return numbers;
}

bool CanShoot(const EnemyField& field) {
    return field.arena->Towers().MainEntityTower()->Combat().CanMove();
}

}  // namespace

TEST_CASE("Who is stunned, disarmed or silenced shoots and casts only what is left to it") {
    EnemyField field({101});
    field.Run(0.5f);
    field.Add(101, {-1, 5.4f});
    SkillCast* skill = field.arena->Casts().GetSlimeSkillBtnItem(101);
    REQUIRE(skill);
    struct Case {
        const char* buff;
        bool shoots, casts;
    };
    // The last case has no buff: it shows that the earlier ones have worn off and that shooting
    // and casting both come back.
    for (const Case& now : {Case{"Silence", true, false}, Case{"CandyTrickOrTreatDisarm", false, true},
                            Case{"Vertigo", false, true}, Case{"", true, true}}) {
        CAPTURE(now.buff);
        // 1.5 seconds outlast the 0.1 and 1 seconds watched below. The 0.6 at the end of the loop
        // make it 1.7, so the buff is gone before the next case.
        if (*now.buff) field.Hero().Combat().AddBuff({.BuffName = now.buff, .Duration = 1.5f});
        field.Run(0.1f);
        // Bullets still flying from before would count as shots, and a skill still cooling down
        // would look banned.
        field.arena->Towers().ClearProjectile();
        field.arena->Casts().RestSkillCd();
        const int casts = skill->ReleaseCount();
        bool shot = false;
        // Bullets may be gone by the end of the second, so every look during it counts.
        field.Run(1, [&] { shot = shot || field.arena->Towers().GetBulletCount() > 0; });
        CHECK(shot == now.shoots);
        CHECK((skill->ReleaseCount() > casts) == now.casts);
        CHECK(skill->Banned() == !now.casts);
        field.Run(0.6f);
    }
    CHECK(field.log == "");
}

TEST_CASE("Each damage over time ends by itself and can come again") {
    EnemyField field({101});
    CombatEntity& hero = field.Hero().Combat();
    const auto suffer = [&](const char* what, float seconds) {
        hero.AddBuff({.BuffName = what, .Value1 = 10, .Duration = seconds, .Interval1 = 0.5f});
    };
    // The poison ends at 1 second and is looked for at 1.2. Given again for 3 seconds, it lasts
    // until 4.2, while the electrocution ends at 3; at 3.2 only the poison may be left.
    suffer("PoisonDoctorDamage", 1);
    suffer("ElectrocutionDamage", 3);
    field.Run(1.2f);
    CHECK(!hero.HaveBuff("PoisonDoctorDamage"));
    CHECK(!field.Hero().Marks().Shows("PoisonDoctorDamage"));
    CHECK(hero.HaveBuff("ElectrocutionDamage"));
    suffer("PoisonDoctorDamage", 3);
    field.Run(2);
    CHECK(hero.HaveBuff("PoisonDoctorDamage"));
    CHECK(!hero.HaveBuff("ElectrocutionDamage"));
}

TEST_CASE("A hero shows three numbers at most, and further plain hits take over the oldest of them") {
    EnemyField field({101});
    field.Run(0.3f);
    CombatEntity* enemy = &field.Add(101, {5, 5}).Combat();
    // Hands the damage straight to the hero with a fixed value, so that the number on the field is
    // exactly the amount given here.
    const auto hit = [&](float amount, EnumAttackEnemy kind) {
        DamageActionEx action = DamageActionEx::Create(enemy, &field.Hero().Combat(), amount);
        action.DamageValue = amount;
        action.HurtType = kind;
        static_cast<CombatBody&>(field.Hero()).OnReceiveDamage(action);
    };
    REQUIRE(NumbersOnField().empty());
    for (const float amount : {11.f, 12.f}) hit(amount, EnumAttackEnemy::ATTACK);
    hit(13, EnumAttackEnemy::CRITICAL);
    CHECK(NumbersOnField() == std::vector<std::string>{"11", "12", "13"});
    // With three numbers up, a critical 14 finds no place. The plain 15 then takes over the 11,
    // the oldest.
    hit(14, EnumAttackEnemy::CRITICAL);
    hit(15, EnumAttackEnemy::NONE);
    CHECK(NumbersOnField() == std::vector<std::string>{"12", "13", "15"});
    // Now 12 is the oldest and gives way.
    hit(0, EnumAttackEnemy::ATTACK);  // something has kept it from being hurt
    CHECK(NumbersOnField() == std::vector<std::string>{"0", "13", "15"});
    field.Run(2);
    CHECK(NumbersOnField().empty());
}

TEST_CASE("The hit that breaks a hero's shield goes no further") {
    EnemyField field({101});
    CombatEntity& hero = field.Hero().Combat();
    CombatEntity& enemy = field.Add(101, {5, 5}).Combat();
    // The shield holds a single point and the hit is a quarter of full health, so nearly all of it
    // is excess, which must not reach the hit points. Reset fills the shield up to its new
    // maximum.
    hero.Attributes()->ShieldValueMax().SetBase(1);
    hero.CurrentShield().Reset();
    const float full = field.Hero().HP();
    const auto hit = [&] { DamageActionEx::Create(&enemy, &hero, full / 4).ApplyDamage(); };
    hit();
    CHECK(hero.CurrentShield().Value() == 0);
    CHECK(field.Hero().HP() == full);
    hit();
    CHECK(field.Hero().HP() < full);
}

TEST_CASE("What has turned to stone stands still until it wears off, and the fallen take no more buffs") {
    EnemyField field(Trial{.team = {101, 104}, .foes = {101}});
    EntityTower& hero = field.Hero();
    hero.Combat().AddBuff({.BuffName = "ShihuaXuanyun", .Duration = 1});
    const auto& figure = *hero.Find<engine::Puppet>("imgIcon");
    // At 0.9 of 1 second the hero is still held; at 1.1 it is free. The clip's time tells whether
    // a new clip has begun: high while the old one stays, low right after the change.
    field.Run(0.9f);
    CHECK(!CanShoot(field));
    CHECK(figure.Time() > 0.5f);  // still the one clip, in its last pose
    field.Run(0.2f);
    CHECK(CanShoot(field));
    CHECK(figure.Time() < 0.3f);

    hero.OnDead(true);
    hero.Combat().AddBuff({.BuffName = "Vertigo", .Duration = 5});
    CHECK(!hero.Combat().HaveBuff("Vertigo"));
    // Only after the revival are buffs accepted again, which the stun shows by stopping the shots.
    hero.ReviveTower(1);
    hero.ResetOnRevive();
    hero.Combat().AddBuff({.BuffName = "Vertigo", .Duration = 5});
    CHECK(!CanShoot(field));
}

TEST_CASE("A slime that casts in the midst of its attacks is seen to attack again") {
    EnemyField field({101});
    field.Run(0.5f);
    field.Add(101, {-1, 5.4f});
    // Silence keeps the skills from casting by themselves, so the five casts below come at known
    // moments, 0.7 seconds apart and in between attacks.
    for (const auto& skill : field.arena->Casts().Casts()) skill->SetSilence(true);
    for (int cast = 0; cast < 5; ++cast) {
        field.Hero().doSkill({});
        field.Run(0.7f);
    }
    const auto& figure = *field.Hero().Find<engine::Puppet>("imgIcon");
    float longest = 0;  // that it has done the same
    // If the figure got stuck in one pose, its clip time would grow to about 5 seconds. Fresh
    // attacks keep starting it over.
    field.Run(5, [&] { longest = std::max(longest, figure.Time()); });
    CHECK(longest < 2);
}

TEST_CASE("A curse that lowers full health takes what was above it") {
    EnemyField field({1106});
    field.Run(1);
    // Numbers() keeps the health before the curse, MaxHp() what the curse leaves of it.
    CHECK(field.Hero().MaxHp() < field.Hero().Numbers().health);
    CHECK(field.Hero().HP() <= field.Hero().MaxHp());
}

TEST_CASE("Three slimes who have nothing to do take no memory in any frame") {
    EnemyField field(Trial{.team = {101, 104, 108}, .foes = {101}});
    // The first ten frames may still allocate while things are set up; the last six are measured.
    // 16 frames at 30 a second are about half a second.
    constexpr int Begins = 10, Frames = 16;  // then the first enemy comes
    for (int frame = 0; frame < Frames; ++frame) {
        // Taken anew at the start of each frame, so that what the check itself allocates isn't
        // counted.
        const long before = Allocations();
        engine::App::Frame(1 / 30.f);
        MasterEntity::Update(engine::Clock::Frame().dt);
        field.arena->Update(engine::Clock::Frame());
        engine::App::FrameEnd();
        if (frame >= Begins) CHECK(Allocations() == before);
    }
    // Proves that the frames were idle but not empty: no enemy has come, yet a shroom of the team
    // is already standing.
    CHECK(field.Enemies().empty());
    CHECK_FALSE(field.arena->Allies().Zones<EntityFlameShroom>().empty());
}

TEST_CASE("Talents raise what is left of the hit points by as much as all of them, but nobody from the dead") {
    EnemyField field(Trial{.team = {101, 104}, .foes = {101}});
    EntityTower& hero = field.Hero();
    const float full = hero.MaxHp();
    hero.Combat().Attributes()->HealthPoint().SetBase(full / 2);
    // Gives the hero a new full health and returns its hit points as a share of the original one.
    const auto learn = [&](float health) {
        SlimAttribute numbers = hero.Numbers();
        numbers.health = health;
        hero.ApplyNumbers(numbers);
        return hero.HP() / full;
    };
    // From half, a raise by 0.5 of the original health adds the same 0.5 and gives 1; scaling
    // would give 0.75. Lowering the maximum to 0.75 takes away only what lies above it.
    CHECK(learn(full * 1.5f) == doctest::Approx(1));
    CHECK(learn(full * 0.75f) == doctest::Approx(0.75f));
    // A raise would add hit points to a dead hero as well, so the fallen have to be left out.
    hero.Combat().Attributes()->HealthPoint().SetBase(0);
    hero.OnDead(true);
    CHECK(learn(full * 2) == 0);
}

TEST_CASE("Whoever has to shoot at a loud enemy bears its mark until that one is gone") {
    constexpr int Executioner = 205;
    EnemyField field({101});
    field.Run(0.5f);
    CHECK_FALSE(field.Hero().Marks().Shows("Taunt"));
    EntityEnemy& loud = field.Add(Executioner, {-1, 5.4f});
    field.Run(1);
    CHECK(field.Hero().Marks().Shows("Taunt"));
    loud.DieNow();
    field.Run(0.1f);
    CHECK_FALSE(field.Hero().Marks().Shows("Taunt"));
}

TEST_CASE("Heroes strike back at enemies alone, and not with their last breath") {
    EnemyField field(Trial{.team = {101, 104}, .foes = {101}});
    // Skills are cast in answer to hits only in this mode, so it is set before the first blow.
    GameInfo::Change([](GameInfoDto& game) {
        game.SkillCastMode = static_cast<int>(EnumSkillCastMode::Counter);
        game.SwitchSkillSlime = true;
    });
    CombatEntity& hero = field.Hero().Combat();
    CombatEntity& enemy = field.Add(101, {9, 5}).Combat();
    const SkillCast& skill = *field.arena->Casts().GetSlimeSkillBtnItem(101);
    // Strikes the hero for a share of its full health and tells whether the skill was cast in
    // answer. The cooldown is cleared first, so a refusal can't come from waiting.
    const auto strikesBack = [&](CombatEntity& attacker, float share) {
        const int casts = skill.ReleaseCount();
        field.arena->Casts().RestSkillCd();
        DamageActionEx::Create(&attacker, &hero, share * field.Hero().MaxHp()).ApplyDamage();
        return skill.ReleaseCount() > casts;
    };
    CHECK(strikesBack(enemy, 0.01f));
    CHECK_FALSE(strikesBack(hero, 0.01f));
    // A hundred times full health kills at once.
    CHECK_FALSE(strikesBack(enemy, 100));
    CHECK(field.Hero().IsDead());
}

TEST_CASE("What can be gathered again saves a hero before what there is only once") {
    constexpr int Unicorn = 127, Nyx = 110;
    EnemyField field(Trial{.team = {101, Unicorn}, .stars = 10, .gear = Trial::Gear({{Nyx, 4}}, {})});
    CombatEntity& unicorn = field.arena->Towers().GetEntityTower(Unicorn)->Combat();
    // Ten kills a second feed the unicorn until it holds three stacks; after 60 seconds the loop
    // gives up.
    for (int second = 0; second < 60 && unicorn.GetBuffStackCount("UnicornPureHeart") < 3; ++second) {
        for (int i = 0; i < 10; ++i) field.Add(101, {0, 5.4f}).DieNow();
        field.Run(1);
    }
    EntityTower& hero = field.Hero();
    // Takes the hero to zero and reports whether Nyx's buff had to step in. The first fall is
    // caught without it, by the gathered stacks; the second one needs it.
    const auto strikeDown = [&] {
        hero.Combat().Attributes()->HealthPoint().SetBase(0);
        hero.OnDead(false);
        return hero.Combat().HaveBuff("NyxMoonIllusion");
    };
    CHECK_FALSE(strikeDown());
    CHECK(hero.HP() > 0);
    CHECK(strikeDown());
    CHECK_FALSE(hero.IsDead());
}

TEST_CASE("The sealed fall with the last who can fight") {
    EnemyField field(Trial{.team = {101, 104, 103}, .foes = {101}});
    const std::vector<EntityTower*> team = field.arena->Towers().All();
    team[1]->SetTowerSeal();
    team[2]->OnDead(true);
    // One who can fight is still standing, so the sealed slime stays.
    CHECK_FALSE(team[1]->IsDead());
    team[0]->OnDead(true);
    CHECK(team[1]->IsDead());
    field.Run(2.5f);  // here all of them rise again
    CHECK(std::ranges::none_of(team, &EntityTower::IsDead));
}

TEST_CASE("A tap on a slime is for this one only") {
    EnemyField field({101, 105});
    const auto towers = field.arena->Towers().All();
    for (EntityTower* one : towers)
        for (EntityTower* tapped : towers) {
            const auto& button = *one->Find<engine::Button>("Harm");
            // The place is moved from the world into the button's own space before asking. Both
            // slimes are tried against both buttons, so an area reaching over a neighbour shows
            // up.
            const engine::Vec2 place = tapped->Find<engine::Node>("Harm")->WorldPosition().Flat();
            CHECK(button.Covers(button.GetNode().WorldMatrix().Inverse() * place, true) == (one == tapped));
        }
}
