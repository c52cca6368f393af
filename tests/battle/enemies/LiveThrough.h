// A whole life of any kind of enemy: it comes, walks, strikes and dies, and leaves nothing on the heroes.
#pragma once

#include <doctest/doctest.h>

#include "EnemyField.h"

inline void LiveThrough(int kind, bool walks = true) {
    using namespace kelvrax;
    EnemyField field({kind});
    for (const auto& skill : field.arena->Casts().Casts()) skill->SetSilence(true);  // it would hold bosses back
    field.Run(0.1f);
    const std::set<std::string> before = field.EndlessBuffs();
    for (int i = 0; i < 100 && field.Enemies().empty(); ++i) field.Run(0.1f);
    REQUIRE(!field.Enemies().empty());
    const engine::Ref<EntityEnemy> enemy(EnemyField::Harden(field.First()));
    const float startX = enemy->GetNode().WorldPosition().x;

    float least = 1;
    for (int second = 0; second < 26 || (second < 60 && least == 1); ++second)  // some are slow
        field.Run(1, [&] { least = std::min(least, field.Hero().HP() / field.Hero().MaxHp()); });
    CHECK(enemy);
    if (!enemy) return;
    if (walks) CHECK(enemy->GetNode().WorldPosition().x < startX);
    CHECK(least < 1);

    field.Run(3, [&] {
        for (EntityEnemy* left : field.Wave().Enemies())
            if (!left->IsDead()) left->DieNow();
        if (field.Enemies().empty()) CHECK(field.EndlessBuffs() == before);
    });
    CHECK(!enemy);
    CHECK(field.log == "");
}
