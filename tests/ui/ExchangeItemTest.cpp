/*
 * Shows one exchange row for each of four offers and compares what the player sees with the table.
 * An offer goes in as data, the texts and buttons are read back from the view's nodes by id, and
 * then the expected button is tapped to see whether the confirming form opens. All forms are
 * closed at the end of a pass, so that the next one can't find a form left over from this one.
 */
#include "ui/items/ExchangeItem.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"

using namespace kelvrax;

TEST_CASE("a shop's row tells what it still gives, and a tap asks how many") {
    const PlayerFile file;
    LoadGameTables();
    engine::Scope owner;
    struct Case {
        std::optional<int> most;
        int limit;
        std::string locked, left, button;
    };
    // Two of three left reads "2/3", and none left swaps the button. No value with a limit of 0 is
    // an offer without a count. The locked offer shows no count either, although all three are
    // left, and keeps btnBuy.
    const Case cases[] = {{2, 3, "", "2/3", "btnBuy"},
                          {0, 3, "", "0/3", "btnSoldOut"},
                          {std::nullopt, 0, "", "", "btnBuy"},
                          {3, 3, "Level 7", "", "btnBuy"}};
    for (const auto& [most, limit, locked, left, button] : cases) {
        CAPTURE(left);
        const auto view =
            owner.ShowItem<ExchangeItem>(4000140, engine::App::Tree().Overlay(),
                                         ExchangeOffer{.Goods = RewardUtil::GetMaterialReward(EnumMaterial::gem, 5),
                                                       .Voucher = EnumMaterial::LeaguePoint,
                                                       .Price = 120,
                                                       .Most = most,
                                                       .Limit = limit,
                                                       .Locked = locked,
                                                       .Confirm = EnumUIForm::MaterialsDetailInfo});
        REQUIRE(view);
        const auto in = [&](const std::string& id) -> Node& { return *Markup::Find(view->GetNode(), id); };
        // A hidden label counts as empty, whatever text it still holds.
        CHECK((in("limitNumTmp").Active() ? in("limitNumTmp").Get<Label>()->Text() : "") == left);
        for (const std::string other : {"btnBuy", "btnSoldOut"}) CHECK(in(other).Active() == (other == button));
        CHECK(Markup::IsOn(in("btnBuy")));  // too dear
        const auto goods = in("materialParent").Get<engine::ViewList>()->Views();
        REQUIRE(goods.size() == 1);
        CHECK(goods[0]->GetNode().Scale().x == 1);  // at rest: rows are shown anew at each change
        in(button).Get<Button>()->Click();
        // On a locked row btnBuy is in view, but its tap must open nothing.
        CHECK(HasUIForm(EnumUIForm::MaterialsDetailInfo) == (button == "btnBuy" && locked.empty()));
        engine::UIForms::CloseAll();
    }
}
