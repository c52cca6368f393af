#include "ui/items/HomeSlimeItem.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"

using namespace kelvrax;

TEST_CASE("a slime at home wanders between three places and never further") {
    PlayerFile file;
    LoadGameTables();
    engine::Scope owner;
    const auto slime = owner.ShowItem<HomeSlimeItem>(1058, engine::App::Tree().Overlay(), TowerOnShow{102});
    REQUIRE(slime);
    const engine::Puppet& figure = *Markup::Find(slime->GetNode(), "imgIcon")->Get<engine::Puppet>();
    CHECK(figure.GetSprite()->name == "hero.102");
    float left = 0, right = 0;
    for (int i = 0; i < 12000; ++i) {
        engine::App::Frame(0.05f);
        const float x = figure.GetNode().Position().x;
        left = std::min(left, x);
        right = std::max(right, x);
    }
    CHECK(left == doctest::Approx(-350));
    CHECK(right == doctest::Approx(350));
}
