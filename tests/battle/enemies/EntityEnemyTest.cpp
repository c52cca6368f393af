/*
 * Checks how single enemies behave in a running battle: whom they strike, where they stop, what
 * holds, stuns or swallows them, and what happens around their death. Most cases take an
 * EmptyField, place an ally or a few enemies in the player's row, run some seconds and look at
 * health, positions, marks or buffs. Which animation is playing is told from the figure's time,
 * which falls when another one begins. Some cases set the clock's speed, which outlives the field,
 * and put it back to 1 before they end.
 */
#include <doctest/doctest.h>

#include "EnemyField.h"
#include "battle/combat/DamageAction.h"
#include "battle/enemies/Bring.h"
#include "battle/shown/EntityHPBar.h"
#include "battle/shown/EntityLineRenderer.h"
#include "data/EnumEntity.h"
#include "data/TaskEnums.h"
#include "engine/app/Stage.h"
#include "framework/events/TaskRenewEventArgs.h"

using namespace kelvrax;

namespace {

constexpr int Guard = 101, Archer = 102, Assassin = 103, Executioner = 105, Boss = 106, Messenger = 1105,
              Soldier = 1301, Priest = 1305, Seed = 110021;

// The flag decides whether only attacks from afar may reach it, so one class serves both as a
// plain ally and as a decoy.
template <bool IsDecoy>
class Post final : public EntityAllianceBase {  // only stands there
public:
    static constexpr EnumEntity Entity = EnumEntity::kuilei;
    struct Numbers {
    } numbers;

private:
    bool CanHurt() const override { return true; }
    bool CanOnlyLongRange() const override { return IsDecoy; }
    // Far more than a few blows can take, so it lives through the test and the loss can be
    // measured.
    void OnStart() override { SetHealth(1e5f); }
};

bool IsHurt(const EntityAllianceBase& ally) {
    return !ally.Combat().CurrentHealth().IsFull();
}

struct EmptyField : EnemyField {  // nobody comes but whom the test adds
    // The field is built with one guard as its foe; stepping on to the next wave leaves only those
    // whom the test adds.
    EmptyField() : EnemyField({Guard}) { Wave().doNextWave(); }
    // The height at which the player stands. Allies and enemies placed there share one row and so
    // meet each other.
    float Row() const { return arena->Towers().entityPlayer()->GetNode().WorldPosition().y; }
    template <bool IsDecoy>
    auto Place(float x) {
        return arena->Lasting().Summon<Post<IsDecoy>>({x, Row()});
    }
};

}  // namespace

TEST_CASE("Who stands in an enemy's row is struck; a decoy draws shots, and only these, to itself") {
    for (const int kind : {Executioner, Archer}) {
        CAPTURE(kind);
        EmptyField field;
        // Ally and decoy stand on the same spot, so distance can't explain which of them is
        // struck.
        const auto ally = field.Place<false>(1);
        const auto decoy = field.Place<true>(1);
        field.Add(kind, {1.7f, field.Row()});
        field.Run(3);
        // The executioner hurts the ally and leaves the decoy alone, and the archer does just the
        // opposite.
        CHECK(IsHurt(*ally) == (kind == Executioner));
        CHECK(IsHurt(*decoy) == (kind == Archer));
    }
    EmptyField field;
    const auto far = field.Place<false>(4.6f);
    // Only 0.6 away from the ally, so it is the distance from the wall and not from the archer
    // that spares it.
    field.Add(Archer, {5.2f, field.Row()});
    field.Run(2);
    CHECK_FALSE(IsHurt(*far));  // who shoots looks out for allies only near the wall
}

TEST_CASE("Who shoots at allies stands where the heroes can shoot back") {
    constexpr float Beginners = 18;  // their range, before they learn to shoot further
    EmptyField field;
    field.arena->Towers().entityPlayer()->ResetRangeLine(Beginners);
    const auto ally = field.Place<false>(-0.8f);
    const EntityEnemy& archer = field.Add(Archer, {2, field.Row()});
    // Waits up to twenty seconds but stops with the first hurt, so that the archer is judged where
    // it stood when it shot.
    for (int second = 0; second < 20 && !IsHurt(*ally); ++second) field.Run(1);
    CHECK(IsHurt(*ally));
    CHECK(archer.InReach());
}

TEST_CASE("Ghost messengers and seeds don't care for allies, who may strike them") {
    for (const int kind : {Messenger, Seed}) {
        CAPTURE(kind);
        EmptyField field;
        const auto ally = field.Place<false>(1);
        EntityEnemy& enemy = field.Add(kind, {1.7f, field.Row()});
        // Raised so that a blow costs the hero enough health to be noticed.
        enemy.Combat().Attributes()->Attack().SetBase(1e4f);
        // Though the enemy ignores allies, a search for targets near them must still find it.
        CHECK(field.Wave().GetNearTarget({1, field.Row()}, 5) == &enemy);
        // Otherwise the first blows would go into the shield, and the health that is watched here
        // would stay full.
        field.Unshield();
        bool strikes = false;
        // Remembers any moment at which health was missing, so a loss that is healed again later
        // still counts.
        field.Run(6, [&] { strikes = strikes || field.Hero().HP() < field.Hero().MaxHp(); });
        CHECK(strikes);
        CHECK_FALSE(IsHurt(*ally));
    }
}

TEST_CASE("Seeds shoot on though something holds them, but not while Wynne's field draws them") {
    for (const auto control : {ActionControlType::MoveForbid, ActionControlType::AttackForbid}) {
        EmptyField field;
        field.Unshield();
        EntityEnemy& seed = field.Add(Seed, {0, field.Row()});
        seed.Combat().Attributes()->Attack().SetBase(1e4f);
        field.Run(0.1f);
        // The move is forbidden both times: the first round forbids nothing else, and the second
        // adds the attack. So only the ban on attacks may stop the shots.
        seed.Combat().AddActionControl("Test", control | ActionControlType::MoveForbid);
        bool strikes = false;
        field.Run(6, [&] { strikes = strikes || field.Hero().HP() < field.Hero().MaxHp(); });
        CHECK(strikes == (control == ActionControlType::MoveForbid));
    }
}

TEST_CASE("Strong attacks strike allies a second time, and blows that fly pass them by") {
    // Each call has a field of its own, so the losses can be compared. It returns what the ally
    // has lost after three seconds in front of one executioner.
    const auto loses = [](float strong, float flies) {
        EmptyField field;
        const engine::Vec3 place{1, field.Row()};
        const auto ally = field.arena->Lasting().Summon<Post<false>>(place);
        EntityEnemy& enemy = field.Add(Executioner, place + engine::Vec3{0.7f, 0});
        enemy.OpenStrongAttackAbility(strong, 9);
        // Skipped at 0, which leaves the blows as they are for the cases that don't fly.
        if (flies > 0) enemy.LetBlowsFly(EnumEntity::EntityEnemyKljh, flies);
        field.Run(3);
        return ally->Combat().CurrentHealth().MaxValue() - ally->Combat().CurrentHealth().Value();
    };
    const float plain = loses(0, 0);
    CHECK(plain > 0);
    // With a strong attack of 100 the ally must lose more than four times as much, so a blow that
    // merely grew a little doesn't pass.
    CHECK(loses(100, 0) > plain * 4);
    CHECK(loses(0, 5) == 0);
}

TEST_CASE("What an enemy lends to all others passes by whom abilities don't change") {
    constexpr int Prince = 10107;
    EmptyField field;
    field.Add(Prince, {4, 0});
    // Both are clones of the same guard and stand on the same spot; only the flag about abilities
    // differs, and the mark has to follow it.
    for (const bool takes : {true, false}) {
        const EnemySpawnTimeData spawn(*GetData<DataEnemyLevel>().GetEnemyLevelData(Guard * 1000 + 1));
        EnemyElement copy = EnemyElement::Create(spawn, GetData<DataEnemy>().GetEnemyData(Guard));
        copy.IsClone = true;
        copy.IsCloneAffectedByAbility = takes;
        EntityEnemy& enemy = EnemyField::Harden(*field.Wave().CreateEnemy(std::move(copy), {4, 1}));
        field.Run(0.3f);
        CHECK(enemy.Marks().Shows("StrongAttack") == takes);
    }
}

TEST_CASE("Who is stunned in the midst of a swing stands there, and strikes when it can again") {
    EmptyField field;
    const auto post = field.arena->Lasting().Summon<Post<false>>({1, field.Row()});
    EntityEnemy& enemy = field.Add(Executioner, {1.7f, field.Row()});
    field.Run(0.2f);
    auto& figure = *enemy.Find<engine::Puppet>("imgIcon");
    // Taken while the swing is under way and has not yet landed, as the next line makes sure of.
    const float swung = figure.Time();
    REQUIRE_FALSE(IsHurt(*post));
    field.arena->Lasting().Give(enemy, {.BuffName = "Vertigo", .Duration = 1});
    field.Run(0.1f);
    // Within one animation the time only grows, so a smaller one means that the swing was broken
    // off for another.
    CHECK(figure.Time() < swung);  // it does something else
    // 0.1 + 0.8 = 0.9 seconds into a stun of one second: the broken swing mustn't land after all.
    // The 1.4 seconds that follow give it time for a new one.
    field.Run(0.8f);
    CHECK_FALSE(IsHurt(*post));
    field.Run(1.4f);
    CHECK(IsHurt(*post));
}

TEST_CASE("Who was called by others counts as killed, but not who was raised; neither is paid for") {
    // An arena that only counts the kills it is told of.
    struct Counted final : Arena {
        using Arena::Arena;
        void OnKilled(const EntityEnemy&) override { ++kills; }
        int kills = 0;
    };
    EmptyField field;
    auto counted = std::make_unique<Counted>(Trial{.foes = {Guard}});
    // Taken before the pointer is moved away. The object itself stays where it is, so the
    // reference holds as long as the field keeps this arena.
    const int& kills = counted->kills;
    field.arena = std::move(counted);
    // The field's own constructor entered the arena that was just replaced, so the new one has to
    // be entered and led past its wave again.
    field.arena->OnEnter();
    field.Wave().doNextWave();
    EntityEnemy& caller = field.Add(Executioner, {3, field.Row()});
    // Two are summoned and one is brought, and these two ways count differently once they die.
    caller.Summon(Guard, 2, [&](int) { return caller.GetNode().WorldPosition(); });
    Bring(caller, Guard, caller.GetNode().WorldPosition());
    // Enemies() returns a list of its own, so killing while going through it doesn't disturb the
    // loop.
    for (EntityEnemy* enemy : field.Enemies())
        if (enemy != &caller) enemy->DieNow();
    field.Run(3);
    REQUIRE(field.Enemies().size() == 1);
    // Three have died, but only the two that were summoned count as kills, and the purse knows of
    // none.
    CHECK(kills == 2);
    CHECK(field.arena->Purse().KillEnemyCount == 0);
    CHECK(field.arena->Purse().SilverNum == Purse::StartSilver);
}

TEST_CASE("An eye shield takes what comes from afar, and only that") {
    EmptyField field;
    CombatEntity& hero = field.Hero().Combat();
    const float most = hero.CurrentHealth().MaxValue();
    for (const int kind : {Archer, Guard}) {
        // Set up anew for each attacker: no common shield, full health, and an eye shield as large
        // as the health, so a tenth can't break it.
        hero.Attributes()->ShieldValue().SetBase(0);
        hero.CurrentHealth().Reset();
        hero.CurrentEyeShield().SetMaxValue(most);
        hero.CurrentEyeShield().Reset();
        field.arena->Towers().EnemyAttackTower(field.Add(kind, {3, 0}), &field.Hero(),
                                               {.value = most / 10, .ignoreDodge = true});
        // The archer's blow goes into the eye shield and leaves the health full; the guard's goes
        // past it.
        CHECK(hero.CurrentHealth().IsFull() == (kind == Archer));
    }
}

TEST_CASE("The first hero's talents take a share of the critical resistance that enemies come with") {
    EmptyField field;
    // Set before the enemy is made, since the share is taken from what it comes with: 400 * (1 -
    // 0.25) = 300.
    field.Hero().Combat().Attributes()->TargetCriticalResistanceRate().SetBase(-0.25);
    EnemySpawnTimeData spawn(*GetData<DataEnemyLevel>().GetEnemyLevelData(Guard * 1000 + 1));
    spawn.Level.DrEnemyLevel.CriticalResistance = 400;
    const EntityEnemy* enemy =
        field.Wave().CreateEnemy(EnemyElement::Create(spawn, GetData<DataEnemy>().GetEnemyData(Guard)));
    CHECK(enemy->Attribute(AttributeType::CriticalResistance) == 300);
}

TEST_CASE("The night's priests hide neither each other nor a boss") {
    EnemyField field({Priest, Priest, Boss});
    // Asks whether anybody is hidden who is a common soldier, or with false anybody who isn't one,
    // that is, a priest or the boss. On the way it hardens those it looks at, which keeps them
    // alive for the next frames.
    const auto hidden = [&](bool common) {
        return std::ranges::any_of(field.Enemies(), [common](EntityEnemy* enemy) {
            EnemyField::Harden(*enemy);
            return enemy->Marks().Shows("NightPriestBihu") && (enemy->EnemyId() == Soldier) == common;
        });
    };
    bool others = false, soldier = false;
    // For ten seconds there are only priests and the boss, so whoever was hidden now would be
    // wrong.
    field.Run(10, [&] { others |= hidden(false); });
    // Makes sure that the boss had come by then, or the check about it would prove nothing.
    CHECK(field.Wave().GetBoss());
    // A soldier joins to show that the priests do hide somebody.
    field.Add(Soldier, {4, 0});
    field.Run(10, [&] {
        others |= hidden(false);
        soldier |= hidden(true);
    });
    CHECK(soldier);
    CHECK_FALSE(others);
}

TEST_CASE("Who has fallen bears no marks, and skills pass through it until it rises") {
    EmptyField field;
    EntityEnemy& enemy = field.Add(Soldier, {3, 0});
    // Skills get from a node to its fighter by this lookup; what it doesn't find, they pass
    // through.
    const auto found = [&] { return CombatContext::GetObject2CombatEntity(enemy.GetNode()) == &enemy.Combat(); };
    enemy.AddStateCantBulletAttack(5, "NightPriestBihu");
    enemy.OpenStrongAttackAbility(50, 1);
    CHECK(enemy.Marks().Shows("NightPriestBihu"));
    CHECK(found());
    enemy.DieNow();
    CHECK_FALSE(enemy.Marks().Shows("NightPriestBihu"));
    CHECK_FALSE(enemy.Marks().Shows("StrongAttack"));
    CHECK_FALSE(found());
    enemy.Rise(1);
    // The same object is entered again when it rises, not a new one.
    CHECK(found());
}

TEST_CASE("Splashes are stronger against common enemies, too, beside Arp") {
    EmptyField field;
    EntityEnemy& middle = field.Add(Guard, {3, 0});
    const auto suffers = [&](const char* rank) {
        EntityEnemy& beside = field.Add(Guard, {3.1f, 0});
        // Only the rank of the neighbour changes between the two calls, so the difference in loss
        // comes from it.
        beside.Combat().monsterType = rank;
        BulletAttribute shot;
        // Large enough to show in the health that Harden gives, which is a thousand times as much,
        // and yet not deadly.
        shot.splashModels = {1e9};
        field.arena->Towers().GetTowerAttribute(101)->SplashButtleAttackEnemy(shot, middle);
        const float lost = beside.MaxHP() - beside.HP();
        // Out of the way before the next call, so that each splash has one fresh neighbour.
        beside.Hide();
        return lost;
    };
    const float usual = suffers("Elite");
    CHECK(usual > 0);
    CHECK(suffers("Ordinary") > usual * 1.01f);
}

TEST_CASE("A hit that stands for several shots splashes what passive skills add to each of them") {
    EmptyField field;
    EntityEnemy& middle = field.Add(Guard, {3, 0});
    const auto suffers = [&](float shots) {
        EntityEnemy& beside = field.Add(Guard, {3.1f, 0});
        BulletAttribute hit;
        hit.multiple = shots;
        hit.passiveSkillDamage = 1e9;
        // The splash itself adds nothing here, and what the neighbour loses is the share of the
        // passive skills alone. For two shots it must be twice as much.
        hit.splashModels = {0};
        field.arena->Towers().GetTowerAttribute(101)->SplashButtleAttackEnemy(hit, middle);
        const float lost = beside.MaxHP() - beside.HP();
        beside.Hide();
        return lost;
    };
    const float usual = suffers(1);
    CHECK(usual > 0);
    CHECK(suffers(2) == doctest::Approx(2 * usual).epsilon(0.01));
}

TEST_CASE("Whatever slows it together, an enemy never walks backwards") {
    EmptyField field;
    field.Hero().Combat().AddActionControl("Test", ActionControlType::AttackForbid);
    EntityEnemy& enemy = field.Add(Guard, {3, field.Row()});
    field.Run(0.5f);
    const auto& figure = *enemy.Find<engine::Puppet>("imgIcon");
    const float x = enemy.GetNode().WorldPosition().x, walked = figure.Time();
    // Each slows by 50, and the three together by more than there is, so a plain sum would turn
    // the walk around.
    for (const char* slower : {"DuwuMoveSpeed", "SleepwalkingMoveSpeed", "ThunderCageReduceMoveSpeed"})
        enemy.Combat().AddBuff({.BuffName = slower, .Value1 = -50, .Duration = 9});
    field.Run(0.3f);
    // Exact, because standing still is asked for and not just walking very slowly.
    CHECK(enemy.GetNode().WorldPosition().x == x);
    CHECK(figure.Time() < walked);  // nor on the spot
}

TEST_CASE("Who shoots from farthest away still stands where a new slime reaches it") {
    for (const int kind : {104, 504, 906, 1105, 1903}) {
        CAPTURE(kind);
        EnemyField field({101});
        EntityEnemy& far = field.Add(kind, {6, 6});
        // Long enough for each kind to come up to the place from which it shoots.
        field.Run(12);
        // Set after they have stopped, so the short range is used to judge their place and doesn't
        // help to choose it.
        field.arena->Towers().entityPlayer()->ResetRangeLine(18);  // without the talent for more
        CHECK(far.InReach());
    }
}

TEST_CASE("Large ones come close enough to strike, however far each step takes them") {
    EmptyField field;
    field.Hero().Combat().AddActionControl("Test", ActionControlType::AttackForbid);  // nor throws anybody back
    // At five times the speed each frame carries an enemy five times as far, so it could step over
    // the spot where it should stop.
    engine::Clock::SetSpeed(5);
    std::vector<const EntityEnemy*> large;
    // They start 0.02 apart, from 0 to 0.12, so that their steps end at different places and one
    // lucky start can't hide a miss.
    for (int i = 0; i < 7; ++i) large.push_back(&field.Add(Executioner, {0.02f * static_cast<float>(i), 4.8f}));
    field.Run(3);
    engine::Clock::SetSpeed(1);
    for (const EntityEnemy* enemy : large) CHECK(enemy->AtTarget());
}

TEST_CASE("Whoever has no numbers of its own in a battle has its caller's, but strikes from where its kind does") {
    LoadGameTables();
    constexpr int EmberPriest = 1809, Cinder = 1804, WhiteNightKing = 1606, IceCube = 1605;
    EmptyField field;
    // Made without Harden, so the callers keep the health of their row and the shares below can be
    // told.
    const auto come = [&](int kind) -> EntityEnemy& {
        EnemyLevelData level = *GetData<DataEnemyLevel>().GetEnemyLevelData(kind * 1000 + 1);
        level.DrEnemyLevel.Id = 0;
        return *field.Wave().CreateEnemy(
            EnemyElement::Create(EnemySpawnTimeData(level), GetData<DataEnemy>().GetEnemyData(kind)), {5, 5});
    };
    EntityEnemy& priest = come(EmberPriest);
    const EntityEnemy* soldier = Bring(priest, Cinder, {5, 5});
    REQUIRE(soldier);
    // Health is the caller's, but the range of 1 belongs to the soldier's own kind.
    CHECK(soldier->MaxHP() == priest.MaxHP());
    CHECK(soldier->AttackRange == 1);
    EntityEnemy& king = come(WhiteNightKing);
    const EntityEnemy* guard = Bring(king, IceCube, {5, 5});
    REQUIRE(guard);
    // A share of the king's numbers: if he had 1000 health and 100 attack, the cube would get 200
    // and 50.
    CHECK(guard->MaxHP() == doctest::Approx(king.MaxHP() / 5));  // he calls twenty
    CHECK(guard->Attack() == doctest::Approx(king.Attack() / 2));
}

TEST_CASE("A ghost messenger that sleeps drains nobody, but whom it has tied to itself recovers on") {
    EmptyField field;
    field.Hero().Combat().AddActionControl("Test", ActionControlType::AttackForbid);
    EntityEnemy& messenger = field.Add(Messenger, {1, field.Row()});
    EntityEnemy& tied = field.Add(1101, {1, field.Row()});
    // It can't walk, so it stays within the messenger's reach for the whole test.
    tied.Combat().Attributes()->MoveSpeed().SetBase(0);
    field.Unshield();
    const auto strikes = [&](float seconds) {
        bool any = false;
        field.Run(seconds, [&] { any = any || field.Hero().HP() < field.Hero().MaxHp(); });
        return any;
    };
    CHECK(strikes(6));
    messenger.Combat().AddBuff({.BuffName = "CompulsionVertigo", .Duration = 5});
    // The hero was drained before; without full health the old loss would be taken for a new
    // strike.
    field.Hero().Combat().CurrentHealth().Reset();
    tied.Combat().Attributes()->HealthPoint().SetBase(tied.MaxHP() / 2);
    // 3.5 seconds lie within the stun of five. The last run goes on to 7.5 seconds, so the
    // messenger has 2.5 awake in which to strike again.
    CHECK_FALSE(strikes(3.5f));
    // Brought down to half just before, so anything above that was recovered while the messenger
    // slept.
    CHECK(tied.HP() > tied.MaxHP() / 2);
    CHECK(strikes(4));
}

TEST_CASE("A ghost messenger that is held lets go who is out of its reach, and ties nobody until it is free") {
    EmptyField field;
    field.Hero().Combat().AddActionControl("Test", ActionControlType::AttackForbid);
    EntityEnemy& messenger = field.Add(Messenger, {1, field.Row()});
    EntityEnemy& tied = field.Add(1101, {1, field.Row()});
    // Counts the lines that can be seen on the whole stage, which is how a test can tell who is
    // tied.
    const auto lines = [] {
        const auto all = engine::Stage::Entities().Root().GetAllInChildren<EntityLineRenderer>();
        return std::ranges::count_if(all, &EntityLineRenderer::Shown);
    };
    field.Run(3);
    CHECK(lines() == 2);  // to the hero, and to the other
    const engine::Vec3 near = tied.GetNode().WorldPosition();
    messenger.Combat().AddBuff({.BuffName = "CompulsionVertigo", .Duration = 2});
    tied.GetNode().SetWorldPosition(near + engine::Vec3{6, 0});
    field.Run(0.3f);
    CHECK(lines() == 1);
    // Back in reach only 0.3 seconds after it was let go. The stun still runs, so no new line may
    // appear.
    tied.GetNode().SetWorldPosition(near);
    field.Run(0.3f);
    CHECK(lines() == 1);
    // Now 2.6 seconds have passed since a stun of two, and the messenger may tie it again.
    field.Run(2);
    CHECK(lines() == 2);
    tied.GetNode().SetActive(false);  // swallowed
    field.Run(0.1f);
    CHECK(lines() == 1);
    messenger.IsEaten = true;
    field.Run(0.1f);
    CHECK(lines() == 0);
    messenger.IsEaten = false;
    field.Run(1);
    // Only the line to the hero returns, as the other enemy is still switched off.
    CHECK(lines() == 1);
}

TEST_CASE("Who is swallowed lends nothing to those around it until it is free") {
    constexpr int Butcher = 305;
    EmptyField field;
    EntityEnemy& butcher = field.Add(Butcher, {4, field.Row()});
    const EntityEnemy& other = field.Add(Guard, {4, field.Row()});
    // Free, swallowed and free again: the aura must go while the butcher is swallowed and also
    // come back.
    for (const bool swallowed : {false, true, false}) {
        butcher.IsEaten = swallowed;
        field.Run(0.2f);
        CHECK(other.Combat().HaveBuff("ShanBi") == !swallowed);
    }
}

TEST_CASE("Nobody runs through an ally, however far each step takes it") {
    EmptyField field;
    const auto ally = field.Place<false>(0);
    field.Hero().Combat().AddActionControl("Test", ActionControlType::AttackForbid);
    engine::Clock::SetSpeed(5);
    std::vector<const EntityEnemy*> quick;
    // Starts 0.04 apart make the steps end at different places. Enemies run towards smaller x and
    // the ally stands at 0, so whoever has passed it would be far below -0.3.
    for (int i = 0; i < 7; ++i) quick.push_back(&field.Add(Assassin, {1 + 0.04f * static_cast<float>(i), field.Row()}));
    field.Run(1);
    engine::Clock::SetSpeed(1);
    for (const EntityEnemy* enemy : quick) CHECK(enemy->GetNode().WorldPosition().x > -0.3f);
}
TEST_CASE("Whose ally goes in the midst of a swing strikes at nothing, not at a hero far away") {
    EmptyField field;
    field.Unshield();
    // Held by a Ref, which doesn't keep the ally on the field once it is hidden.
    const engine::Ref<EntityLogicEx> post = field.Place<false>(1);
    const EntityEnemy& enemy = field.Add(Executioner, {1.2f, field.Row()});
    field.Run(0.1f);
    // Without this the swing might not have begun, and the missing strike would prove nothing.
    REQUIRE(enemy.AtTarget());
    post->Hide();
    bool strikes = false;
    field.Run(1, [&] { strikes = strikes || field.Hero().HP() < field.Hero().MaxHp(); });
    CHECK_FALSE(strikes);
}

TEST_CASE("Who has fallen under a lich's frost shield marches on, though the hit that felled it also bursts") {
    EmptyField field;
    EntityEnemy& enemy = field.Add(Guard, {3, field.Row()});
    enemy.Combat().AddBuff({.BuffName = FrostMarch::Shield, .Value1 = 0.1f, .Duration = 9});
    // Just 1 health is left, so the hit of 100 below fells it for certain.
    enemy.Combat().Attributes()->HealthPoint().SetBase(1);
    DamageActionEx::Create(&field.Hero().Combat(), &enemy.Combat(), 100.f).ApplyDamage();
    // Two things reach it after its fall, the burst and a short stun, and neither may end the
    // march.
    enemy.ReceiveShare(10, true);
    enemy.Combat().AddBuff({.BuffName = "CompulsionVertigo", .Duration = 0.2f});
    field.Run(0.5f);
    CHECK(enemy.Frost().Running());
    CHECK(enemy.GetNode().WorldPosition().x < 3);
    // Half a second has run, so an animation that never stopped would be past 0.4. One that began
    // anew after the stun of 0.2 seconds is at about 0.3.
    CHECK(enemy.Find<engine::Puppet>("imgIcon")->Time() < 0.4f);  // it is seen to walk again
}

TEST_CASE("Who rises while a skill has stopped time stands still until that is over") {
    EmptyField field;
    EntityEnemy& enemy = field.Add(Guard, {3, field.Row()});
    const auto& figure = *enemy.Find<engine::Puppet>("imgIcon");
    field.arena->DoSkillTimeSpacePause();
    // It falls when time is stopped already and rises while it still is, so it has to learn of the
    // pause on rising.
    enemy.DieNow();
    field.Run(0.3f);
    enemy.Rise(1);
    const float time = figure.Time();
    field.Run(0.3f);
    // Exactly the same, as not a single frame of the animation may run before time goes on.
    CHECK(figure.Time() == time);
    field.arena->DoSkillTimeSpaceResume();
    field.Run(0.3f);
    CHECK(figure.Time() > time);
}

TEST_CASE("Who comes back to the wall too early for its next blow stands there, and doesn't go on walking") {
    EmptyField field;
    field.Hero().Combat().AddActionControl("Test", ActionControlType::AttackForbid);
    EntityEnemy& enemy = field.Add(Guard, {-1.9f, field.Row()});
    // Blows come so rarely that the enemy is back at the wall before the next one is due.
    enemy.Combat().Attributes()->AttackSpeed().SetBase(0.2f);
    field.Run(3.2f);
    REQUIRE(enemy.AtTarget());
    enemy.OnKnockBackByWaveGround(0.2f);
    field.Run(0.9f);
    // Still on its way back, or the loop below would end at once and walked would stay 0.
    REQUIRE_FALSE(enemy.AtTarget());
    const auto& figure = *enemy.Find<engine::Puppet>("imgIcon");
    float walked = 0;
    while (!enemy.AtTarget()) {
        walked = figure.Time();
        // One frame at a time, so that walked holds the figure's time from just before it arrived.
        field.Run(0.04f);
    }
    CHECK(figure.Time() < walked);  // it does something else
}

TEST_CASE("What a curse on its health has taken from an enemy shows on its bar once that is over") {
    EmptyField field;
    EntityEnemy& enemy = field.Add(Guard, {3, field.Row()});
    const auto& bar = *enemy.Find<EntityHPBar>("HPBar");
    // The curse lasts 0.2 seconds: the first look at 0.1 falls within it and finds no bar, the
    // second at 0.4 comes after it and does.
    enemy.Combat().AddBuff({.BuffName = "ElementEarthNiZhao", .Duration = 0.2f, .Value2 = -8, .TakesHealth = true});
    field.Run(0.1f);
    CHECK_FALSE(bar.GetNode().Active());
    field.Run(0.3f);
    CHECK(bar.GetNode().Active());
}
