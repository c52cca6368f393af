#include <doctest/doctest.h>

#include "../heroes/HeroTrial.h"
#include "battle/combat/DamageAction.h"

using namespace kelvrax;

TEST_CASE("Shots set off the reaction of their slime's element from five stars on, and it reaches those around") {
    struct {
        int hero, mark;
        const char* lends;  // none: it hurts them
    } elements[] = {{101, 14307, "ElementWaterShuiWen"},
                    {105, 14305, nullptr},
                    {103, 14308, "ElementEarthNiZhao"},
                    {104, 14306, nullptr}};
    for (const auto& [hero, item, lends] : elements)
        for (const int stars : {4, 10}) {
            CAPTURE(hero);
            CAPTURE(stars);
            const LaterArea area;
            EnemyField field(Trial{.team = {hero}, .foes = {101}, .stars = stars});
            EntityEnemy& hit = field.Add(101, {-1, 5.4f});
            EntityEnemy& beside = field.Add(101, {0.5f, 5.4f});
            const std::string mark = "Reaction" + std::to_string(item) + "." + std::to_string(hero);
            const auto marked = [&] {
                const engine::View* item = hit.GetBuffEffectItem(mark);
                return item && item->GetNode().Active();
            };
            for (int i = 0; i < 900 && !marked(); ++i) field.Run(0.034f);
            REQUIRE(marked() == (stars == 10));
            if (stars < 10) continue;
            field.Run(1.1f);
            CHECK((lends ? beside.Combat().HaveBuff(lends) : beside.HP() < beside.MaxHP()));
            field.Hero().OnDead(true);  // what is on the enemies goes on until its time is over
            field.Run(0.1f);
            if (lends) CHECK(beside.Combat().HaveBuff(lends));
            field.Run(4.2f, [&] {
                if (!field.Hero().IsDead()) field.Hero().OnDead(true);  // who rises sets off new ones
            });
            if (lends) CHECK_FALSE(beside.Combat().HaveBuff(lends));
            CHECK_FALSE(marked());
            CHECK(field.log == "");
        }
}

TEST_CASE("Who survives an instant kill, as by a second bar of health, sends no blade that kills all around") {
    const LaterArea area;
    EnemyField field(Trial{.team = {104}, .foes = {101}, .stars = 10});
    EntityEnemy& hit = field.Add(101, {3, 5.4f});
    const EntityEnemy& beside = field.Add(101, {3.5f, 5.4f});
    for (int i = 0; i < 100; ++i) {
        hit.GiveExtraHp(100);
        const auto shot = std::make_shared<BulletAttribute>();
        shot->isMainBullet = shot->deadHit = true;
        field.Hero().Combat().BulletAttributeCompoent.AddBulletAttribute({-1, 0}, shot);
        DamageActionEx kill = DamageActionEx::Create(&field.Hero().Combat(), &hit.Combat(), ShotId{-1, 0});
        kill.ApplyDamage();
        REQUIRE_FALSE(hit.IsDead());
        field.arena->Towers().Tell(&field.Hero(), [&](Perk& perk) { perk.OnHit(field.Hero(), hit, kill); });
    }
    CHECK_FALSE(beside.IsDead());
}
