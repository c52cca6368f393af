#include "ui/rewards/RewardFly.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberInfo.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/draw/Image.h"
#include "engine/ui/Layout.h"
#include "framework/events/CountEvents.h"
#include "ui/HomeTopGold.h"
#include "ui/OpenUIForm.h"
#include "ui/rewards/FlyReward.h"

using namespace kelvrax;

namespace {

RewardsDto Of(int material, std::int64_t count) {
    RewardsDto reward;
    reward.PropCode = std::to_string(material);
    reward.SetCount(count);
    return reward;
}

struct Home {
    PlayerFile file;

    explicit Home(std::int64_t coins) {
        LoadGameTables();
        MemberInfo::Change([&](MemberInfoDto& member) { member.CoinsRes = coins; });
        OpenUIForm(EnumUIForm::HomeTopGold);
        engine::App::Frame(0.02f);
    }
    ~Home() { engine::UIForms::CloseAll(); }

    std::string Coins() const {
        return Markup::Find(GetUIForm(EnumUIForm::HomeTopGold)->GetNode(), "txtGold")->Get<Label>()->Text();
    }

    // Each number that the counter shows until the forms are closed.
    std::string Run(EnumUIForm flight) {
        std::string all = Coins();
        std::string last = all;
        for (int i = 0; i < 200 && HasUIForm(flight); ++i) {
            engine::App::Frame(0.02f);
            if (Coins() != last) all += " " + (last = Coins());
        }
        CHECK_FALSE(HasUIForm(flight));
        return all;
    }
};

}  // namespace

TEST_CASE("a reward flies to the counter on the screen, which counts what has arrived") {
    const struct {
        std::int64_t amount;
        std::string shown;
    } cases[] = {
        {700, "1000 300 400 500 600 700 800 900 1000"},
        {3, "1000 997 998 999 1000"},
        {705, "1000 295 395 495 595 695 795 895 1000"},
    };
    for (const auto& [amount, shown] : cases) {
        Home home(1000);
        int ends = 0, told = 0;
        engine::Scope scope;
        scope.On<PlayerCoinChangeEventArgs>([&](const PlayerCoinChangeEventArgs& coins) {
            CHECK(coins.CurrentCoin == 1000);
            ++told;
        });
        OpenUIForm(EnumUIForm::RewardFly, UIFlyMaterialParam{.RewardsDtos = Of(EnumMaterial::gold, amount),
                                                             .BeginPos = {500, 900},
                                                             .FlyEndCallback = [&] { ++ends; }});
        CHECK(home.Run(EnumUIForm::RewardFly) == shown);
        CHECK(ends == 1);
        engine::App::Frame(0.02f);
        CHECK(told == 1);
    }
}

TEST_CASE("a reward leaves from where the player got it") {
    const Home home(1000);
    OpenUIForm(EnumUIForm::RewardFly,
               UIFlyMaterialParam{.RewardsDtos = Of(EnumMaterial::gold, 70), .BeginPos = {500, 900}});
    Node& icons = *GetUIForm(EnumUIForm::RewardFly)->Find<Node>("showNodeList");
    engine::Layout::RebuildNow(icons);  // as before the first picture
    for (std::size_t i = 0; i < icons.ChildCount(); ++i) {
        CHECK(icons.Child(i).WorldPosition().x == doctest::Approx(500));
        CHECK(icons.Child(i).WorldPosition().y == doctest::Approx(900));
    }
}

TEST_CASE("a reward that no counter shows is over at once") {
    const Home home(1000);
    int ends = 0;
    OpenUIForm(EnumUIForm::RewardFly,
               UIFlyMaterialParam{.RewardsDtos = Of(EnumMaterial::MagicCrystal, 5), .FlyEndCallback = [&] { ++ends; }});
    CHECK(ends == 1);
    CHECK_FALSE(HasUIForm(EnumUIForm::RewardFly));
}

TEST_CASE("whatever has somewhere to fly to can be seen on its way, shards as well") {
    const Home home(1000);
    for (const int material : {4001, 22101}) {
        OpenUIForm(EnumUIForm::RewardFly, UIFlyMaterialParam{.RewardsDtos = Of(material, 1), .EndPos = engine::Vec2()});
        engine::UIForm* flight = GetUIForm(EnumUIForm::RewardFly);
        REQUIRE(flight);
        CHECK(flight->Find<Node>("showNodeList")->Child(0).Get<engine::Image>()->GetSprite());
        flight->Close();
    }
}

TEST_CASE("two rewards may fly at once, and one whose flight is cut short counts at once") {
    Home home(1000);
    const UIFlyMaterialParam reward{.RewardsDtos = Of(EnumMaterial::gold, 70), .BeginPos = {500, 900}};
    OpenUIForm(EnumUIForm::RewardFly, reward);
    OpenUIForm(EnumUIForm::RewardFly, reward);
    engine::App::Frame(0.02f);
    CHECK(home.Coins() == "860");
    GetUIForm(EnumUIForm::RewardFly)->Close();
    engine::App::Frame(0.02f);
    CHECK(home.Coins() == "930");
    home.Run(EnumUIForm::RewardFly);
    CHECK(home.Coins() == "1000");
}

TEST_CASE("whoever counts for itself hears how much is still in the air") {
    const struct {
        int material;
        std::int64_t amount;
        std::string heard;
    } cases[] = {
        {EnumMaterial::gold, 100, "begin 90 75 60 45 30 15 0 end"},
        {50139, 3, "begin 2 1 0 end"},
        {50139, 12, "begin 12 10 8 6 4 2 0 end"},
        {4004, 5, ""},  // stones don't fly
    };
    for (const auto& test : cases) {
        Home home(0);
        std::string heard;
        FlyRewardParam param{.BeginPos = {500, 900}, .EndPos = {100, 2000}, .Reward = Of(test.material, test.amount)};
        param.PlayBegin = [&] { heard += "begin"; };
        param.PlayEach = [&](std::int64_t left) { heard += " " + std::to_string(left); };
        param.PlayEnd = [&] { heard += " end"; };
        OpenUIForm(EnumUIForm::FlyReward, param);
        home.Run(EnumUIForm::FlyReward);
        CHECK(heard == test.heard);
    }
}
