/*
 * Plays short battles to check what allies do. A test builds a field, finds a skill cast by its
 * item name, releases it, lets the field run for some seconds, and then reads health, buffs, nodes
 * and the field's log. Where only one source of damage may count, the others are silenced first:
 * dodge is set to zero, and the hero is killed or sealed. Settings such as the chosen dragon are
 * changed before OnEnter is called again, because the casts of a battle are made up there.
 */
#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/allies/BattleDragons.h"
#include "battle/allies/EntityDryad.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/perks/Phase.h"
#include "battle/screens/SkillButton.h"
#include "battle/shown/EntityEnemyHurt.h"
#include "battle/talents/GameTalentControl.h"
#include "data/player/DragonGuideRecord.h"
#include "data/player/GameInfo.h"
#include "engine/app/Stage.h"
#include "engine/draw/Bar.h"
#include "engine/motion/Puppet.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// The field's casts keep owning what is returned, so the pointer must not outlive the field. An
// item without a cast gives null, which some tests expect.
SkillCast* CastOf(EnemyField& field, std::string_view item) {
    for (const auto& cast : field.arena->Casts().Casts())
        if (cast->Item() == item) return cast.get();
    return nullptr;
}
// Asks the field anew at each call, so a dryad that has fallen and gone gives null here, while a
// reference taken earlier would dangle.
EntityDryad* DryadOn(EnemyField& field) {
    const auto all = field.arena->Allies().Allies<EntityDryad>();
    return all.empty() ? nullptr : all.front();
}

}  // namespace

TEST_CASE("One dryad at a time strikes enemies, takes their blows, and holds those around it when it falls") {
    EnemyField field({101});
    SkillCast* call = CastOf(field, "SkillBtnDryad");
    REQUIRE(call);
    REQUIRE(call->Release());
    REQUIRE(DryadOn(field));
    CHECK(call->Left() > 0);
    // Ends the rest at once, so that the refusal below can only come from the limit of one dryad
    // and not from the cooldown.
    call->ResetSkillTimerToCdEnd();
    CHECK_FALSE(call->Release());
    CHECK(call->Refusal() == "You can only summon 1 Dryad");

    EntityDryad& dryad = *DryadOn(field);
    // It stands 1.2 units to the right of the dryad, near enough for both to hit each other within
    // the four seconds below.
    EntityEnemy& enemy = field.Add(101, dryad.GetNode().WorldPosition() + engine::Vec3{1.2f, 0});
    enemy.Combat().Attributes()->DodgeRate().SetBase(0);
    field.Hero().OnDead(true);  // nobody else hurts it
    const float health = enemy.HP();
    field.Run(4);
    CHECK(enemy.HP() < health);
    CHECK(dryad.Combat().CurrentHealth().Percent() < 1);
    // A blow far above any health fells the dryad in one call. The binding is there at once, while
    // the dryad itself goes within the next two seconds.
    field.arena->Allies().EnemyAttackAlly(enemy.Combat(), dryad, 1e15f);
    CHECK(enemy.Combat().HaveBuff("DryadBinding"));
    field.Run(2);
    CHECK_FALSE(DryadOn(field));
    CHECK(field.log == "");
}

TEST_CASE("The talent that protects the dryad takes its share from blows") {
    // Each call builds a field of its own, so one resistance can't leak into the next case. The
    // blow is half of the full health: without resistance 0.5 is left, and with 0.4 only 0.5 * 0.6
    // = 0.3 is lost, which leaves 0.7.
    const auto left = [](double resistance) {
        EnemyField field({101});
        MemberFortressDto numbers = field.arena->Talents().Fortress(101);
        numbers.dryadDamageResistance = resistance;
        // The numbers above are a copy, so the changed resistance counts only once it is set for
        // the team.
        field.arena->Talents().Team().SetFortress(101, numbers);
        REQUIRE(CastOf(field, "SkillBtnDryad")->Release());
        CombatEntity& dryad = DryadOn(field)->Combat();
        const float blow = 0.5f * dryad.CurrentHealth().MaxValue();
        field.arena->Allies().EnemyAttackAlly(field.Add(101, {5, 5}).Combat(), *DryadOn(field), blow);
        return dryad.CurrentHealth().Percent();
    };
    CHECK(left(0) == doctest::Approx(0.5));
    CHECK(left(0.4) == doctest::Approx(0.7));
}

TEST_CASE("The dryad's talents shorten the rest that runs, too") {
    EnemyField field({101});
    SkillCast* call = CastOf(field, "SkillBtnDryad");
    REQUIRE(call->Release());
    field.Run(2);
    CHECK(call->Left() > 0.9f);
    MemberFortressDto numbers = field.arena->Talents().Fortress(101);
    numbers.dryadTime = 4;
    // The cast is resting already when the talent changes. With 2.1 of four seconds gone, 1.9 / 4
    // = 0.475 is left, which the tolerance around 0.5 admits. A talent that waited for the next
    // release would leave the share near 0.9.
    field.arena->Talents().Team().SetFortress(101, numbers);
    field.Run(0.1f);
    CHECK(call->Left() == doctest::Approx(0.5f).epsilon(0.1));
}

TEST_CASE("What an enemy throws back at the dryad is seen on her, and may fell her") {
    EnemyField field({101});
    REQUIRE(CastOf(field, "SkillBtnDryad")->Release());
    EntityDryad& dryad = *DryadOn(field);
    EntityEnemy& enemy = field.Add(101, {5, 5});
    enemy.Combat().Attributes()->DodgeRate().SetBase(0);
    // Stores the shot's attributes under the dryad's id and shot 0, then deals damage with the
    // same ShotId, which is how the action finds them. The damage of 1 hardly hurts the enemy,
    // while what comes back is a share of the dryad's full health.
    const auto strike = [&](float share) {
        const auto shot = std::make_shared<BulletAttribute>();
        shot->attack = true;
        shot->damage = 1;
        shot->damageReturn = share * dryad.Combat().CurrentHealth().MaxValue();
        dryad.Combat().BulletAttributeCompoent.AddBulletAttribute({dryad.Id(), 0}, shot);
        DamageActionEx::Create(&dryad.Combat(), &enemy.Combat(), ShotId{dryad.Id(), 0}).ApplyDamage();
    };
    const auto* bar = dryad.Find<engine::Bar>("HPBar");
    CHECK_FALSE(bar->GetNode().Active());
    strike(0.5f);
    CHECK(bar->GetNode().Active());
    CHECK(dryad.Combat().CurrentHealth().Percent() == doctest::Approx(0.5f));
    CHECK(engine::Stage::Entities().Root().GetInChildren<EntityEnemyHurt>());
    // Half of her health is left, so a return as large as all of it must kill her.
    strike(1);
    CHECK(dryad.IsDead());
}

TEST_CASE("The dryad's way ends where heroes' shots do, and her bar goes at once") {
    EnemyField field({101});
    REQUIRE(CastOf(field, "SkillBtnDryad")->Release());
    EntityDryad& dryad = *DryadOn(field);
    const auto* bar = dryad.Find<engine::Bar>("HPBar");
    // A blow of 1 is enough to bring the bar up, without which its vanishing below would prove
    // nothing.
    field.arena->Allies().EnemyAttackAlly(field.Add(101, {9, 5}).Combat(), dryad, 1);
    CHECK(bar->GetNode().Active());
    // No blow falls after this: her place alone must end her within the next tenth of a second.
    dryad.GetNode().SetWorldPosition({8, 5});
    field.Run(0.1f);
    CHECK(dryad.IsDead());
    CHECK_FALSE(bar->GetNode().Active());
}

TEST_CASE("The dryad lets go of whom the great flower has swallowed") {
    EnemyField field({101});
    REQUIRE(CastOf(field, "SkillBtnDryad")->Release());
    EntityDryad& dryad = *DryadOn(field);
    EntityEnemy& swallowed = field.Add(101, dryad.GetNode().WorldPosition() + engine::Vec3{0.9f, 0});
    // Gives the dryad time to take this enemy as its target before it is swallowed.
    field.Run(2);
    swallowed.IsEaten = true;
    // The swallowed enemy is inactive but was never killed, so a dryad that waited for its death
    // would stand still and x would not grow.
    swallowed.GetNode().SetActive(false);
    const float x = dryad.GetNode().WorldPosition().x;
    field.Run(3);
    CHECK(dryad.GetNode().WorldPosition().x > x);
}

TEST_CASE("Where wounds cast skills, the dryad comes to help, whatever slimes are told to do") {
    EnemyField field({101});
    GameInfo::Change([](GameInfoDto& game) {
        // The two switches are opposed on purpose: a cast that read the wrong one would either
        // leave the dryad out or release the slime's skill.
        game.SkillCastMode = 2;
        game.SwitchSkillSlime = false;
        game.SwitchSkillDryad = true;
    });
    field.arena->Casts().ReleasedSkillCaseMode3(field.Hero());
    CHECK(DryadOn(field));
    CHECK(field.arena->Casts().GetSlimeSkillBtnItem(101)->ReleaseCount() == 0);
}

TEST_CASE("A dragon breathes on the whole field once, and what it does fades") {
    struct {
        int dragon;
        const char* leaves;
    } kinds[] = {{1, "DragonHuoDamage"}, {2, "DragonDuDamage"}, {3, "DragonBingDamage"}};
    for (const auto& [dragon, leaves] : kinds) {
        CAPTURE(dragon);
        EnemyField field({101});
        EntityEnemy& enemy = field.Add(101, {3, 5.4f});
        enemy.Combat().Attributes()->DodgeRate().SetBase(0);
        field.Hero().IsSeal = true;  // it shoots at nobody
        CallDragon(*field.arena, dragon);
        // The breath takes a while to come: nothing may be left on the enemy after half a second,
        // but it must be there after two.
        field.Run(0.5f);
        CHECK_FALSE(enemy.Combat().HaveBuff(leaves));
        field.Run(1.5f);
        CHECK(enemy.Combat().HaveBuff(leaves));
        CHECK(enemy.HP() < enemy.MaxHP());
        // This enemy comes after the breath. Only what the third dragon leaves also reaches
        // latecomers, so the others must not touch it.
        EntityEnemy& late = field.Add(101, {3, 5});
        field.Run(0.2f);
        CHECK(late.Combat().HaveBuff(leaves) == (dragon == 3));
        field.Run(60);
        CHECK_FALSE(enemy.Combat().HaveBuff(leaves));
        CHECK(field.log == "");
    }
}

TEST_CASE("The lord of the abyss, whose hits heal his people, heals nobody by burning in a dragon's fire") {
    constexpr int Lord = 906;
    EnemyField field({101}, 9);
    field.Hero().IsSeal = true;
    EntityEnemy& other = field.Add(901, {4, 7});
    // At full health a healing would change nothing and the check would pass for the wrong reason,
    // so half of it is taken away.
    other.Combat().Attributes()->HealthPoint().SetBase(other.MaxHP() / 2);
    const float health = other.HP();
    field.arena->Lasting().Give(field.Add(Lord, {5, 6}), {.BuffName = "DragonHuoDamage",  // as dragons give it
                                                          .Value1 = 1,
                                                          .Duration = 1,
                                                          .Interval1 = 0.2f});
    field.Run(1);
    CHECK(other.HP() == health);
}

TEST_CASE("The dryad and the chosen dragon have buttons") {
    EnemyField field({101});
    CHECK_FALSE(CastOf(field, "SkillBtnDragon"));
    DragonGuide::Change([](DragonGuideRecord& guide) { guide.SelectDragon = 2; });
    // The casts are made up again after the choice; the dragon's cast was missing before, because
    // none had been selected.
    field.arena->Casts().OnEnter();
    SkillCast* call = CastOf(field, "SkillBtnDragon");
    REQUIRE(call);
    CHECK(call->Picture() == "dragon.2");
    OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*field.arena));
    const engine::Node& screen = GetUIForm(EnumUIForm::GameSceneView)->GetNode();
    std::set<std::string_view> shown;
    for (const SkillButton* button : screen.GetAllInChildren<SkillButton>()) shown.insert(button->Data()->Item());
    CHECK(shown.contains("SkillBtnDryad"));
    CHECK(shown.contains("SkillBtnDragon"));
    CHECK(call->Release());
    CHECK(call->Left() > 0);
    // The screen was opened over this arena, so it is closed while the field still lives.
    engine::UIForms::CloseAll();
    CHECK(field.log == "");
}

TEST_CASE("Nobody calls allies into a duel, whose defender has none") {
    for (const GameMode mode : {GameMode::Pvp, GameMode::GuildWar}) {
        EnemyField field(Trial{.team = {101}, .foes = {101}, .rules = mode});
        // A dragon is chosen so that its missing cast can only come from the mode.
        DragonGuide::Change([](DragonGuideRecord& guide) { guide.SelectDragon = 1; });
        field.arena->Casts().OnEnter();
        CHECK_FALSE(CastOf(field, "SkillBtnDryad"));
        CHECK_FALSE(CastOf(field, "SkillBtnDragon"));
    }
}

TEST_CASE("In a guild raid dryad and dragon come once, and only when they are called") {
    EnemyField field(Trial{.team = {101}, .foes = {101}, .rules = GameMode::GuildRaid});
    DragonGuide::Change([](DragonGuideRecord& guide) { guide.SelectDragon = 1; });
    GameInfo::Change([](GameInfoDto& game) {
        game.SkillCastMode = 1;
        game.SwitchSkillDryad = game.SwitchSkillDragon = true;
    });
    field.arena->Casts().OnEnter();
    // An enemy in front of the team and three seconds give automatic casting every reason to
    // start, yet both counts must stay at zero.
    field.Add(101, {-1, 5});
    field.Run(3);
    for (const char* item : {"SkillBtnDryad", "SkillBtnDragon"}) {
        CAPTURE(item);
        SkillCast* call = CastOf(field, item);
        REQUIRE(call);
        CHECK(call->ReleaseCount() == 0);
        CHECK(call->Release());
        field.Run(1);
        // With the dryad gone, the refusal below can't come from the limit of one at a time.
        if (EntityDryad* dryad = DryadOn(field)) dryad->Hide();
        // Shortening the rest must not bring a second use in a raid: Left stays at a full 1, and
        // only RestSkillCd gives the skill back.
        call->ReduceSkillCdTimer(1e6f);
        CHECK(call->Left() == 1);
        CHECK_FALSE(call->Release());
        field.arena->Casts().RestSkillCd();  // the team has risen
        CHECK(call->Release());
    }
}

TEST_CASE("A dragon stands still in a pause, and is gone when the team rises") {
    EnemyField field({101});
    field.Hero().IsSeal = true;  // nothing else is seen
    CallDragon(*field.arena, 1);
    // Takes the first thing on the field that has a puppet and is no trap. The null at the end is
    // cast because all returns of a lambda without a declared type must have the same one.
    const auto dragon = [] {
        for (EntityOnField* shown : engine::Stage::Entities().Root().GetAllInChildren<EntityOnField>())
            if (shown->GetNode().GetInChildren<engine::Puppet>() && !dynamic_cast<EntityTrap*>(shown)) return shown;
        return static_cast<EntityOnField*>(nullptr);
    };
    field.Run(0.5f);
    REQUIRE(dragon());
    const auto flown = [&] { return dragon()->GetNode().GetInChildren<engine::Puppet>()->Time(); };
    field.arena->Pause();
    // The time is read after a short run, so that a step still under way when the pause began
    // isn't mistaken for movement.
    field.Run(0.1f);
    const float before = flown();
    field.Run(0.3f);
    CHECK(flown() == before);
    field.arena->Resume();
    field.Run(0.3f);
    CHECK(flown() > before);
    field.arena->Allies().ClearAlliance();
    CHECK_FALSE(dragon());
}

TEST_CASE("Traps lie where enemies walk, and puppets stand in rows of their own, in hell too") {
    for (const int world : {1, 201}) {
        CAPTURE(world);
        EnemyField field({}, world);
        AllianceControl& allies = field.arena->Allies();
        const auto [down, up] = field.arena->Area().GetEnemyAreaY();
        // The two start crossed over, so the first place sets both. If no places came at all, the
        // spread would be negative and the last check would fail.
        float lowest = up, highest = down;
        for (const engine::Vec3 place : allies.GetTrapPos(40)) {
            lowest = std::min(lowest, place.y);
            highest = std::max(highest, place.y);
        }
        CHECK(lowest >= down);
        CHECK(highest <= up);
        CHECK(highest - lowest > (up - down) * 0.7f);
        std::set<int> rows;  // half a unit each
        const float wall = field.arena->Towers().entityPlayer()->GetEntityPlayerPointY();
        for (int i = 0; i < 9; ++i)
            rows.insert(static_cast<int>(std::floor((allies.GetElementalPuppetPos(20).y - wall + 2.43f) * 2)));
        CHECK(rows.size() == 9);
    }
}

// Not used
TEST_CASE("Allies strike who taunts first, then who has come furthest, and never who is behind them") {
    EnemyField field({101});
    field.Wave().doNextWave();
    // Takes the wave's own enemies away, so that only the three placed below can be chosen.
    for (EntityEnemy* enemy : field.Enemies()) enemy->Hide();
    field.Add(101, {-1, 5});
    EntityEnemy& near = field.Add(101, {2, 7});
    EntityEnemy& far = field.Add(101, {3, 5});
    const auto target = [&] { return field.Wave().GetNearTarget({0, 5}, 6); };
    // The first enemy is only 1 away from {0, 5} but behind it, so it doesn't count. Of the
    // others, the one at x = 2 has come further than the one at x = 3.
    CHECK(target() == &near);
    far.IsFristAttack = true;
    CHECK(target() == &far);
    // Within a range of 1 there is only the enemy behind, so nobody is found.
    CHECK(field.Wave().GetNearTarget({0, 5}, 1) == nullptr);
}
