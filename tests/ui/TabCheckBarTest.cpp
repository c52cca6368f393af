/*
 * Builds a form with two tab bars from markup and taps through them. The first bar holds the
 * choice and tells it to a callback; the second is bound to it and follows by index, as its items
 * have other ids.
 */
#include "ui/items/TabCheckBar.h"

#include <doctest/doctest.h>

#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("one tab is chosen at any time, and a second bar follows it") {
    LoadGameTables();
    Markup::Game().Read("test", R"(<ui><form name="TestTabs" id="1990407" group="window">
        <row id="tabCheckBar" item="EquipTabIcon"/><row id="tabCheckBarBg"/></form></ui>)");
    auto* form = OpenUIForm(1990407).Get();
    REQUIRE(form);
    auto& bar = form->Bind<TabCheckBar>("tabCheckBar");
    auto& other = form->Bind<TabCheckBar>("tabCheckBarBg");
    bar.GetNode().SetActive(true);

    const auto tap = [](const TabCheckBar& tabs, std::size_t index) {
        tabs.Views()[index]->GetNode().Get<Button>()->Click();
    };
    // Lets the growing of a tab end, for taps are ignored until then.
    const auto settle = [] { engine::App::Frame(0.2f); };
    std::vector<int> chosen;
    const auto tell = [&](const CommonIconItemData& tab) { chosen.push_back(tab.ItemId); };
    // With two marks the first tab is chosen, and it is told at once.
    bar.SetData({{3001111}, {3001121, true}, {3001131, true}}, tell);  // two marks are none
    settle();
    tap(bar, 2);
    tap(bar, 1);  // still growing
    settle();
    tap(bar, 2);
    // The tap before this chose the same tab again and tells nothing, nor does the unknown id 0
    // after it.
    bar.SelectByItemId(3001121);
    bar.SelectByItemId(0);
    CHECK(chosen == std::vector<int>{3001111, 3001131, 3001121});

    other.Show("EquipTabIcon", std::vector<CommonIconItemData>{});
    other.BindWith(bar, {{3001112}, {3001122}, {3001132}});
    CHECK(other.Selection() == 1);
    settle();
    // A tap on the following bar changes nothing; one on the first bar moves both.
    tap(other, 0);
    CHECK(other.Selection() == 1);
    tap(bar, 2);
    CHECK(other.Selection() == 2);
    engine::UIForms::CloseAll();
}
