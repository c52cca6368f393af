#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/allies/BattleDragons.h"
#include "battle/allies/EntityDryad.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/perks/Phase.h"
#include "battle/screens/SkillButton.h"
#include "data/player/DragonGuideRecord.h"
#include "data/player/GameInfo.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

SkillCast* CastOf(EnemyField& field, std::string_view item) {
    for (const auto& cast : field.arena->Casts().Casts())
        if (cast->Item() == item) return cast.get();
    return nullptr;
}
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
    call->ResetSkillTimerToCdEnd();
    CHECK_FALSE(call->Release());
    CHECK(call->Refusal() == "You can only summon 1 Dryad");

    EntityDryad& dryad = *DryadOn(field);
    EntityEnemy& enemy = field.Add(101, dryad.GetNode().WorldPosition() + engine::Vec3{1.2f, 0});
    enemy.Combat().Attributes()->DodgeRate().SetBase(0);
    field.Hero().OnDead(true);  // nobody else hurts it
    const float health = enemy.HP();
    field.Run(4);
    CHECK(enemy.HP() < health);
    CHECK(dryad.Combat().CurrentHealth().Percent() < 1);
    field.arena->Allies().EnemyAttackAlly(enemy.Combat(), dryad, 1e15f);
    CHECK(enemy.Combat().HaveBuff("DryadBinding"));
    field.Run(2);
    CHECK_FALSE(DryadOn(field));
    CHECK(field.log == "");
}

TEST_CASE("Where wounds cast skills, the dryad comes to help, whatever slimes are told to do") {
    EnemyField field({101});
    GameInfo::Change([](GameInfoDto& game) {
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
        field.Run(0.5f);
        CHECK_FALSE(enemy.Combat().HaveBuff(leaves));
        field.Run(1.5f);
        CHECK(enemy.Combat().HaveBuff(leaves));
        CHECK(enemy.HP() < enemy.MaxHP());
        EntityEnemy& late = field.Add(101, {3, 5});
        field.Run(0.2f);
        CHECK(late.Combat().HaveBuff(leaves) == (dragon == 3));
        field.Run(60);
        CHECK_FALSE(enemy.Combat().HaveBuff(leaves));
        CHECK(field.log == "");
    }
}

TEST_CASE("The dryad and the chosen dragon have buttons") {
    EnemyField field({101});
    CHECK_FALSE(CastOf(field, "SkillBtnDragon"));
    DragonGuide::Change([](DragonGuideRecord& guide) { guide.SelectDragon = 2; });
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
    engine::UIForms::CloseAll();
    CHECK(field.log == "");
}
