/*
 * Shows a good of the arena's store for three pairs of purchases made and allowed, and checks the
 * count, the button and the price mark.
 */
#include "ui/items/PointsStoreItem.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/EnumMaterial.h"
#include "data/player/store/TownStores.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"

using namespace kelvrax;

TEST_CASE("a good of the arena's store is sold out after its number of purchases") {
    PlayerFile file;
    LoadGameTables();
    engine::Scope owner;
    // What is left is the maximum less the purchases: 3 - 1 gives "2/3". A maximum of 0 means no
    // limit, so even five purchases neither show a count nor sell the good out.
    const struct {
        int bought, most;
        std::string left, button;
    } cases[] = {{1, 3, "2/3", "btnBuy"}, {3, 3, "0/3", "btnSoldOut"}, {5, 0, "", "btnBuy"}};
    int id = 900;
    for (const auto& [bought, most, left, button] : cases) {
        // A new id for each pass keeps the purchases of one case out of the next.
        const DRSlimeTownStore good{
            .Id = ++id, .MaterialId = EnumMaterial::gem, .Num = 5, .MaxPurchNum = most, .CurrentPrice = 120};
        // The purchases are kept apart from the good and have to be there before the view is
        // shown.
        CrystalStore::Change(good.Id, [&](CrystalStoreData& store) { store.ExchangeNum = bought; });
        const auto view =
            owner.ShowItem<PointsStoreItem>(4000140, engine::App::Tree().Overlay(), PointsStoreItemData{&good});
        REQUIRE(view);
        const Node& times = *Markup::Find(view->GetNode(), "tmpCiShu");
        CHECK((times.Active() ? times.Get<Label>()->Text() : "") == left);
        for (const std::string other : {"btnBuy", "btnSoldOut"})
            CHECK(Markup::Find(view->GetNode(), other)->Active() == (other == button));
        CHECK(Markup::Find(view->GetNode(), "redPrice")->Active());
    }
}
