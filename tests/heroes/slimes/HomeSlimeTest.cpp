/*
 * Checks the slimes' list and detail pages along with the rules behind them: getting a slime,
 * levels and breakthroughs, the free level of the day, and skins. Each test signs a player in,
 * gives exactly the materials its case needs, taps through the forms and then compares the slime's
 * data and the wallet. Amounts are often chosen so that one action is just affordable, which also
 * shows that nothing more is taken. Many actions finish frames later, so the tests wait with Comes
 * before they read on.
 */
#include "heroes/slimes/HomeSlime.h"

#include <doctest/doctest.h>

#include "Told.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberCoins.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeLevels.h"
#include "data/player/talents/TalentController.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/CrossDayComponent.h"
#include "heroes/SignedIn.h"
#include "heroes/slimes/HomeSlimeController.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/CommonRewardItem.h"

using namespace kelvrax;

namespace {

struct Home : SignedIn {
    // Searches the cards by the slime in their record and not by position, because the order of
    // the list changes with what the player owns. Throws if no card shows the slime.
    static Node& Card(int towerId, std::string_view id) {
        auto* cards = GetUIForm(EnumUIForm::HomeSlime)->Find<List<SlimeOnList>>("contentNode");
        for (View* card : cards->Views())
            if (cards->RecordOf(*card).towerId == towerId) return *Markup::Find(card->GetNode(), id);
        throw std::runtime_error("it isn't listed");
    }
    static const TowerDataDto& Slime(int towerId) { return *MemberDataManager::GetTowerInfoById(towerId); }
    static void Give(int material, std::int64_t count) { MaterialDataManager::AddMaterialCount(material, count); }
};

}  // namespace

TEST_CASE("owned slimes come first, then by rarity and number") {
    Home home;
    // By rarity 109 would stand behind 102 to 104. Being owned moves it up, right behind 101,
    // which a new player already has.
    MemberDataManager::BoughtSlime(109);  // the rarest of these
    std::vector<int> order;
    for (const TowerDataDto& slime : HomeSlimeController::SortTower()) order.push_back(slime.TowerId);
    REQUIRE(order.size() == GetData<DataTower>().GetAllTowerDatas().size());  // all can be made of their shards
    CHECK(std::vector(order.begin(), order.begin() + 5) == std::vector{101, 109, 102, 103, 104});
}

TEST_CASE("on the slimes' page a slime is made of its shards, and then chosen to fight") {
    Home home;
    OpenUIForm(EnumUIForm::HomeSlime, QuestGoToPagesEventArgs{});
    CHECK(Home::Text(EnumUIForm::HomeSlime, "nameText") == Texts::Get("Slime/Arp"));
    CHECK(Home::Card(101, "equipNode").Active());
    CHECK_FALSE(Home::Card(108, "craftableBtn").Active());
    // Sixty shards come while the page is open, and the button to make the slime has to appear by
    // itself. Making it takes 50 and leaves 10.
    Home::Give(22108, 60);
    engine::App::Frame(0.05f);
    engine::App::Frame(0.05f);
    Home::Card(108, "craftableBtn").Get<Button>()->Click();
    REQUIRE(Home::Comes([] { return HasUIForm(EnumUIForm::CongratulateSlm); }));
    CHECK(Home::Slime(108).Unlock);
    CHECK(Wallet::Balance(22108) == 10);

    engine::App::Frame(0.05f);
    CHECK(Home::Text(EnumUIForm::HomeSlime, "nameText") == Texts::Get("Slime/Chilbert"));  // it is chosen at once
    Home::Card(108, "useBtn").Get<Button>()->Click();
    // Only one of the two can be chosen to fight: choosing 108 also takes the mark from 101, in
    // the data and on both cards.
    CHECK(Home::Slime(108).Equip);
    CHECK_FALSE(Home::Slime(101).Equip);
    engine::App::Frame(0.05f);
    CHECK(Home::Card(108, "equipNode").Active());
    CHECK_FALSE(Home::Card(101, "equipNode").Active());
}

TEST_CASE("a slime grows for crystals, breaks through for coins and stones, and gives its crystals back") {
    Home home;
    const auto open = [] {
        OpenUIForm(EnumUIForm::SlimeDetail, UISlimeLevelParam{.TowerData = GetData<DataTower>().GetTowerById(101)});
    };
    open();
    const auto tap = [] { Tap(EnumUIForm::SlimeDetail, "btnLevelUp"); };
    // Only the press is sent and no release, so the button counts as held for all the frames
    // below. The tip about the missing crystals may come once, but must not come again and again
    // while the finger stays.
    Home::Part(EnumUIForm::SlimeDetail, "btnLevelUp").Get<Button>()->OnPointerDown({});  // the finger stays
    Home::Frames(30);
    CHECK(HasUIForm(EnumUIForm::UITip));
    Home::Frames(100);
    CHECK_FALSE(HasUIForm(EnumUIForm::UITip));  // read once
    CHECK(Home::Slime(101).CurrentLevel == 1);  // nothing to pay with

    // Puts the slime one level before the breakthrough at 50, with the one at 25 already done,
    // which saves paying for the levels in between.
    MemberDataManager::SetTowerInfoById(101, [](TowerDataDto& slime) {
        slime.CurrentLevel = 49;
        slime.LastEvolutionLevel = 25;
    });
    // The step from 49 to 50 costs 425 crystals, so exactly one is left over.
    Home::Give(EnumMaterial::UpgradeCrystal, 426);
    Home::Give(EnumMaterial::StoneWater, 5);
    tap();
    REQUIRE(Home::Comes([] { return Home::Slime(101).CurrentLevel == 50; }));
    CHECK(Wallet::Balance(EnumMaterial::UpgradeCrystal) == 1);

    // The same button first buys levels and then the breakthrough. The test waits for its new
    // text, so that the next tap means the breakthrough.
    Home::Comes([] { return Home::Text(EnumUIForm::SlimeDetail, "levelUpText") == Texts::Get("word.breakthrough"); });
    tap();  // the coins are missing: the stones stay
    for (int i = 0; i < 5; ++i) engine::App::Frame(0.05f);
    // A breakthrough is paid in full or not at all: without the coins the five stones aren't
    // touched either.
    CHECK(Home::Slime(101).LastEvolutionLevel == 25);
    CHECK(Wallet::Balance(EnumMaterial::StoneWater) == 5);
    MemberDataManager::AddMemberCoin(15250, {});
    tap();
    REQUIRE(Home::Comes([] { return HasUIForm(EnumUIForm::BreakThroughSuccess); }));
    CHECK(Home::Slime(101).LastEvolutionLevel == 50);
    CHECK(Home::Slime(101).CurrentLevel == 50);
    // The breakthrough costs 15000 of the 15250 coins. It leaves the level at 50 and moves the
    // limit to 75.
    CHECK(Wallet::Balance(EnumMaterial::gold) == 250);
    CHECK(Wallet::Balance(EnumMaterial::StoneWater) == 0);
    CHECK(Home::Text(EnumUIForm::BreakThroughSuccess, "txtNewLevel") == "75");

    // Has to be counted before the reset, which puts the level back to 1. The breakthrough at 50
    // outlasts the reset, and the coins and stones paid for it aren't part of this sum.
    const std::int64_t spent = SlimeLevels::CrystalsIn(Home::Slime(101));
    Tap(EnumUIForm::SlimeDetail, "btnLevelDown");
    Tap(EnumUIForm::SlimeLevelDown, "ComfireLevelDown");
    CHECK(Home::Slime(101).CurrentLevel == 1);
    CHECK(Home::Slime(101).LastEvolutionLevel == 50);
    CHECK(Wallet::Balance(EnumMaterial::UpgradeCrystal) == 1 + spent);
    CHECK_FALSE(HasUIForm(EnumUIForm::SlimeDetail));
    CHECK(SlimeLevels::Reset(101).empty());  // once
}

TEST_CASE("one level a day costs an advert, or a ticket in its place, but no breakthrough does") {
    Home home;
    Home::Give(EnumMaterial::AdTicket, 3);
    // From 24 the free level leads to 25, where a slime without a breakthrough has to stop. That
    // lets the test ask for a free level just where none may be given.
    MemberDataManager::SetTowerInfoById(101, [](TowerDataDto& slime) { slime.CurrentLevel = 24; });
    OpenUIForm(EnumUIForm::SlimeDetail, UISlimeLevelParam{.TowerData = GetData<DataTower>().GetTowerById(101)});
    const Node& free = Home::Part(EnumUIForm::SlimeDetail, "btnFreeLevel");
    // Counts the crystals of the first 24 levels only; the two levels that follow are free ones.
    const std::int64_t spent = SlimeLevels::CrystalsIn(Home::Slime(101));
    REQUIRE(free.Active());
    Tap(EnumUIForm::SlimeDetail, "btnFreeLevel");
    CHECK(Home::Slime(101).CurrentLevel == 25);
    CHECK_FALSE(free.Active());

    // Moving the timer back by a day stands for a day gone by. There is a free level again, but at
    // 25 it can't be taken; the timer is then put right, to show that the breakthrough alone
    // doesn't bring a second one on the same day.
    GameInfo::Change([](GameInfoDto& game) { game.Timer -= std::chrono::days(1); });
    CHECK(SlimeLevels::HasFree());
    CHECK_FALSE(SlimeLevels::TakeFree(101));  // it must break through
    GameInfo::Change([](GameInfoDto& game) { game.Timer += std::chrono::days(1); });
    MemberDataManager::SetTowerInfoById(101, [](TowerDataDto& slime) { slime.LastEvolutionLevel = 25; });
    Home::Frames();
    CHECK_FALSE(free.Active());
    GameInfo::Change([](GameInfoDto& game) { game.Timer -= std::chrono::days(1); });
    // The open page doesn't watch the clock, so the event has to tell it about the new day before
    // the button comes back.
    engine::Fire(NewDayEventArgs{});  // while the page is open
    Home::Frames();
    REQUIRE(free.Active());
    // With 1000 crystals the second tap could pay for a level. That the slime stays at 26
    // therefore shows that the tap was ignored, not that it was too poor.
    Home::Give(EnumMaterial::UpgradeCrystal, 1000);
    Tap(EnumUIForm::SlimeDetail, "btnFreeLevel");
    Tap(EnumUIForm::SlimeDetail, "btnLevelUp");  // a double tap: it has come under the finger
    Home::Frames();
    CHECK(Home::Slime(101).CurrentLevel == 26);
    CHECK_FALSE(SlimeLevels::TakeFree(101));
    // Two free levels took two of the three tickets; the refused attempts took none.
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicket) == 1);

    SlimeLevels::Reset(101);
    // The reset also pays for the two levels that were free, so it gives back more than the first
    // 24 levels cost.
    CHECK(Wallet::Balance(EnumMaterial::UpgradeCrystal) > 1000 + spent);  // else it couldn't come as far again
}

TEST_CASE("who only looks at a slime reads all that it gains by levels and stars, and can change nothing") {
    Home home;
    OpenUIForm(
        EnumUIForm::SlimeDetail,
        UISlimeLevelParam{.TowerData = GetData<DataTower>().GetTowerById(108),
                          .towerDataDto = std::make_shared<TowerDataDto>(HomeSlimeController::GetMemberTowerData(108)),
                          .IsOnlyShow = true});
    // A change of the shown slime reaches the open page, which must stay in its show-only state
    // afterwards.
    engine::Events::Fire(TowerChangedEventArgs{108});
    engine::App::Frame(0.05f);
    const auto gains = Home::Part(EnumUIForm::SlimeDetail, "levelAdditionals").Get<engine::ViewList>()->Views();
    // Without this an empty list would let the loop below pass without checking a single gain.
    REQUIRE_FALSE(gains.empty());
    for (const View* gain : gains) CHECK_FALSE(Markup::Find(gain->GetNode(), "maskNode")->Active());
    CHECK(Home::Part(EnumUIForm::SlimeDetail, "tabStar").Active());
    for (const char* part : {"levelBottom", "btnLevelDown", "bottomObj", "coreBottom"})
        CHECK_FALSE(GetUIForm(EnumUIForm::SlimeDetail)->GetNode().FindAnywhere(part)->Active());
}

TEST_CASE("who asks where to get a slime is led there, or told why not") {
    Home home;
    // The answer is a task, run in a scope that lives for ten frames of 0.05 s. What it has opened
    // by then stays open after the scope is gone, so the checks can follow the call.
    const auto ask = [](int towerId) {
        engine::Scope scope;
        scope.Run(HomeSlimeController::OnClickHomeSlimeGetBtn(towerId));
        for (int i = 0; i < 10; ++i) engine::App::Frame(0.05f);
    };
    ask(108);
    CHECK(HasUIForm(EnumUIForm::SlimeDetail));
    engine::UIForms::CloseAll();
    CHECK_FALSE(HomeSlimeController::CanGetSlime(115));
    ask(115);
    CHECK_FALSE(HasUIForm(EnumUIForm::SlimeDetail));
    CHECK(Home::Text(EnumUIForm::UITip, "_textTip") == Texts::Get("Tip/Available from Ocean Bingo event."));
    engine::UIForms::CloseAll();
    // The record alone must not lead to the shop: the event is over, so the player gets a tip in
    // its place.
    MemberDataManager::AddMemberUnlockModelRecord("126");  // the last Christmas, which is over
    ask(126);
    CHECK_FALSE(HasUIForm(EnumUIForm::ChristmasShop));
    CHECK(Home::Text(EnumUIForm::UITip, "_textTip") == Texts::Get("Tip/Available from a limited-time event."));
}

TEST_CASE("a skin costs shards once, is worn at once, and strengthens its slime while it is") {
    // Declared before the player signs in, so it is there for all that is reported during the
    // test.
    Told told;
    Home home;
    const auto skin = [] { return Home::Slime(101).SkinId; };
    const auto attack = [] { return TalentController::getMemberFortressDtoEquip().attackAddScale; };
    // Clicks the first row in which this button is active and then stops. For btnWear that is a
    // skin not worn at the moment, so repeated calls go back and forth.
    const auto tap = [](const char* button) {
        Node& skins = *GetUIForm(EnumUIForm::SlimeDetail)->GetNode().FindAnywhere("slimeSkinItems");
        for (const View* row : skins.Get<engine::ViewList>()->Views())
            if (Node& node = *Markup::Find(row->GetNode(), button); node.Active()) return node.Get<Button>()->Click();
    };
    // The list starts on 102 while the detail shows 101. Only so can the check of nameText further
    // down show that the list follows the slime whose skin was bought.
    OpenUIForm(EnumUIForm::HomeSlime, QuestGoToPagesEventArgs{.TowerId = 102});
    OpenUIForm(EnumUIForm::SlimeDetail, UISlimeLevelParam{.TowerData = GetData<DataTower>().GetTowerById(101)});
    // The skin costs 120 shards. With 119 the tip must be off, and the one that follows has to
    // turn it on in the open page.
    Home::Give(EnumMaterial::SlimeSkinShard, 119);
    Home::Frames();
    CHECK_FALSE(Home::Part(EnumUIForm::SlimeDetail, "skinTip").Active());
    Home::Give(EnumMaterial::SlimeSkinShard, 1);
    Home::Frames();
    CHECK(Home::Part(EnumUIForm::SlimeDetail, "skinTip").Active());
    const double before = attack();
    tap("btnBuy");
    Tap(EnumUIForm::ExchangeDetail, "buyBtn");
    REQUIRE(Home::Comes([&] { return skin() == 101; }));
    Home::Frames();
    CHECK(Wallet::Balance(EnumMaterial::SlimeSkinShard) == 0);
    // The worn skin adds 0.05 to the attack scale. Approx is needed because the sum of two doubles
    // may not be exact.
    CHECK(attack() == doctest::Approx(before + 0.05));
    CHECK(told.All("item_flow")[0].Text("item_id") == "arp_tee");
    CHECK(Home::Text(EnumUIForm::HomeSlime, "nameText") == Texts::Get("Slime/Arp"));  // the list follows
    // The new skin 101 is worn already, so the first tap goes back to 1 and the second to 101
    // again.
    for (const int worn : {1, 101}) {
        tap("btnWear");
        Home::Frames();
        CHECK(skin() == worn);
    }
    ShowRewardDetail(RewardUtil::GetMaterialReward(EnumMaterial::YulissaSlimeSkin1, 1));
    CHECK(Home::Text(EnumUIForm::SkinPreviewDetail, "txtSlime") == Texts::Get("Slime/Yulissa"));
}

TEST_CASE("who taps on at the last level before a breakthrough doesn't pay for that") {
    Home home;
    MemberDataManager::SetTowerInfoById(101, [](TowerDataDto& slime) {
        slime.CurrentLevel = 49;
        slime.LastEvolutionLevel = 25;
    });
    // Exactly the price of one level, while coins and stones suffice for the breakthrough. Nothing
    // but the guard against hasty taps can thus keep the stones.
    Home::Give(EnumMaterial::UpgradeCrystal, 425);
    Home::Give(EnumMaterial::StoneWater, 5);
    MemberDataManager::AddMemberCoin(15250, {});
    OpenUIForm(EnumUIForm::SlimeDetail, UISlimeLevelParam{.TowerData = GetData<DataTower>().GetTowerById(101)});
    Tap(EnumUIForm::SlimeDetail, "btnLevelUp");
    REQUIRE(Home::Comes(
        [] { return Home::Text(EnumUIForm::SlimeDetail, "levelUpText") == Texts::Get("word.breakthrough"); }));
    Home::Frames();
    // The first tap comes too soon after the button has changed its meaning, and all 5 stones
    // stay. The second, 20 frames later, is meant for the breakthrough and takes them.
    for (const int stones : {5, 0}) {
        Tap(EnumUIForm::SlimeDetail, "btnLevelUp");
        Home::Frames(20);
        CHECK(Wallet::Balance(EnumMaterial::StoneWater) == stones);
    }
}

TEST_CASE("a slime that costs gems is bought once the player has agreed") {
    Home home;
    const Tower* yulissa = GetData<DataTower>().GetTowerById(102);
    // Sets the count and doesn't add to it, so the gems are exactly 1000 whatever the player
    // started with.
    MaterialDataManager::SetMaterialCount(EnumMaterial::gem, 1000);
    OpenUIForm(EnumUIForm::SlimeDetail, UISlimeLevelParam{.TowerData = yulissa});
    Tap(EnumUIForm::SlimeDetail, "btnLevelUp");
    REQUIRE(Home::Comes([] { return HasUIForm(EnumUIForm::ConfirmPurchaseShop); }));
    Home::Frames();
    // Asking takes nothing yet. The gems go only with the tap on btnPrice, and the amount is
    // compared with the slime's own price in the table.
    CHECK(Wallet::Balance(EnumMaterial::gem) == 1000);
    Tap(EnumUIForm::ConfirmPurchaseShop, "btnPrice");
    REQUIRE(Home::Comes([] { return HasUIForm(EnumUIForm::CongratulateSlm); }));
    CHECK_FALSE(HasUIForm(EnumUIForm::ConfirmPurchaseShop));
    CHECK(MemberDataManager::HasSlime(102));
    CHECK(Wallet::Balance(EnumMaterial::gem) == 1000 - yulissa->Data.ResumeDiamond);
}
