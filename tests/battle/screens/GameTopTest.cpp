#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/screens/GameTop.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("A boss takes the place of the wave's bar and tells how long it can still be killed") {
    constexpr int Wolf = 1306;
    EnemyField field({101}, 13);
    OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*field.arena));
    const auto part = [](const char* id) {
        return Markup::Find(GetUIForm(EnumUIForm::GameSceneView)->GetNode(), id);
    };
    field.Run(0.1f);
    CHECK(part("worldWave")->Active());
    EntityEnemy& wolf = field.Add(Wolf, {3, 5.4f});
    field.Run(6);
    CHECK(part("bossWave")->Active());
    const std::string first = part("bossCountdownText")->Get<Label>()->Text();
    field.Run(2);
    const std::string later = part("bossCountdownText")->Get<Label>()->Text();
    CHECK(std::stoi(first) == std::stoi(later) + 2);
    wolf.DieNow();
    field.Run(0.1f);
    CHECK(part("worldWave")->Active());
    UIForms::CloseAll();
}
