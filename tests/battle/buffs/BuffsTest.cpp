/*
 * Puts buffs on a fighter, lets time pass in quarter seconds and compares its attributes, health
 * and controls with numbers worked out by hand. A listening body set on the enemy writes down what
 * the buffs report, which shows the order of events as well as their result. Time runs through
 * MasterEntity, which updates the fighters together, so effects due at an interval come only when
 * a test lets time pass. The last case needs no fight and reads a broken table row directly.
 */
#include <doctest/doctest.h>

#include "../../data/tables/GameTables.h"
#include "../combat/Fight.h"
#include "battle/buffs/BuffAbility.h"
#include "battle/buffs/BuffKind.h"
#include "battle/combat/MasterEntity.h"
#include "data/tables/rows/SkillRows.h"

using namespace kelvrax;

namespace {

// Writes down what it hears of buffs: "+Name" the first, "." each, "-Name" the last one gone.
struct Listener : CombatBody {
    std::string heard;
    int refreshed = 0;
    std::function<void()> onDead = [] {};
    void OnApplyBuff(const BuffData& buff) override { heard += "+" + buff.BuffName; }
    void OnApplyBuffPer(const BuffData&) override { heard += "."; }
    void OnRemoveBuff(const BuffData& buff) override { heard += "-" + buff.BuffName; }
    void OnRefreshBuff(const BuffData&) override { ++refreshed; }
    // Only this buff asks to be refreshed, so the counter isn't moved by others.
    bool NeedsRefresh(const std::string& name) const override { return name == "BloodDance"; }
    void OnReceiveDead(const EntityDeadEvent&) override { onDead(); }
};

struct Buffed : Fight {
    Buffed() {
        LoadGameTables();
        enemy.SetBody(&body);
    }
    // Goes in whole steps of 0.25, rounding up. Quarters are exact in binary, which is why the
    // tests may compare remaining times with ==.
    void Pass(float seconds) {
        for (float time = 0; time < seconds; time += 0.25f) MasterEntity::Update(0.25f);
    }
    Listener body;
};

}  // namespace

TEST_CASE_FIXTURE(Buffed, "A buff stacks up to its limit, and coming again it starts all stacks anew") {
    const StatusConfigDto dance{.BuffName = "BloodDance", .Value1 = 0.1f, .Duration = 1};
    const auto bonus = [&] { return enemy.AttributeValue(AttributeType::ExtraDamageRate); };
    for (int stack = 0; stack < 5; ++stack) CHECK(enemy.AddBuff(dance));
    CHECK(bonus() == doctest::Approx(0.5f));
    Pass(0.75f);
    CHECK(enemy.GetBuffDurationPercent("BloodDance") == 0.75f);
    // The sixth stack is refused, but it starts the time of the five others anew. That is why they
    // are all there after another 0.75 seconds, 1.5 in all, though each lasts only one.
    CHECK_FALSE(enemy.AddBuff(dance));
    Pass(0.75f);
    CHECK(enemy.GetBuffStackCount("BloodDance") == 5);
    enemy.RemoveStackBuff("BloodDance", 2);
    CHECK(bonus() == doctest::Approx(0.3f));
    // Now a full second has passed since the refused stack, and the remaining three end together.
    Pass(0.25f);
    CHECK(bonus() == 0);
    CHECK_FALSE(enemy.HaveBuff("BloodDance"));
    CHECK(body.heard == "+BloodDance.....-BloodDance");
    // Five for the stacks and seven for the steps of Pass so far: 3 + 3 + 1.
    CHECK(body.refreshed == 5 + 7);

    enemy.AddBuff({.BuffName = "BossAttack", .Value1 = 1, .CustomStackCount = 2});
    enemy.AddBuff({.BuffName = "BossAttack", .Value1 = 1, .CustomStackCount = 2});
    CHECK_FALSE(enemy.AddBuff({.BuffName = "BossAttack", .Value1 = 1, .CustomStackCount = 2}));
    // The limit of 2 comes with the buff that is being added, so one without it may still join the
    // two that are there.
    CHECK(enemy.AddBuff({.BuffName = "BossAttack", .Value1 = 1}));
}

TEST_CASE_FIXTURE(Buffed, "A buff's values can change while it runs, with or without its time") {
    const auto attack = [&] { return enemy.Attributes()->Attack().Value; };
    enemy.Attributes()->Attack().SetBase(100);
    enemy.ResetBuff({.BuffName = "BingAttackAdd", .Value1 = 20, .Duration = 1});  // there is none yet
    CHECK(attack() == doctest::Approx(120));
    Pass(0.75f);
    // Only the value changes here: the duration of 9 is ignored, and 0.25 of the first second is
    // left. ResetBuff below takes both.
    enemy.ResetBuffValue({.BuffName = "BingAttackAdd", .Value1 = 40, .Duration = 9});
    CHECK(attack() == doctest::Approx(140));
    CHECK(enemy.GetBuffRemainDuration("BingAttackAdd") == 0.25f);
    enemy.ResetBuff({.BuffName = "BingAttackAdd", .Value1 = 10, .Duration = 2});
    enemy.AddBuffDuration("BingAttackAdd", 1);
    CHECK(attack() == doctest::Approx(110));
    CHECK(enemy.GetBuffRemainDuration("BingAttackAdd") == 3);
    enemy.RemoveBuff("BingAttackAdd");
    CHECK(attack() == 100);
}

TEST_CASE_FIXTURE(Buffed, "Buffs hurt and heal at each interval, with the value of that moment") {
    enemy.AddBuff({.BuffName = "BurnDamage", .Value1 = 50, .Duration = 2, .Interval1 = 0.5f}, &hero);
    Pass(0.25f);
    CHECK(enemy.CurrentHealth().Value() == 1000);
    Pass(1.75f);
    // Ticks come at 0.5, 1 and 1.5 seconds, 3 * 50 = 150 in all.
    CHECK(enemy.CurrentHealth().Value() == 850);  // at its end it is gone before it could tick
    float cure = 10;
    // The action is asked at each tick and takes the place of Value1: it gives 20, then 40, so 850
    // becomes 910.
    enemy.AddBuff({.BuffName = "DragonBloodCure", .Value1 = 1, .Interval1 = 0.5f, .ValueCalculateAction1 = [&] {
                       return cure *= 2;
                   }});
    Pass(1);
    CHECK(enemy.CurrentHealth().Value() == 910);
    MasterEntity::TimeSpacePause("field");
    Pass(1);
    MasterEntity::ResumeTimeSpacePause("field");
    CHECK(enemy.CurrentHealth().Value() == 910);

    enemy.RemoveAllBuffs();
    enemy.AddBuff({.BuffName = "BurnDamage", .Value1 = 50, .Interval1 = 0.5f}, &hero);
    // A burn whose giver is gone does no more harm, so the health stays at 910.
    hero.Destroy();
    Pass(1);
    CHECK(enemy.CurrentHealth().Value() == 910);
}

TEST_CASE_FIXTURE(Buffed, "What several hold is forbidden until the last of them lets go") {
    // This control is set directly and belongs to no buff, so it must still be there when all the
    // others have let go.
    enemy.DirectActionControlType = ActionControlType::HurtForbid;
    enemy.AddBuff({.BuffName = "Vertigo", .Duration = 1});
    enemy.AddBuff({.BuffName = "CiChangVertigo", .Duration = 2});
    enemy.AddActionControl("vines", ActionControlType::MoveForbid);
    Pass(1);
    CHECK(Shares(enemy.TotalActionControlType(), ActionControlType::SkillForbid));
    enemy.RemoveBuff("CiChangVertigo");
    // Compared as a whole: nothing of either buff's controls may remain beside what the vines
    // hold.
    CHECK(enemy.NewActionControlType == ActionControlType::MoveForbid);
    CHECK_FALSE(enemy.CanMove());
    enemy.RemoveActionControl("vines");
    CHECK(enemy.TotalActionControlType() == ActionControlType::HurtForbid);

    enemy.AddActionControl("shell", ActionControlType::ImmuneControl);
    CHECK_FALSE(enemy.AddBuff({.BuffName = "Vertigo"}));
    // Immunity to control refuses the plain Vertigo but not this one; it takes the immunity to all
    // effects below to keep it out.
    CHECK(enemy.AddBuff({.BuffName = "FlawlessRadianceVertigo"}));
    enemy.RemoveAllBuffs();
    enemy.AddActionControl("shell", ActionControlType::ImmuneAllEffect);
    CHECK_FALSE(enemy.AddBuff({.BuffName = "FlawlessRadianceVertigo"}));  // nothing of it would be left
    CHECK(enemy.CanMove());
}

TEST_CASE_FIXTURE(Buffed, "Protected fighters take no harmful buffs, and a cleansing takes away just those") {
    enemy.AddBuff({.BuffName = "BurnDamage", .Value1 = 5});
    enemy.AddBuff({.BuffName = "BossAttack", .Value1 = 5});
    enemy.RemoveAllDeBuffs();
    // The names are read after one more step, so that the cleansing has taken effect.
    Pass(0.25f);
    CHECK(enemy.Buffs()->GetOwnBuffNames() == std::vector<std::string>{"BossAttack"});
    enemy.AddBuff({.BuffName = "DoraksReverseScale", .Value1 = 0.1f});
    CHECK_FALSE(enemy.AddBuff({.BuffName = "BurnDamage", .Value1 = 5}));
    CHECK(enemy.AddBuff({.BuffName = "BloodDance", .Value1 = 5}));

    CHECK_FALSE(enemy.AddBuff({.BuffName = "NoSuchBuff", .Value1 = 5}));
    enemy.life = LifeState::Dead;
    CHECK_FALSE(enemy.AddBuff({.BuffName = "BossAttack", .Value1 = 5}));
}

TEST_CASE_FIXTURE(Buffed, "Fighters that a tick kills can lose their buffs, or go, while they are at it") {
    bool goes = false;
    SUBCASE("it stays") {}
    SUBCASE("it goes") {
        goes = true;
    }
    // Three buffs of 600 against 1000 health are due at the same step: the first leaves 400, the
    // second kills, and the third is still waiting while the callback changes the list.
    for (const char* name : {"BurnDamage", "DominatorDamage", "ElectrocutionDamage"})
        enemy.AddBuff({.BuffName = name, .Value1 = 600, .Interval1 = 0.25f});
    int deaths = 0;
    body.onDead = [&] {
        ++deaths;
        enemy.RemoveAllBuffs();
        enemy.AddBuff({.BuffName = "BossAttack", .Value1 = 5});
        // Destroys the fighter from within its own tick, so the code that walks over its buffs
        // must not touch it afterwards.
        if (goes) enemy.Destroy();
    };
    Pass(1);
    CHECK(deaths == 1);
}

TEST_CASE("Status rows that can't be read lose only what is wrong with them") {
    LoadGameTables();
    // The limit is no number and falls back to 1, while the two controls, parted by a bar, are
    // still read. Below, the text "12x" does nothing and the unknown effect 99999 becomes 0.
    DRStatusConfig row{.Id = 2, .ID = "Odd", .CanStack = "many", .ActionControl = "移动禁止|普攻禁止"};
    row.Effect1 = "12x";
    row.Effect2 = "Id";
    row.Effect3 = "99999";
    const BuffKind kind = ReadBuffKind(row);
    CHECK(kind.stackLimit == 1);
    CHECK(kind.controls == (ActionControlType::MoveForbid | ActionControlType::AttackForbid));
    CHECK(kind.effects[0].does == BuffEffectKind::Does::Nothing);
    CHECK(kind.effects[1].does == BuffEffectKind::Does::Cures);
    CHECK(kind.effects[2].effectId == 0);
}
