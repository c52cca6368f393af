/*
 * Checks how talents are bought and how a dragon is won, chosen and exchanged. Some tests call the
 * services directly and read levels and gold; others open the forms, run frames and tap as a
 * player would, so that timing and layout count too. They share the player's stored records: gold,
 * talent levels and the DragonGuide record, which a test often sets to a later point instead of
 * playing up to it. The forms follow such changes with a delay, which is why many checks wait for
 * a state to come.
 */
#include "heroes/talents/HomeTalents.h"

#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Finger.h"
#include "data/player/DragonGuideRecord.h"
#include "data/player/MemberCoins.h"
#include "data/player/Worlds.h"
#include "data/player/materials/Wallet.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/Talents.h"
#include "data/tables/heroes/DataTalents.h"
#include "heroes/SignedIn.h"
#include "heroes/talents/DragonController.h"
#include "heroes/talents/Dragons.h"
#include "heroes/talents/TalentService.h"

using namespace kelvrax;
using MemberDataManager::GetMemberCoin;
using MemberDataManager::Talents;

namespace {

// A signed-in player whose talents have been completed. The base constructor has signed in and
// loaded the tables by the time CompleteTalents runs.
struct Home : SignedIn {
    Home() { MemberDataManager::CompleteTalents(); }

    // Adds the difference to what is there, which is negative when the player has more: from 500
    // to 200 it adds -300.
    static void SetCoins(std::int64_t coins) { MemberDataManager::AddMemberCoin(coins - GetMemberCoin()); }
    // The price stored at a level is for leaving it: Price(1001, 1) is paid for going from level 1
    // to 2.
    static std::int64_t Price(int talent, int level) {
        return GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talent, level)->Coins;
    }
    static int Level(int talent) { return Talents::Find(talent).TalentLevel; }
    // Buys until UnlockTalent refuses. That happens when no tier is left but also when the gold
    // runs out, hence the large sum first.
    static void BuyTiers(const std::string& category) {
        SetCoins(10'000'000);
        while (TalentService::UnlockTalent(category)) {
        }
    }
};

}  // namespace

TEST_CASE("levels and tiers of talents cost gold, and nothing happens without it") {
    const Home home;
    const std::int64_t price = Home::Price(1001, 1);
    // One coin short: the refusal must leave both the level and the gold as they were.
    Home::SetCoins(price - 1);
    CHECK_FALSE(TalentService::UpgradeTalent(1001));
    CHECK(Home::Level(1001) == 1);
    CHECK(GetMemberCoin() == price - 1);
    Home::SetCoins(price);
    CHECK(TalentService::UpgradeTalent(1001));
    CHECK(Home::Level(1001) == 2);
    CHECK(GetMemberCoin() == 0);

    CHECK(TalentService::UnlockTalent("ALLIANCE"));  // the first one is free
    CHECK(Home::Level(1050) == 1);
    // Taken before the purchase, because FindNextUnlockTalent moves on afterwards and its price is
    // needed to set the exact gold.
    const DRSettingTalentUnlock& next = *TalentService::FindNextUnlockTalent("ALLIANCE");
    CHECK_FALSE(TalentService::UnlockTalent("ALLIANCE"));
    // A talent of the coming tier that the player already has: unlocking gives 1038 its first
    // level but must not throw 1040 back from 5 to 1.
    MemberDataManager::SetTalent(1040, 5);  // from elsewhere
    Home::SetCoins(next.UnlockCoin);
    CHECK(TalentService::UnlockTalent("ALLIANCE"));
    CHECK(GetMemberCoin() == 0);
    CHECK(Home::Level(1038) == 1);
    CHECK(Home::Level(1040) == 5);
    CHECK(TalentService::FindNextUnlockTalent("ALLIANCE") == nullptr);
}

TEST_CASE("a held button buys level after level for as long as the gold lasts") {
    const Home home;
    std::int64_t coins = 1;
    // The prices of levels 1 to 5 lead to level 6, and the extra coin must be left at the end, too
    // little for another level.
    for (int level = 1; level <= 5; ++level) coins += Home::Price(1001, level);
    Home::SetCoins(coins);
    OpenUIForm(EnumUIForm::HomeTalents, QuestGoToPagesEventArgs{});
    Home::Frames(2);
    auto* attack = static_cast<TalentItem*>(
        GetUIForm(EnumUIForm::HomeTalents)->Find<List<TalentItemData>>("list1")->Views().front());
    REQUIRE(attack->TalentId() == 1001);
    // The pointer goes down and is never lifted, so the frames that follow count as holding.
    attack->BuyButton().Get<Button>()->OnPointerDown({});
    // 15 frames of 0.05 s are 0.75 s, still too short for a hold to buy anything.
    Home::Frames(15);
    CHECK(Home::Level(1001) == 1);
    // Another 3 s are enough for five purchases, after which the gold stops the buying and the
    // button disappears.
    Home::Frames(60);
    CHECK(Home::Level(1001) == 6);
    CHECK(GetMemberCoin() == 1);
    CHECK_FALSE(attack->BuyButton().ActiveInTree());
    // New gold brings the button back, but the old hold has ended with it and buys nothing more.
    Home::SetCoins(10'000);  // the finger has to come again
    Home::Frames(60);
    CHECK(attack->BuyButton().ActiveInTree());
    CHECK(Home::Level(1001) == 6);
}

TEST_CASE("a double tap on the next talents buys no level of what comes under the finger") {
    const Home home;
    Home::SetCoins(10'000);
    OpenUIForm(EnumUIForm::HomeTalents, QuestGoToPagesEventArgs{});
    Home::Frames(2);
    engine::UIForm& page = *GetUIForm(EnumUIForm::HomeTalents);
    Markup::Find(page.GetNode(), "UnlockNew2")->GetInChildren<Button>()->OnPointerClick({});
    const auto* arrived = static_cast<TalentItem*>(page.Find<List<TalentItemData>>("list2")->Views().back());
    REQUIRE(Home::Level(arrived->TalentId()) == 1);
    // No frame has passed since the first click, so this is the second half of a double tap. The
    // talent has just arrived with level 1, and there is gold enough in hand for a purchase to
    // show.
    arrived->BuyButton().Get<Button>()->OnPointerClick({});
    CHECK(Home::Level(arrived->TalentId()) == 1);
    // The first tier was free and the second tap was ignored, so the sum is untouched.
    CHECK(GetMemberCoin() == 10'000);
}

TEST_CASE("the page opens with the next tier and what stands above it in sight, also beside a column that is longer") {
    const Home home;
    // Makes the ALLIANCE column longer than the one looked at, so the page can't simply scroll to
    // its end to show the next tier of list1.
    Home::BuyTiers("ALLIANCE");
    OpenUIForm(EnumUIForm::HomeTalents, QuestGoToPagesEventArgs{});
    Home::Frames(2);
    engine::UIForm& page = *GetUIForm(EnumUIForm::HomeTalents);
    const Node& scroll = page.Find<engine::ScrollView>("scrollRect")->GetNode();
    // Takes a node's center to world coordinates and from there into those of the scroll view,
    // where it can be compared with the visible rectangle.
    const auto place = [&](const Node& node) {
        return scroll.WorldMatrix().Inverse() * (node.WorldMatrix() * node.LocalRect().Center());
    };
    const Node& next = *Markup::Find(page.GetNode(), "UnlockNew1");
    const Node& last = page.Find<List<TalentItemData>>("list1")->Views().back()->GetNode();
    CHECK(scroll.LocalRect().Contains(place(next)));
    CHECK(scroll.LocalRect().Contains(place(last)));
}

TEST_CASE("who taps beside the guide slime's words hears them out before choosing a dragon") {
    const Home home;
    DragonGuide::Change([](DragonGuideRecord& guide) {
        guide.UnlockDragon = true;
        // One step before the choice, so the guide slime still has something to say when the page
        // opens.
        guide.GuideId = DragonController::Choice - 1;
    });
    const Ref<engine::UIForm> page = OpenUIForm(EnumUIForm::SelectDragon, SelectDragonParam{});
    Finger finger;
    const engine::Vec2 middle = Finger::MiddleOf(page->GetNode());
    // The taps land in the middle of the page, not on the words; the page must still be there
    // after five of them.
    for (int i = 0; i < 5; ++i) finger.Tap(middle, 20);
    CHECK(page);
}

TEST_CASE("the guide slime's last word frees the page, also on a full disk, but a tap too many doesn't close it") {
    // Declared before home, so it outlives home, which is destroyed first.
    FaultyDisk disk;
    const Home home;
    DragonGuide::Change([](DragonGuideRecord& guide) {
        guide.UnlockDragon = true;
        guide.GuideId = DragonController::Choice - 1;
    });
    // Set after the record is prepared, since that change has to be stored; from here on the page
    // works with a full disk.
    disk.Set(FaultyDisk::Full);
    const Ref<engine::UIForm> page = OpenUIForm(EnumUIForm::SelectDragon, SelectDragonParam{});
    Finger finger;
    const Node &words = *page->Find<Node>("nextClick"), &beside = *page->Find<Node>("maskClick");
    const auto tapOn = [&] {  // at their end, where no button lies below
        // Measured anew for each tap, as the words may have changed their size since the last one.
        const engine::Rect area = words.LocalRect();
        finger.Tap(words.WorldMatrix() * engine::Vec2{area.Right() - 60, area.Center().y}, 8);
    };
    // The mask goes away after the last word. The bound of 100 lets the test fail instead of
    // running forever if it never does.
    for (int i = 0; i < 100 && beside.Active(); ++i) tapOn();
    CHECK_FALSE(beside.Active());
    tapOn();
    CHECK(page);
}

TEST_CASE("another dragon gets what the talents of the last one have cost") {
    const Home home;
    const auto& levels = GetData<DataSettingTalent>();
    // The gold it takes to bring these talents from the start to their highest level.
    const auto all = [&](std::initializer_list<int> talents) {
        std::int64_t coins = 0;
        for (const int talent : talents)
            coins += levels.GetTotalCoinByTalent(talent, GetData<DataTalents>().GetTalentsInfoById(talent)->MaxLv());
        return coins;
    };
    // Starting from nothing, any gold found later must have come from the exchange.
    Home::SetCoins(0);
    CHECK(Dragon::ChooseDragon(1) == 0);
    CHECK(Home::Level(1051) == 1);
    CHECK(Home::Level(1054) == 1);

    SUBCASE("a little goes into its first talents, and the rest comes back") {
        MemberDataManager::SetTalent(1052, 2);
        // Level 2 has cost the step from level 1, and the other talents of the first dragon are
        // still at level 1, so this is the whole sum to be passed on.
        const std::int64_t spent = Home::Price(1052, 1);
        const std::int64_t left = Dragon::ChooseDragon(3);
        CHECK_FALSE(Talents::Has(1052));
        const std::int64_t invested = levels.GetTotalCoinByTalent(1060, Home::Level(1060)) +
                                      levels.GetTotalCoinByTalent(1061, Home::Level(1061)) +
                                      levels.GetTotalCoinByTalent(1062, Home::Level(1062));
        CHECK(invested > 0);
        // No gold is lost or made: what went into the three talents of dragon 3 and what came back
        // add up to what was spent.
        CHECK(invested + left == spent);
        CHECK(GetMemberCoin() == left);
    }
    SUBCASE("the player's gold makes up for what is missing to the top") {
        for (const int talent : {1051, 1052, 1053}) MemberDataManager::SetTalent(talent, 100);
        const std::int64_t spent = all({1051, 1052, 1053}), needed = all({1060, 1061, 1062});
        Home::SetCoins(needed);
        const std::int64_t left = Dragon::ChooseDragon(3);
        CHECK(left == std::max<std::int64_t>(0, spent - needed));
        // Holds whichever sum is larger. With 900 spent and 1000 needed, the player adds 100 of
        // the 1000 and keeps 900. With 1000 spent and 900 needed, the player keeps 900 and gets
        // 100 back, which makes 1000.
        CHECK(GetMemberCoin() == spent);
        for (const int talent : {1060, 1061, 1062}) CHECK(Home::Level(talent) == 100);
    }
    CHECK(DragonGuide::Get().SelectDragon == 3);
}

TEST_CASE("the guide to the dragons counts kills, takes gifts, and ends with a choice") {
    const Home home;
    CHECK_FALSE(DragonController::isShowTips());
    // The third world alone isn't enough; the tips also want the ALLIANCE tiers, bought next.
    MemberDataManager::UnLockWorld(3);
    CHECK_FALSE(DragonController::isShowTips());
    Home::BuyTiers("ALLIANCE");
    CHECK(DragonController::isShowTips());  // the player hasn't been there
    DragonGuide::Change([](DragonGuideRecord& guide) { guide.TaskContinue = true; });
    CHECK_FALSE(DragonController::isShowTips());

    // Ends the step that is next at the moment of the call, so repeated calls walk through the
    // guide.
    const auto finish = [] { DragonController::Finish(*DragonController::Next()); };
    finish();
    const DRSettingDragonGuide& gifts = *DragonController::Next();
    CHECK_FALSE(DragonController::isShowTips());
    for (const auto& want : DragonController::WantsOf(gifts))
        MaterialDataManager::AddMaterialCount(want.material, want.need + 2);
    CHECK(DragonController::isShowTips());
    finish();
    // -1 means that kills aren't counted yet. Ending the next step sets 0, and counting begins.
    CHECK(DragonGuide::Get().KillDesertPriest == -1);
    finish();
    CHECK(DragonGuide::Get().KillDesertPriest == 0);
    CHECK_FALSE(DragonController::isShowTips());
    DragonGuide::Change([](DragonGuideRecord& guide) { guide.KillDesertPriest = 1000; });
    CHECK(DragonController::isShowTips());
    while (DragonGuide::Get().GuideId < 11) finish();
    CHECK_FALSE(DragonGuide::Get().UnlockDragon);
    finish();
    CHECK(DragonGuide::Get().UnlockDragon);
    // Ending step 11 both unlocks the dragons and moves the guide on to 12.
    CHECK(DragonGuide::Get().GuideId == 12);
}

TEST_CASE("the way to a dragon leads over its forms, and its talents join the others") {
    const Home home;
    MemberDataManager::UnLockWorld(3);
    Home::BuyTiers("ALLIANCE");
    OpenUIForm(EnumUIForm::HomeTalents, QuestGoToPagesEventArgs{});
    Home::Frames(2);
    CHECK(Home::Part(EnumUIForm::HomeTalents, "DragonUnlock").Active());

    // Skips to the step that asks for gifts; the player has none of them yet, so the submit button
    // stays hidden.
    DragonGuide::Change([](DragonGuideRecord& guide) { guide.GuideId = 1; });
    Tap(EnumUIForm::HomeTalents, "DragonBtn");
    REQUIRE(Home::Comes([] { return Home::Part(EnumUIForm::DragonGuide, "task").Active(); }));
    CHECK_FALSE(Home::Part(EnumUIForm::DragonGuide, "submit").Active());
    Tap(EnumUIForm::DragonGuide, "close");
    for (const auto& want : DragonController::WantsOf(*DragonController::Next()))
        MaterialDataManager::AddMaterialCount(want.material, want.need + 2);
    Tap(EnumUIForm::HomeTalents, "DragonBtn");
    REQUIRE(Home::Comes([] { return Home::Part(EnumUIForm::DragonGuide, "submit").ActiveInTree(); }));
    Tap(EnumUIForm::DragonGuide, "submit");
    REQUIRE(Home::Comes([] { return DragonGuide::Get().GuideId == 2; }));
    // Two more than needed were given, so the 2 left show that exactly the needed amount was
    // taken.
    CHECK(Wallet::Balance(4004) == 2);
    Tap(EnumUIForm::DragonGuide, "close");

    DragonGuide::Change([](DragonGuideRecord& guide) {
        guide.GuideId = 13;
        guide.UnlockDragon = true;
    });
    Tap(EnumUIForm::HomeTalents, "DragonBtn");
    REQUIRE(Home::Comes([] { return Home::Part(EnumUIForm::SelectDragon, "confirmGreyBtn").Active(); }));
    Tap(EnumUIForm::SelectDragon, "duDragon");
    Tap(EnumUIForm::SelectDragon, "chooseDragon");
    CHECK(DragonGuide::Get().SelectDragon == 2);
    const auto allies = [] { return GetUIForm(EnumUIForm::HomeTalents)->Find<List<TalentItemData>>("list4")->Count(); };
    // The list still has its old length right after the choice; the five talents of dragon 2 join
    // it some frames later.
    CHECK(allies() == 9);
    REQUIRE(Home::Comes([&] { return allies() == 14; }));
    CHECK_FALSE(Home::Part(EnumUIForm::HomeTalents, "DragonUnlock").Active());

    // A grown Doraks brings the others along.
    MemberDataManager::BoughtSlime(118);
    MemberDataManager::SetTowerInfoById(118, [](TowerDataDto& slime) { slime.CurrentLevel = 200; });
    // Raised to the top, so that the exchange has enough gold to fill the talents of dragon 3 and
    // leave some over.
    MemberDataManager::SetTalent(1055, 100);
    MemberDataManager::SetTalent(1056, 100);
    MemberDataManager::SetTalent(1057, 100);
    MemberDataManager::SetTalent(1058, 100);
    // The open page doesn't have to notice these changes: it is closed and opened again to build
    // itself from the new state.
    GetUIForm(EnumUIForm::HomeTalents)->Close();
    OpenUIForm(EnumUIForm::HomeTalents, QuestGoToPagesEventArgs{});
    Home::Frames(2);
    REQUIRE(Home::Part(EnumUIForm::HomeTalents, "DragonChange").Active());
    Tap(EnumUIForm::HomeTalents, "DragonChangeBtn");
    Tap(EnumUIForm::SelectDragon, "bingDragon");
    Tap(EnumUIForm::SelectDragon, "chooseDragon");
    REQUIRE(HasUIForm(EnumUIForm::CongratulateCommon));  // gold was left over
    CHECK(Home::Level(1062) == 100);
    Tap(EnumUIForm::CongratulateCommon, "tabBtn");
    // The five talents of dragon 2 are gone and the three of dragon 3 have come: 14 - 5 + 3 = 12.
    REQUIRE(Home::Comes([&] { return allies() == 12; }));
}
