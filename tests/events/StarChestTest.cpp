/*
 * Checks what a star chest gives when it is drawn, and when one that is owed gets opened.
 * Configure puts the reward table into the shared RemoteConfiguration, which the draws depend on,
 * so it has to run before them. A draw hands its result back through a reference that the
 * coroutine fills.
 */
#include "events/StarChest.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/app/Scope.h"
#include "engine/app/UIForm.h"
#include "net/RemoteConfiguration.h"

using namespace kelvrax;

namespace {

engine::Task<> Draw(int level, StarChestUIDto& chest) {
    chest = co_await StarChest::Draw(level, "here");
}
StarChestUIDto Draw(int level) {
    // The chest is read right after Run, so the draw must be finished by then. Declared before the
    // scope, it also outlives it.
    StarChestUIDto chest;
    engine::Scope scope;
    scope.Run(Draw(level, chest));
    return chest;
}

// Its prize: as many gems as it has stars. What comes before has no chance, nor has the prize itself.
void Configure(int upgradeRate) {
    // emplace replaces the whole composite, so nothing from an earlier Configure is left in the
    // list.
    auto& chests = RemoteConfiguration::Instance().composite.emplace().starBoxRewards;
    for (int star = 1; star <= 5; ++star) chests.push_back({star, 50, "[]"});  // what is sent later counts
    for (int star = 1; star <= 5; ++star)
        chests.push_back({star, upgradeRate,
                          fmt::format(R"([{{"rewards": "1001&99", "probability": 0}},
                                          {{"rewards": "1001&{}", "probability": 0}}])",
                                      star)});
}

}  // namespace

TEST_CASE("each missing star of a chest is a chance for one, and there is always a prize") {
    const Player player;
    for (const auto& [rate, from, to] : {std::tuple(100, 1, 5), {0, 1, 1}, {100, 3, 5}, {100, 5, 5}, {0, 2, 2}}) {
        Configure(rate);
        const StarChestUIDto chest = Draw(from);
        CHECK(chest.FinalLevel == to);
        // From 3 at rate 100 two stars are missing: two true, level 5. From 2 at rate 0: three
        // false, still level 2. From 5 the list is empty.
        CHECK(chest.StarUpgradeResult == std::vector<bool>(static_cast<std::size_t>(5 - from), rate == 100));
        REQUIRE(chest);
        CHECK(chest.StarChestRewards.front().GetCount() == to);
    }
}

TEST_CASE("a chest that nobody has configured changes nothing") {
    const Player player;
    RemoteConfiguration::Instance().composite.emplace().starBoxRewards = {{1, 0, ""}};
    CHECK_FALSE(Draw(3));
}

TEST_CASE("a chest that was sold waits until somebody knows what is in it, and opens once") {
    const Player player;
    const auto open = [] {
        const int gems = MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
        engine::Scope scope;
        scope.Run(StarChest::OpenOwed());
        engine::UIForms::CloseAll();
        return MaterialDataManager::GetMaterialCount(EnumMaterial::gem) - gems;
    };
    RemoteConfiguration::Instance().composite.emplace().starBoxRewards = {{1, 0, ""}};
    StarChest::Owe(3, "sold");
    CHECK(open() == 0);
    Configure(0);
    // The attempt without a prize has kept the chest owed. At rate 0 it stays at level 3, which
    // gives 3 gems.
    CHECK(open() == 3);
    CHECK(open() == 0);
}
