#include <doctest/doctest.h>

#include <set>

#include "data/tables/GameTables.h"
#include "store/DeliverGoodsUtility.h"

using namespace kelvrax;

TEST_CASE("whatever the store sells for money has somebody who gives it") {
    LoadGameTables();
    // Their features are still to come; until then nobody is asked to pay for them.
    const std::set<std::string> toCome{"MiniGame_Pass", "Pvp_Pass", "LordReturnLogin", "Gift", "HardGift", "HellGift"};
    std::string missing;
    for (const StoreData& row : GetData<DataStore>().GetAllData()) {
        const bool isSold = row.CurrencyType == "CNY" && !toCome.contains(row.Type);
        if (isSold && !engine::Registry<SoldGoods>::Find(row.Type) && missing.find(row.Type) == missing.npos)
            missing += "\"" + row.Type + "\", ";
    }
    CHECK(missing == "");
}
