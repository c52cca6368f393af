/*
 * Shows slimes as on the home screen and reads the sprite and position of their figures. The first
 * test lets many frames pass and keeps the extremes of the walk. The second changes a skin and
 * checks both the slime already on show and an avatar shown afterwards.
 */
#include "ui/items/HomeSlimeItem.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/draw/Image.h"
#include "framework/events/HeroEvents.h"
#include "ui/items/MultiModeSlimeAvatarItem.h"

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
    // These are 600 seconds of game time. The run has to be long, since the checks want both ends
    // reached and not just respected.
    for (int i = 0; i < 12000; ++i) {
        engine::App::Frame(0.05f);
        const float x = figure.GetNode().Position().x;
        left = std::min(left, x);
        right = std::max(right, x);
    }
    CHECK(left == doctest::Approx(-170));
    CHECK(right == doctest::Approx(170));
}

TEST_CASE("slimes are seen in the skin that the player has chosen") {
    PlayerFile file;
    LoadGameTables();
    engine::Scope owner;
    Node& screen = engine::App::Tree().Overlay();
    // The slime must be the player's own, for its record is dereferenced below to fill the event.
    MemberDataManager::BoughtSlime(110);
    const auto slime = owner.ShowItem<HomeSlimeItem>(1058, screen, TowerOnShow{110});
    const engine::Puppet& figure = *Markup::Find(slime->GetNode(), "imgIcon")->Get<engine::Puppet>();
    CHECK(figure.GetSprite()->name == "hero.110");
    TowerSkinApi::saveSkinInfo(110, 110);
    // The event is handled at once, so the figure is checked without a frame in between.
    engine::Events::FireNow(
        RefreshHomeSlimeChoiceSkinEventArgs{std::make_shared<TowerDataDto>(*MemberDataManager::GetTowerInfoById(110))});
    CHECK(figure.GetSprite()->name == "skin.110");

    // This view is made after the change and finds the saved skin without an event.
    const auto head = owner.ShowItem<MultiModeSlimeAvatarItem>(4010, screen, TowerOnShow{110});
    REQUIRE(head);
    CHECK(Markup::Find(head->GetNode(), "imgIcon")->Get<engine::Image>()->GetSprite()->name == "skin.110");
}
