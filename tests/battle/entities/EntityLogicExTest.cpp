#include "battle/entities/EntityLogicEx.h"

#include <doctest/doctest.h>

#include "battle/entities/EntityParticle.h"
#include "engine/app/Stage.h"
#include "engine/motion/Puppet.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax;

namespace {

struct FlameData : EntityData {
    using EntityData::EntityData;
    int heat = 0;
};

class Flame : public EntityLogicEx {
public:
    engine::Vec3 shownAt;
    int heat = 0;

protected:
    void OnShow() override {
        shownAt = GetNode().Position();
        if (const auto* data = GetUserData().Get<FlameData>()) heat = data->heat;
    }
};

}  // namespace

TEST_CASE("an entity appears where its record says, and begins each showing unpaused") {
    engine::SceneTree tree;
    engine::Stage stage("entity");
    const engine::Stage::Row row{"sprite/shot.101", "Projectile"};
    stage.SetTable([&](int) { return &row; });
    auto data = std::make_shared<FlameData>(engine::Vec3{3, 4}, engine::Vec3{2, 2, 1}, 90.0f);
    data->heat = 7;
    auto* flame = static_cast<Flame*>(stage.Show(1, engine::ViewType::Of<Flame>(), tree.World(), data));
    CHECK(flame->shownAt == engine::Vec3{3, 4});
    CHECK(flame->heat == 7);
    CHECK(flame->GetEntityData() == data.get());
    CHECK(flame->GetNode().Angle() == 90);

    auto& moving = flame->GetNode().Add<engine::Puppet>();
    auto& held = flame->GetNode().Add<engine::Puppet>();
    held.Pause();
    flame->SetTimeSpacePause();
    CHECK(moving.Paused());
    flame->Hide();
    CHECK_FALSE(moving.Paused());
    CHECK(held.Paused());
    stage.Recycle();
    CHECK(stage.Show(1, engine::ViewType::Of<Flame>(), tree.World()) == flame);
    CHECK_FALSE(flame->GetTimeSpacePause());
    CHECK(flame->GetNode().Angle() == 0);
}

TEST_CASE("an effect follows its hero and goes when it is over") {
    engine::Markup::Game().Read("test", "<ui><entity name='TestDust'><particles kind='puff'/></entity></ui>");
    engine::SceneTree tree;
    engine::Stage stage("entity");
    const engine::Stage::Row row{"entity/TestDust", "Effect"};
    engine::Node& hero = tree.World().NewChild("hero");
    hero.SetPosition({5, 1});
    const auto data = std::make_shared<EntityDataFollower>(hero);
    data->Offset = {0, 2};
    const engine::Ref<engine::View> dust =
        stage.Show(row, engine::ViewType::Of<EntityParticleAutoHide>(), tree.World(), data);
    hero.SetPosition({7, 1});
    tree.Step({0.05f, 0.05f});
    REQUIRE(dust);
    CHECK(dust->GetNode().WorldPosition() == engine::Vec3{7, 3});
    for (int i = 0; i < 200 && dust; ++i) tree.Step({0.05f, 0.05f});
    CHECK_FALSE(dust);
}
