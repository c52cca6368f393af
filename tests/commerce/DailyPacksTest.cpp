/*
 * Checks the daily packs on their page and in the shop, from picking the goods of a pack to
 * delivery and refund. GiftShop stands for payment and delivery, while GiftBagController loads the
 * packs of an activity, which has to happen before their page is opened. Recorded purchases decide
 * the order in the lists, and an open page takes up a change once the purchase event has been
 * fired and dispatched. The last case repeats this with a disk that refuses to write.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "commerce/packs/ChoiceRewards.h"
#include "commerce/packs/DailyPackRewardItem.h"
#include "commerce/packs/RewardChoice.h"
#include "data/player/daily/DailyGifts.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/Events.h"
#include "engine/ui/ScrollView.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "heroes/SignedIn.h"
#include "store/GiftBagController.h"
#include "store/GiftShop.h"
#include "ui/time/TimerWrapper.h"

using namespace kelvrax;

namespace {

// Reads the ids in the order of the views on the page, not that of the data. A space follows each
// id, also the last, so the expected texts end in one.
std::string ListOf(const engine::UIForm& form, const char* list) {
    std::string bags;
    auto& shown = *form.Find<List<GiftBagVo>>(list);
    for (const View* view : shown.Views()) bags += fmt::format("{} ", shown.RecordOf(*view).Id);
    return bags;
}

}  // namespace

TEST_CASE("a customised pack brings the two goods that were picked, and isn't sold before") {
    const GiftShop shop;
    GiftBagController::GetAndLoopStart(2);
    // A copy, so that the pack compared at the end doesn't depend on what the activity's list goes
    // through meanwhile.
    const GiftBagVo pack = *GiftBagController::GetActivity(2)->Find(205);
    CHECK_FALSE(RewardChoice::ChosenOf(pack));
    OpenUIForm(EnumUIForm::DailyPackCustomized);
    auto& packs = *GetUIForm(EnumUIForm::DailyPackCustomized)->Find<List<GiftBagVo>>("primaryList");
    const View* custom = packs.Views().back();
    // The customised pack is the last of its list. Tapping the second place rather than the first
    // shows that a good goes where the player asked for it.
    Tap(custom->Find<List<ChoicePlace>>("customRewardList")->Views().at(1)->GetNode(), "btnAdd");

    auto& form = *GetUIForm(EnumUIForm::ChooseRewards);
    const auto pick = [&](std::size_t option) {
        // Copied out before it is called: a tap may rebuild the list, and with it would go the
        // function that is just running.
        const auto tap = form.Find<ViewAreaLoadGrid<DailyPackReward>>("rewardList")->ItemsData().at(option).OnTap;
        tap();
    };
    pick(1);  // comes to the second place, which was tapped
    Tap(EnumUIForm::ChooseRewards, "btnConfirm");
    // One of two places is still empty, so confirming must leave the form open.
    REQUIRE(HasUIForm(EnumUIForm::ChooseRewards));
    // Index 1 keeps the second place throughout these taps, and the first place ends with index 0.
    // The choice is therefore compared as 0, 1 although 1 was picked first.
    for (const std::size_t option : {2, 3, 3, 0})
        pick(option);  // the fourth good in place of the third, and back again
    Tap(EnumUIForm::ChooseRewards, "btnConfirm");
    const auto chosen = RewardChoice::ChosenOf(pack);
    REQUIRE(chosen);
    CHECK(RewardUtil::ToConfigStr(*chosen) ==
          RewardUtil::ToConfigStr({pack.SelectableRewards[0], pack.SelectableRewards[1]}));

    // The picked goods travel with the payment as a text, and the delivery is measured by the
    // second of them.
    GiftShop::Pay("1", pack.ProductId, RewardUtil::ToConfigStr(*chosen));
    GiftShop::Deliver();
    CHECK(MaterialDataManager::GetMaterialCount(pack.SelectableRewards[1].Id()) ==
          pack.SelectableRewards[1].GetCount());
    engine::Events::Dispatch();
    // The choice is forgotten after the purchase, so the next one has to be picked anew.
    CHECK_FALSE(RewardChoice::ToChoose(pack).front().Chosen());
}

TEST_CASE("packs that are sold out come last, and runes are only for who uses them") {
    const GiftShop shop;
    for (const int activity : {2, 40, 48}) GiftBagController::GetAndLoopStart(activity);
    // Pack 311 of activity 40 is now sold out and moves behind 316, although its id is the lowest.
    // Pack 315 is missing until inscriptions are enabled, and then takes its place by id before
    // the sold one.
    GiftBagDataManager::RecordPurchase(40, 311, "", 1);
    auto& form = *OpenUIForm(EnumUIForm::DailyPackCustomized);
    CHECK(ListOf(form, "primaryList") == "201 202 203 204 205 ");
    CHECK(ListOf(form, "premiumList") == "312 313 314 316 311 ");
    InscriptionController::Enable();
    engine::Fire(GiftBuySuccessEventArgs{40, 0});
    engine::Events::Dispatch();
    CHECK(ListOf(form, "premiumList") == "312 313 314 315 316 311 ");
}

TEST_CASE("each tab of the daily gifts begins at its free pack, wherever the one before was scrolled to") {
    const GiftShop shop;
    auto& form = *OpenUIForm(EnumUIForm::DailyPackCustomized);
    auto& scroll = *form.Find<Node>("primaryList")->GetInParents<engine::ScrollView>();
    // The page opens on the primary tab, so that one comes last; each tap then really changes the
    // tab.
    for (const char* tab : {"btnPremium", "btnUltimate", "btnPrimary"}) {
        // Position 0 is the lower end of the content. The offset must be above zero there, or the
        // check after the tap would pass without any scrolling back.
        scroll.SetPosition({0, 0});
        REQUIRE(scroll.Offset().y > 0);
        Tap(EnumUIForm::DailyPackCustomized, tab);
        CHECK(scroll.Offset().y == 0);
    }
}

TEST_CASE("a daily pack of the store is had once a day, and again after its refund") {
    const GiftShop shop;
    // Two hours before midnight, so that the last check, two hours and a second later, shows that
    // the calendar day counts and not 24 hours since the purchase.
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 22:00:00"));
    GiftShop::Pay("1", "32");
    GiftShop::Deliver();
    CHECK(ClaimedDailyPacks::Has("32"));
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 110);
    GiftShop::PayBack("1");
    CHECK_FALSE(ClaimedDailyPacks::Has("32"));
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 0);
    // A new order number for the same product: the refund has freed the pack, so it can be had
    // again on the same day.
    GiftShop::Pay("2", "32");
    GiftShop::Deliver();
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-05 00:00:01"));
    CHECK_FALSE(ClaimedDailyPacks::Has("32"));
}

TEST_CASE("a new week's packs are there also while the disk is full, with the time that they have left") {
    // Declared before the shop and therefore destroyed after it, so the disk is still there while
    // the shop is taken down.
    FaultyDisk disk;
    const GiftShop shop;
    for (const int activity : {2, 40, 48}) GiftBagController::GetAndLoopStart(activity);
    ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::weeks(5));
    // The disk fills up only after the packs were loaded and the weeks have passed, so it is the
    // change to the new week that can't be stored. Happened confirms that a write was really
    // refused.
    disk.Set(FaultyDisk::Full);
    auto& form = *OpenUIForm(EnumUIForm::DailyPackCustomized);
    CHECK(disk.Happened());
    CHECK(ListOf(form, "premiumList") == "311 312 313 314 316 ");
    CHECK(form.Find<TimerWrapper>("time")->GetNode().Active());
    disk.Set(FaultyDisk::None);
    StoreNowOrLater([] {});  // with it all that waits
    // Once the waiting writes are done, a purchase counts for the new week as usual, and 311 goes
    // to the end.
    GiftBagDataManager::RecordPurchase(40, 311, "", 1);
    engine::Fire(GiftBuySuccessEventArgs{40, 0});
    engine::Events::Dispatch();
    CHECK(ListOf(form, "premiumList") == "312 313 314 316 311 ");
}
