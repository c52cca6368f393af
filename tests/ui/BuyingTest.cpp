/*
 * Plays a purchase through a small form made for the test. OnOpen gives the stepper its range,
 * with the form's parameter as the upper end; a change of the count sets a price of 100 gold
 * apiece, and the price button compares that with the player's coins.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberInfo.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "heroes/SignedIn.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/PriceButton.h"
#include "ui/Stepper.h"

using namespace kelvrax;

namespace {

constexpr int Tickets = 1990301;

class TestTickets : public Form<int> {  // how many are left
public:
    UI_NODE(Stepper, count);
    UI_NODE(PriceButton, btnBuy);
    int bought = 0;

private:
    void OnInit() override {
        count.OnChange([this](int n) { btnBuy.Set(EnumMaterial::gold, 100 * n); });
        Click(btnBuy, [this] { bought += count.Value(); });
    }
    void OnOpen() override { count.Start(1, 1, Param()); }
};
REGISTER_FORM(TestTickets);

}  // namespace

TEST_CASE("a player chooses how many to buy, and sees whether the money suffices") {
    LoadGameTables();
    PlayerFile file;
    MemberInfo::Change([](MemberInfoDto& member) { member.CoinsRes = 250; });
    // The name and id of the form must match the registered class and Tickets, and the ids of the
    // stepper and the price match the UI_NODE fields.
    Markup::Game().Read("test", R"(<ui><form name="TestTickets" id="1990301" group="Pop"><window>
        <stepper id="count" at="cc" less="less" txt="number" more="more" max="most"/><price id="btnBuy" at="cb" xy="0 40" txt="price"/></window></form></ui>)");
    const Ref<engine::UIForm> opened = OpenUIForm(Tickets, 5);
    auto& form = static_cast<TestTickets&>(*opened);
    Node& view = form.GetNode();
    const auto price = [&] { return Markup::Find(view, "price")->Get<Label>()->Text(); };
    Tap(view, "less");
    CHECK(form.count.Value() == 1);
    Tap(view, "more");
    CHECK(price() == "200");
    // On is the state of too little money: 2 x 100 out of 250 coins leaves it off, 5 x 100 turns
    // it on.
    CHECK_FALSE(Markup::IsOn(form.btnBuy.GetNode()));
    Tap(view, "most");
    Tap(view, "more");
    CHECK(form.count.Value() == 5);
    CHECK(price() == "500");
    CHECK(Markup::IsOn(form.btnBuy.GetNode()));
    // The tap goes through although the money is short, so the form counts all 5.
    Tap(view, "btnBuy");
    CHECK(form.bought == 5);
    // Exactly the price is enough.
    MemberInfo::Change([](MemberInfoDto& member) { member.CoinsRes = 500; });
    engine::App::Frame(0.01f);
    CHECK_FALSE(Markup::IsOn(form.btnBuy.GetNode()));
    form.Close();
}
