#include <doctest/doctest.h>

#include "../../data/tables/GameTables.h"
#include "battle/buffs/BuffAbility.h"
#include "battle/buffs/BuffKind.h"
#include "battle/combat/CombatContext.h"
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
    bool NeedsRefresh(const std::string& name) const override { return name == "BloodDance"; }
    void OnReceiveDead(const EntityDeadEvent&) override { onDead(); }
};

struct Fight {
    Fight() {
        LoadGameTables();
        fighter.SetBody(&body);
        fighter.CurrentHealth().SetMaxValue(1000);
        fighter.CurrentHealth().Reset();
    }
    ~Fight() { CombatContext::Clear(); }
    CombatEntity& New(EntityType type) { return CombatContext::NewCombatEntity(type, "left"); }
    void Pass(float seconds, float frame = 0.25f) {
        for (float time = 0; time < seconds - 0.001f; time += frame) MasterEntity::Update(frame);
    }

    Listener body;
    CombatEntity& fighter = New(EntityType::Monster);
};

}  // namespace

TEST_CASE_FIXTURE(Fight, "A buff stacks up to its limit, and coming again it starts all stacks anew") {
    const StatusConfigDto dance{.BuffName = "BloodDance", .Value1 = 0.1f, .Duration = 1};
    const auto bonus = [&] { return fighter.AttributeValue(AttributeType::ExtraDamageRate); };
    for (int stack = 0; stack < 5; ++stack) CHECK(fighter.AddBuff(dance));
    CHECK(bonus() == doctest::Approx(0.5f));
    Pass(0.75f);
    CHECK(fighter.GetBuffDurationPercent("BloodDance") == 0.75f);
    CHECK_FALSE(fighter.AddBuff(dance));
    Pass(0.75f);
    CHECK(fighter.GetBuffStackCount("BloodDance") == 5);
    fighter.RemoveStackBuff("BloodDance", 2);
    CHECK(bonus() == doctest::Approx(0.3f));
    Pass(0.25f);
    CHECK(bonus() == 0);
    CHECK_FALSE(fighter.HaveBuff("BloodDance"));
    CHECK(body.heard == "+BloodDance.....-BloodDance");
    CHECK(body.refreshed == 5 + 7);

    fighter.AddBuff({.BuffName = "BossAttack", .Value1 = 1, .CustomStackCount = 2});
    fighter.AddBuff({.BuffName = "BossAttack", .Value1 = 1, .CustomStackCount = 2});
    CHECK_FALSE(fighter.AddBuff({.BuffName = "BossAttack", .Value1 = 1, .CustomStackCount = 2}));
    CHECK(fighter.AddBuff({.BuffName = "BossAttack", .Value1 = 1}));
}

TEST_CASE_FIXTURE(Fight, "A buff's values can change while it runs, with or without its time") {
    const auto attack = [&] { return fighter.Attributes()->Attack().Value; };
    fighter.Attributes()->Attack().SetBase(100);
    fighter.ResetBuff({.BuffName = "BingAttackAdd", .Value1 = 20, .Duration = 1});  // there is none yet
    CHECK(attack() == doctest::Approx(120));
    Pass(0.75f);
    fighter.ResetBuffValue({.BuffName = "BingAttackAdd", .Value1 = 40, .Duration = 9});
    CHECK(attack() == doctest::Approx(140));
    CHECK(fighter.GetBuffRemainDuration("BingAttackAdd") == 0.25f);
    fighter.ResetBuff({.BuffName = "BingAttackAdd", .Value1 = 10, .Duration = 2});
    fighter.AddBuffDuration("BingAttackAdd", 1);
    CHECK(attack() == doctest::Approx(110));
    CHECK(fighter.GetBuffRemainDuration("BingAttackAdd") == 3);
    fighter.RemoveBuff("BingAttackAdd");
    CHECK(attack() == 100);
}

TEST_CASE_FIXTURE(Fight, "Buffs hurt and heal at each interval, with the value of that moment") {
    CombatEntity& poisoner = New(EntityType::Hero);
    fighter.AddBuff({.BuffName = "BurnDamage", .Value1 = 50, .Duration = 2, .Interval1 = 0.5f}, &poisoner);
    Pass(0.25f);
    CHECK(fighter.CurrentHealth().Value() == 1000);
    Pass(1.75f);
    CHECK(fighter.CurrentHealth().Value() == 850);  // at its end it is gone before it could tick
    float cure = 10;
    fighter.AddBuff({.BuffName = "DragonBloodCure", .Value1 = 1, .Interval1 = 0.5f, .ValueCalculateAction1 = [&] {
                         return cure *= 2;
                     }});
    Pass(1);
    CHECK(fighter.CurrentHealth().Value() == 910);
    MasterEntity::TimeSpacePause("left");
    Pass(1);
    MasterEntity::ResumeTimeSpacePause("left");
    CHECK(fighter.CurrentHealth().Value() == 910);

    fighter.RemoveAllBuffs();
    fighter.AddBuff({.BuffName = "BurnDamage", .Value1 = 50, .Interval1 = 0.5f}, &poisoner);
    poisoner.Destroy();
    Pass(1);
    CHECK(fighter.CurrentHealth().Value() == 910);
}

TEST_CASE_FIXTURE(Fight, "What several hold is forbidden until the last of them lets go") {
    fighter.DirectActionControlType = ActionControlType::HurtForbid;
    fighter.AddBuff({.BuffName = "Vertigo", .Duration = 1});
    fighter.AddBuff({.BuffName = "CiChangVertigo", .Duration = 2});
    fighter.AddActionControl("vines", ActionControlType::MoveForbid);
    Pass(1);
    CHECK(Shares(fighter.TotalActionControlType(), ActionControlType::SkillForbid));
    fighter.RemoveBuff("CiChangVertigo");
    CHECK(fighter.NewActionControlType == ActionControlType::MoveForbid);
    CHECK_FALSE(fighter.CanMove());
    fighter.RemoveActionControl("vines");
    CHECK(fighter.TotalActionControlType() == ActionControlType::HurtForbid);

    fighter.AddActionControl("shell", ActionControlType::ImmuneControl);
    CHECK_FALSE(fighter.AddBuff({.BuffName = "Vertigo"}));
    CHECK(fighter.AddBuff({.BuffName = "FlawlessRadianceVertigo"}));
    fighter.RemoveAllBuffs();
    fighter.AddActionControl("shell", ActionControlType::ImmuneAllEffect);
    CHECK_FALSE(fighter.AddBuff({.BuffName = "FlawlessRadianceVertigo"}));  // nothing of it would be left
    CHECK(fighter.CanMove());
}

TEST_CASE_FIXTURE(Fight, "Protected fighters take no harmful buffs, and a cleansing takes away just those") {
    fighter.AddBuff({.BuffName = "BurnDamage", .Value1 = 5});
    fighter.AddBuff({.BuffName = "BossAttack", .Value1 = 5});
    fighter.RemoveAllDeBuffs();
    Pass(0.25f);
    CHECK(fighter.Buffs()->GetOwnBuffNames() == std::vector<std::string>{"BossAttack"});
    fighter.AddBuff({.BuffName = "DoraksReverseScale", .Value1 = 0.1f});
    CHECK_FALSE(fighter.AddBuff({.BuffName = "BurnDamage", .Value1 = 5}));
    CHECK(fighter.AddBuff({.BuffName = "BloodDance", .Value1 = 5}));

    CHECK_FALSE(fighter.AddBuff({.BuffName = "NoSuchBuff", .Value1 = 5}));
    fighter.IsDead = true;
    CHECK_FALSE(fighter.AddBuff({.BuffName = "BossAttack", .Value1 = 5}));
}

TEST_CASE_FIXTURE(Fight, "Fighters that a tick kills can lose their buffs, or go, while they are at it") {
    bool goes = false;
    SUBCASE("it stays") {}
    SUBCASE("it goes") {
        goes = true;
    }
    for (const char* name : {"BurnDamage", "DominatorDamage", "ElectrocutionDamage"})
        fighter.AddBuff({.BuffName = name, .Value1 = 600, .Interval1 = 0.25f});
    int deaths = 0;
    body.onDead = [&] {
        ++deaths;
        fighter.RemoveAllBuffs();
        fighter.AddBuff({.BuffName = "BossAttack", .Value1 = 5});
        if (goes) fighter.Destroy();
    };
    Pass(1);
    CHECK(deaths == 1);
}

TEST_CASE("Status rows that can't be read lose only what is wrong with them") {
    LoadGameTables();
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
