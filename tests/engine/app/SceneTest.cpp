/*
 * Loads one place after another and watches an entity shown in the first. A load that fails leaves
 * the current place and its entity standing; one that succeeds ends both.
 */
#include "engine/app/Scene.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/app/Stage.h"

using namespace kelvrax::engine;

TEST_CASE("one place follows another, covers the whole view, and takes its entities with it") {
    REQUIRE(Scene::Load("scene/Battle bg.w04"));
    const Stage::Row shot{"entity/shot.101", "Projectile"};
    const Ref<View> flying = Stage::Entities().Show(shot, ViewType::Of<View>(), Stage::Entities().Root());
    CHECK(flying->GetNode().Parent() == &Scene::Root());
    CHECK_FALSE(Scene::Load("scene/Nowhere bg.nowhere"));
    CHECK(Scene::Loaded() == "scene/Battle bg.w04");
    CHECK(flying);

    CHECK(Scene::Load("scene/Town bg.town"));
    CHECK_FALSE(flying);
    // One child means that the first place has left the world too, not just its entity.
    CHECK(App::Tree().World().ChildCount() == 1);
    Scene::Unload();
    CHECK(App::Tree().World().ChildCount() == 0);
    // With no place loaded, the world itself serves as the root.
    CHECK(&Scene::Root() == &App::Tree().World());
}
