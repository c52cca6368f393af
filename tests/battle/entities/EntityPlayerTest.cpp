#include "battle/entities/EntityPlayer.h"

#include <doctest/doctest.h>

#include "battle/records/SpawnData.h"
#include "engine/app/Stage.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax;

TEST_CASE("the player's line stands at the heroes' range, and walks to the next place with the camera behind it") {
    engine::SceneTree tree;
    tree.World().NewChild().Add<engine::Camera>();
    engine::Stage stage("entity");
    const engine::Stage::Row row{"entity/Player", "Effect"};
    stage.SetTable([&](int) { return &row; });
    EntityDataTower data;
    data.SlimAttribute.attackRange = 20;
    auto& player = *static_cast<EntityPlayer*>(stage.Show(1, engine::ViewType::Of<EntityPlayer>(), tree.World(), data));
    CHECK(player.GetRangePointX() == doctest::Approx(4.2f));
    player.ResetRangeLine(30);
    CHECK(player.GetRangePointX() == doctest::Approx(6.2f));

    CHECK(player.MoveToTarget(1));
    player.SetTargetBattleArea({3, 0}, engine::Rect{3, -5, 10, 10});
    float seconds = 0;
    while (player.GetNode().WorldPosition().x < 3 && seconds < 5) {
        player.MoveToTarget(1 / 60.f);
        seconds += 1 / 60.f;
    }
    CHECK(seconds == doctest::Approx(0.65).epsilon(0.05));
    CHECK(player.GetNode().WorldPosition().x == 3);
    const float behind = engine::Camera::Main()->GetNode().WorldPosition().x;
    CHECK(behind > 0);
    CHECK(behind < 8);
    while (!player.MoveToTarget(1 / 60.f)) seconds += 1 / 60.f;
    CHECK(engine::Camera::Main()->GetNode().WorldPosition().x == doctest::Approx(8).epsilon(0.01));
    CHECK(seconds < 5);
}
