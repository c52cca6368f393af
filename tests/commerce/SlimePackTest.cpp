/*
 * Plays through the sale of slime packs and celebration packs: how long they are offered, what
 * they hold at a given moment, and what paying and refunding change. Time moves through
 * GiftPlayer::Pass. An order goes through GiftShop in the steps Pay, Deliver and, for a refund,
 * PayBack under the same order name. The player's state is reached through static calls, so the
 * GiftPlayer or GiftShop at the top of a test has to live until its end.
 */
#include "commerce/packs/SlimePack.h"

#include <doctest/doctest.h>

#include "data/player/MemberInfo.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/tables/store/DataStore.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/App.h"
#include "home/popups/UnlockModelController.h"
#include "store/GiftBagController.h"
#include "store/GiftShop.h"

using namespace kelvrax;
using std::chrono::days;

namespace {

bool IsNews(const char* module) {
    // The result of the lookup is dereferenced at once, so the module name must exist in the
    // table.
    return UnlockModelController::CanUnlockNoInsert(*GetData<DataSettingUnlockModel>().GetUnlockModelByName(module));
}

}  // namespace

TEST_CASE("a slime of the store is offered for a week, with gifts for three days, and then makes room") {
    constexpr int WynnesIcon = 16, Vulcayen = 6;
    const GiftPlayer player;
    SlimePacks::Obtain(SlimeIdEnum::Neprus);
    GiftPlayer::Reach(9, 1);
    // Counts what the pack brings besides the slime itself. The pack is looked up again at each
    // call because its contents change with the clock. Rewards must hold at least the slime:
    // size() is unsigned, so an empty list would wrap to a huge number.
    const auto gifts = [] { return SlimePack::OfStore("ElecSlimeSpecialPackage")->Rewards.size() - 1; };
    CHECK(GiftPlayer::SeesIcon("Common", WynnesIcon));
    CHECK(gifts() > 0);
    GiftPlayer::Pass(days(3));
    CHECK(gifts() == 0);
    CHECK(GiftPlayer::SeesIcon("Common", WynnesIcon));
    CHECK_FALSE(GiftBagController::IsEnabled(Vulcayen));
    // Three days have passed already, so these four complete the week. The icon goes, and the bag
    // that was held back until now becomes enabled at the same moment.
    GiftPlayer::Pass(days(4));
    CHECK_FALSE(GiftPlayer::SeesIcon("Common", WynnesIcon));
    CHECK(GiftBagController::IsEnabled(Vulcayen));
}

TEST_CASE("the pack of a slime that the player has is no news") {
    const GiftShop shop;
    CHECK(IsNews("AngelSlimeSpecialPackage"));
    // Nothing else happens between the two checks, so owning the slime is what turns the answer.
    SlimePacks::Obtain(SlimeIdEnum::Sully);
    CHECK_FALSE(IsNews("AngelSlimeSpecialPackage"));
}

TEST_CASE("who has a slime of the highest rank is offered its stars, however it came") {
    const GiftShop shop;
    CHECK_FALSE(IsNews("SlimeStarUpPack"));
    // The flag goes straight into the slime's record, without an order or SlimePacks::Obtain, so
    // the offer has to follow from owning the slime.
    MemberDataManager::SetTowerInfoById(SlimeIdEnum::Feyria, [](TowerDataDto& made) { made.Unlock = true; });
    CHECK(IsNews("SlimeStarUpPack"));
    UnlockModelController::FindAndRefreshUnlockModelDto();  // it begins as the player comes home
    GiftPlayer::Pass(days(8));
    CHECK_FALSE(IsNews("SlimeStarUpPack"));
}

TEST_CASE("who pays for a slime gets what the pack showed then, and a refund takes just that") {
    const GiftShop shop;
    const std::string product = SlimePack::OfStore("ElecSlimeSpecialPackage")->ProductId;
    // Each refund must lead back to exactly these goods, which also gives the second round the
    // same start as the first.
    const auto before = GiftShop::Goods();
    // The first round names no choice and gets all four goods; the second asks for the slime alone
    // and gets one.
    for (const std::string_view chosen : {std::string_view(), SlimePacks::JustTheSlime}) {
        const std::string order = chosen.empty() ? "all" : "slime";
        GiftShop::Pay(order, product, std::string(chosen));
        GiftShop::Deliver();
        CHECK(SlimePacks::HasOrBought(SlimeIdEnum::Wynne));
        CHECK(GiftShop::Goods().size() == before.size() + (chosen.empty() ? 4 : 1));
        CHECK(HasUIForm(EnumUIForm::SpecialPackageCongratulate));
        // Without this the form of the first round would still be open and satisfy the check in
        // the second.
        engine::UIForms::CloseAll();
        GiftShop::PayBack(order);
        CHECK(GiftShop::Goods() == before);
        CHECK_FALSE(SlimePacks::HasOrBought(SlimeIdEnum::Wynne));
    }
}

TEST_CASE("a slime's pack that is open as its gifts end shows what it still brings before anybody pays") {
    constexpr int WynnesIcon = 16, WynnesPack = 1202;
    const GiftShop shop;
    CHECK(GiftPlayer::SeesIcon("Common", WynnesIcon));
    auto& pack = *OpenUIForm(WynnesPack);
    // A reference to the list on the open form, so both counts below read what the player sees at
    // that time.
    const auto& shown = *pack.Find<List<RewardsDto>>("rewards");
    CHECK(shown.Count() == 4);
    GiftPlayer::Pass(days(3));
    pack.Find<Button>("btnBuy")->Click();  // before the countdown has noticed
    CHECK_FALSE(HasUIForm(EnumUIForm::TestStore));
    // The first click was spent on bringing the list up to date, from four rewards to one, and
    // opened no store. The player sees the smaller pack before the second click leads to payment.
    CHECK(shown.Count() == 1);
    pack.Find<Button>("btnBuy")->Click();
    CHECK(HasUIForm(EnumUIForm::TestStore));
}

TEST_CASE("slimes that were paid for before the game ended come together, and each is shown") {
    const GiftShop shop;
    const std::string packs[] = {"ElecSlimeSpecialPackage", "AngelSlimeSpecialPackage"};
    // Both orders are paid before the single delivery. The pack's name doubles as the order's
    // name, which is how the record is found below.
    for (const std::string& pack : packs) GiftShop::Pay(pack, SlimePack::OfStore(pack)->ProductId);
    GiftShop::Deliver();
    for (const std::string& pack : packs) {
        CHECK(OrderDataManager::GetOrderRecord(pack));
        REQUIRE(HasUIForm(EnumUIForm::SpecialPackageCongratulate));
        // Closing one congratulation has to bring up the next, as the following round requires the
        // form to be there again.
        GetUIForm(EnumUIForm::SpecialPackageCongratulate)->Close();
    }
}

TEST_CASE("celebration packs are counted, and the last one ends their sale") {
    const GiftShop shop;
    const auto& packs = GetData<DataStore>().GetSlimeCelebrationPackData();
    for (const StoreData* pack : packs) {
        // The state is read before each purchase: 0 ahead of the first, 2 ahead of the later ones.
        // After the last it is 3.
        CHECK(MemberInfo::Get().SlimeCelebrationPackState == (pack == packs.front() ? 0 : 2));
        GiftShop::Pay(std::to_string(pack->Id), pack->ProductId);
        GiftShop::Deliver();
    }
    CHECK(MemberInfo::Get().SlimeCelebrationPackState == 3);
    CHECK_FALSE(GiftPlayer::SeesIcon("Common", 125));  // there is nothing left to buy
    // Refunding the last pack leaves one to buy, so the state falls back from 3 to 2.
    GiftShop::PayBack(std::to_string(packs.back()->Id));
    CHECK(MemberInfo::Get().SlimeCelebrationPackState == 2);
}

TEST_CASE("the home sells celebration packs for a week, each of them once") {
    // The week runs out here with packs unsold, which ends in state 4, unlike the 3 of a sale that
    // ended because all were bought.
    constexpr int Icon = 125, Over = 4;
    const GiftShop shop;
    CHECK(GiftPlayer::SeesIcon("Common", Icon));
    OpenUIForm(EnumUIForm::SlimeCelebrationPacks);
    auto& packs = *GetUIForm(EnumUIForm::SlimeCelebrationPacks)->Find<List<GiftBagVo>>("bagContent");
    REQUIRE(packs.Count() == 6);
    // Copied before buying, because the bought pack moves to the end and the front view then shows
    // another one.
    const std::string first = packs.RecordOf(*packs.Views().front()).ProductId;
    Markup::Find(packs.Views().front()->GetNode(), "buy")->Get<Button>()->Click();
    REQUIRE(HasUIForm(EnumUIForm::TestStore));
    GetUIForm(EnumUIForm::TestStore)->Find<Button>("btnConfirm")->Click();
    // The purchase completes over several frames, so the condition itself advances the game by
    // 0.05 seconds each time it is asked.
    CHECK(HttpPeer::WaitFor([&] {
        engine::App::Frame(0.05f);
        return packs.RecordOf(*packs.Views().back()).Left() == 0;  // it has gone to the end
    }));
    CHECK(packs.RecordOf(*packs.Views().back()).ProductId == first);
    CHECK_FALSE(DeliverGoodsUtility::IsOnSale(first));

    const std::string second = packs.RecordOf(*packs.Views().front()).ProductId;
    CHECK(DeliverGoodsUtility::IsOnSale(second));
    GiftPlayer::Pass(days(7) + std::chrono::seconds(1));
    CHECK_FALSE(DeliverGoodsUtility::IsOnSale(second));
    // By the clock the sale is over already, but the open form needs a frame to notice; this one
    // spans more than a second.
    engine::App::Frame(1.1f);
    CHECK_FALSE(HasUIForm(EnumUIForm::SlimeCelebrationPacks));
    CHECK_FALSE(GiftPlayer::SeesIcon("Common", Icon));
    CHECK(MemberInfo::Get().SlimeCelebrationPackState == Over);
}
