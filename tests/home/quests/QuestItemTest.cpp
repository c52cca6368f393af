#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "home/quests/QuestItems.h"

using namespace kelvrax;

TEST_CASE("a quest counts up to its goal, however much more was done") {
    const PlayerFile file;
    LoadGameTables();
    engine::Scope owner;
    constexpr int Row = 4000147;
    for (const auto& [done, text] : {std::pair{300, "300/800"}, {800, "800/800"}, {1'000'000, "800/800"}}) {
        const QuestRow row{.Quest = {.NowCondition = done, .TotalCondition = 800}};
        const auto view = owner.ShowItem<QuestItem>(Row, engine::App::Tree().Overlay(), row);
        REQUIRE(view);
        CHECK(Markup::Find(view->GetNode(), "txtDone")->Get<Label>()->Text() == text);
    }
}
