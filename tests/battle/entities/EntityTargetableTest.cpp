#include "battle/entities/EntityTargetable.h"

#include <doctest/doctest.h>

#include "../../PlayerFile.h"
#include "../StillBattle.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "data/EnumItem.h"
#include "engine/app/Stage.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax;

namespace {

class Enemy final : public EntityTargetable {
public:
    int deaths = 0;

private:
    void OnReceiveDead(const EntityDeadEvent& event) override {
        EntityTargetable::OnReceiveDead(event);
        Die();
    }
    void Dead() override {
        EntityTargetable::Dead();
        ++deaths;
    }
};

struct Field {
    Field() {
        LoadGameTables();
        engine::Stage::Entities().SetRoot(tree.World());
        Bring();
    }
    void Bring() {
        EntityDataEnemy guard = battle.Guard();
        guard.Position = {2, 3};
        enemy = battle.ShowEntity<Enemy>(30101, std::move(guard));
        enemy->deaths = 0;  // it may have lived before
        enemy->Combat().CurrentHealth().SetMaxValue(100);
        enemy->Combat().CurrentHealth().Reset();
        enemy->ResetDamageBefore();
    }
    ~Field() {
        battle.Reset();
        CombatContext::Clear();
    }
    // The numbers that have sprung up since the last time
    std::string Numbers() {
        std::string numbers;
        for (; seen_ < tree.World().ChildCount(); ++seen_)
            if (const auto* view = tree.World().Child(seen_).Get<engine::View>(); view && view != enemy.Get())
                numbers += view->Asset() + " ";
        return numbers;
    }
    void Show(EnumAttackEnemy type, float value, bool splash = false) {
        DamageAction hit(nullptr, &enemy->Combat());
        hit.HurtType = type;
        hit.DamageValue = value;
        hit.IsSplash = splash;
        enemy->Combat().TriggerActionPoint(ActionPointType::PostReceiveDamage, &hit);
    }

    void Cure(float value) {
        CureAction cure(nullptr, &enemy->Combat(), value);
        enemy->Combat().TriggerActionPoint(ActionPointType::PostReceiveCure, &cure);
    }

    engine::SceneTree tree;
    PlayerFile player;
    StillBattle battle;
    engine::Ref<Enemy> enemy;
    std::size_t seen_ = 0;
};

}  // namespace

TEST_CASE_FIXTURE(Field, "Each kind of hit springs its own number from the enemy, unless it only splashes") {
    Show(EnumAttackEnemy::NONE, 5);
    CHECK(Numbers() == "entity/Damage ");
    Show(EnumAttackEnemy::CRITICAL, 5);
    CHECK(Numbers() == "entity/CriticalStrike ");
    Show(EnumAttackEnemy::DEADHIT, 5);
    CHECK(Numbers() == "entity/DeadHit ");
    Show(EnumAttackEnemy::MISS, 0);
    CHECK(Numbers() == "entity/Miss ");
    Show(EnumAttackEnemy::MISS, 0, true);
    Show(EnumAttackEnemy::ATTACK, 5, true);
    CHECK(Numbers() == "");
}

TEST_CASE_FIXTURE(Field, "Numbers that outlive their enemy don't count over the next one") {
    for (int life = 0; life < 3; ++life) {
        for (int i = 0; i < 2; ++i) Show(EnumAttackEnemy::ATTACK, 5);
        enemy->Hide();
        engine::Stage::Entities().Recycle();
        Bring();
    }
    Numbers();
    Show(EnumAttackEnemy::ATTACK, 5);
    CHECK(Numbers() == "entity/Damage ");
}

TEST_CASE_FIXTURE(Field, "A share of a hit on somebody else lands as it is") {
    enemy->Combat().Attributes()->AvoRate().SetBase(0.5);
    enemy->ReceiveShare(20, false);
    CHECK(enemy->HP() == 80);
    CHECK(Numbers() == "entity/Damage ");
}

TEST_CASE_FIXTURE(Field, "A buff's mark appears once, and again after it was hidden") {
    const auto show = [&] { return enemy->ShowBuffEffectItemEx("stun", EnumItem::jiyun, enemy->HarmPoint()); };
    engine::View* mark = show();
    REQUIRE(mark);
    CHECK(show() == nullptr);
    enemy->HideBuffEffectItemEx("stun");
    CHECK(show() == mark);
}

TEST_CASE_FIXTURE(Field, "An enemy dies once, and is out of the fight from then on") {
    CombatEntity& hero = CombatContext::NewCombatEntity(EntityType::Hero, "");
    hero.towerId = EnumTowerId::Yulissa;
    CombatEntity& combat = enemy->Combat();
    CHECK(CombatContext::GetObject2CombatEntity(enemy->GetNode()) == &combat);
    CHECK(combat.Position == engine::Vec3{2, 3});
    DamageActionEx::Create(&hero, &combat, 60).ApplyDamage();
    Numbers();
    DamageActionEx::Create(&hero, &combat, 60).ApplyDamage();
    CHECK(enemy->DamageDeadTowerId() == EnumTowerId::Yulissa);
    combat.PublishDead({});
    CHECK(Numbers() == "entity/Damage entity/ShotHit spark ");
    CHECK(enemy->deaths == 1);
    CHECK(enemy->IsDead());
    CHECK_FALSE(combat.AddBuff({.BuffName = "Vertigo"}));
    const engine::Ref<CombatEntity> side = combat;
    enemy->Hide();
    CHECK_FALSE(side);
}

TEST_CASE_FIXTURE(Field, "An enemy's shots hurt after it has gone") {
    CombatEntity& hero = CombatContext::NewCombatEntity(EntityType::Hero, "");
    hero.CurrentHealth().SetMaxValue(100);
    hero.CurrentHealth().Reset();
    const engine::Ref<CombatEntity> shooter = enemy->Combat();
    auto first = shooter->Hold(), second = shooter->Hold();
    enemy->Hide();
    first.reset();
    REQUIRE(shooter);
    CHECK(DamageActionEx::Create(shooter.Get(), &hero, 10).ApplyDamage() == 10);
    second.reset();
    CHECK_FALSE(shooter);
}

TEST_CASE_FIXTURE(Field, "Heroes count the shots in flight, as the shield will take them") {
    EnemyPredictData& predicted = enemy->PredictData;
    predicted.Reset(100, 50);
    enemy->DamageBefore(30, false);
    CHECK_FALSE(predicted.IsFeignDeath());
    enemy->DamageBefore(99, false);
    CHECK_FALSE(predicted.IsFeignDeath());
    enemy->DamageBefore(1, false);
    CHECK(predicted.IsFeignDeath());
    Cure(0);
    CHECK(enemy->IsFeignDeath());
    Cure(5);
    CHECK_FALSE(enemy->IsFeignDeath());

    enemy->Combat().AddActionControl("shell", ActionControlType::HurtForbid);
    enemy->DamageBefore(0, true);
    CHECK_FALSE(predicted.IsFeignDeath());
}
