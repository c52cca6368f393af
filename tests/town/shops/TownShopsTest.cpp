/*
 * Buys from the crystal store and the institute and checks limits, prices and renewal times
 * against a clock that the tests move by hand. Each case starts with a Town, which sets that
 * clock, unlocks a building and adds 500 hearts to pay with. Purchases go through GiftShop, the
 * store controllers or the buttons of the institute's form, and the results are read back as
 * counts. The hour at which Town is made matters, since the institute's weeks are measured from
 * it.
 */
#include <doctest/doctest.h>

#include "data/TaskEnums.h"
#include "data/player/GameInfo.h"
#include "data/player/boosts/AdventurePrivilege.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/town/CrystalStoreController.h"
#include "data/player/town/RoyallyStoreController.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/store/DataSlimeTownStore.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Events.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "home/idle/LeaveBoxController.h"
#include "store/GiftShop.h"
#include "store/TownGoods.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// Hands back the table's own row, not a copy, because the boost case looks its address up among
// the rows of the store.
const DRSlimeTownStore& RowOf(int material, const char* store) {
    for (const DRSlimeTownStore* row : GetData<DataSlimeTownStore>().OfStore(store))
        if (row->MaterialId == material && row->BindScript != "CrystalFreeItem") return *row;
    throw std::runtime_error("It isn't sold there");
}
int Hearts() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::HeartofCrystal);
}

struct Town : GiftShop {
    Town() {
        // Comes first because BuildTime below is taken from the clock.
        GoTo("2026-05-04 12:00:00");
        SlimeTownInfoDto institute;
        institute.SlimeTownId = SlimeTownId::SlimeCanteen;
        institute.TownLv = 1;
        institute.TownStatus = SlimeTownStatusEnum::UNLOCK;
        institute.BuildTime = SlimeTownService::Now();
        MemberDataManager::SetOneSlimeTown(institute);
        MaterialDataManager::AddMaterialCount(EnumMaterial::HeartofCrystal, 500);
        HttpPeer::Settle();
    }
    // Moves two clocks to one moment, the one behind the fixture's arrow and that of
    // ServerTimeComponent; with one left behind they would disagree about the day.
    void GoTo(const char* time) {
        (*this)->SetTime(DateTimeUtility::Parse(time));
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
    }
};

}  // namespace

TEST_CASE("the crystal store gives each thing so often a day") {
    Town town;
    const DRSlimeTownStore& water = RowOf(EnumMaterial::WaterOfSacrifice, "CrystalStore");
    // Asked anew at each call, since Most shrinks with a purchase: 2, then 1.
    const auto offer = [&] { return TownGoods::Offer(water, {}); };
    const auto price = static_cast<int>(water.CurrentPrice);
    REQUIRE(offer().Most == 2);
    CHECK(GiftShop::Takes(offer(), 1));
    CHECK(offer().Most == 1);
    CHECK_FALSE(GiftShop::Takes(offer(), 2));  // whatever an older form may still offer
    CHECK(GiftShop::Takes(offer(), 1));
    CHECK_FALSE(GiftShop::Takes(offer(), 1));
    CHECK(Hearts() == 500 - 2 * price);
    CHECK(MaterialDataManager::GetMaterialCount(water.MaterialId) == 2 * water.Num);
    // Twelve hours later but on the next date, so the limit follows the calendar day, not 24
    // hours.
    town.GoTo("2026-05-05 00:00:01");
    CHECK(offer().Most == 2);
}

TEST_CASE("whenever the game ends, goods of the town are paid and given, or neither") {
    Town town;
    const DRSlimeTownStore& water = RowOf(EnumMaterial::WaterOfSacrifice, "CrystalStore");
    const auto given = [&] { return MaterialDataManager::GetMaterialCount(water.MaterialId); };
    int write = 0;
    // Repeats the purchase with the game ended one write later each time. The checks at the top
    // judge what the round before left behind: if nothing was given, nothing may be paid and both
    // of the day's purchases must remain.
    while (given() == 0) {
        CHECK(Hearts() == 500);
        CHECK(CrystalStoreController::GetLeft(water) == 2);
        REQUIRE(write < 100);
        Town::EndAtWrite(++write);
        GiftShop::Takes(TownGoods::Offer(water, {}), 1);
        Town::EndAtWrite(0);
        town.Restart();
        MaterialSync::Instance().OnTick();
        HttpPeer::Settle();
    }
    // At least three rounds must have been cut short; a purchase that went through at the first
    // try would meet the other checks without testing anything.
    CHECK(write > 3);
    CHECK(Hearts() == 500 - static_cast<int>(water.CurrentPrice));
    CHECK(CrystalStoreController::GetLeft(water) == 1);
}

TEST_CASE("quests count hearts of crystal that were bought with money") {
    const Town town;
    std::int64_t bought = 0;
    const auto quests = engine::Events::Subscribe<TaskRenewEventArgs>([&](const TaskRenewEventArgs& renew) {
        // One event can carry several conditions, so other kinds are passed over.
        for (const auto& done : renew.FireTaskConditionDtos)
            if (done.taskEnum == TaskEnums::WeeklyTotalCrystalStoreBuy) bought += done.condition;
    });
    GiftShop::Pay("1", "72");
    GiftShop::Deliver();
    engine::Events::Dispatch();
    CHECK(bought == 1);
}

TEST_CASE("hearts are free once each day of the server") {
    Town town;
    const StoreData& free = *GetData<DataStore>().FindAllSlimeTownPopStore().front();
    // Two seconds before midnight, so the next gift comes three seconds after the first and has
    // only the new date to thank.
    town.GoTo("2026-05-04 23:59:58");
    CHECK(CrystalStoreController::TakeFreeHearts(free).size() == 1);
    CHECK(CrystalStoreController::TakeFreeHearts(free).empty());
    town.GoTo("2026-05-05 00:00:01");
    CHECK(CrystalStoreController::TakeFreeHearts(free).size() == 1);
    // Replaces the time of the last gift with one that can't be read. The repair must then count
    // today's gift as taken, and still let the next day bring another.
    SlimeTownAdInfo::Change([](SlimeTownAdInfoDto& info) { info.PurchaseCrystalFreeGetTime = "yesterday"; });
    CrystalStoreController::RepairFreeHearts();
    CHECK_FALSE(CrystalStoreController::HasFreeHearts());
    town.GoTo("2026-05-06 00:00:01");
    CHECK(CrystalStoreController::HasFreeHearts());
}

TEST_CASE("the institute's weeks begin when it was built, its days with the server's") {
    Town town;
    using Store = RoyallyStoreController;
    const DRSlimeTownStore& weekly = RowOf(EnumMaterial::AdTicket, "PropsForCollege");
    const DRSlimeTownStore& daily = RowOf(EnumMaterial::GoldKey, "PropsForCollege");
    const auto counts = [&] {
        return std::pair(Store::GetRoyallyStoreExchangeNum(weekly), Store::GetRoyallyStoreExchangeNum(daily));
    };
    Store::UpdateRoyallyStoreExchange(weekly, weekly.MaxWeeklyPurchNum);
    Store::UpdateRoyallyStoreExchange(daily, 1);
    CHECK(Store::IsWeeklyPurchaseLimitReached(weekly));
    CHECK(Store::IsDailyPurchaseLimitReached(daily));
    town.GoTo("2026-05-05 00:00:01");
    CHECK(counts() == std::pair(weekly.MaxWeeklyPurchNum, 0));
    // Built on 2026-05-04 at 12:00:00, the institute begins its second week on 2026-05-11 at
    // 12:00:00. Both are Mondays, so a calendar week would have begun at midnight already, yet ten
    // seconds before noon the old count must stand.
    town.GoTo("2026-05-11 11:59:50");
    CHECK(Store::IsWeeklyPurchaseLimitReached(weekly));
    town.GoTo("2026-05-11 12:00:10");
    CHECK(counts() == std::pair(0, 0));
    Store::UpdateRoyallyStoreExchange(weekly, 1);
    CHECK(counts() == std::pair(1, 0));
}

TEST_CASE("a boost of the institute doubles idle rewards for a day, and is sold again after it") {
    Town town;
    const DRSlimeTownStore& boost = RowOf(EnumMaterial::LeaveBoxGain, "PropsForCollege");
    const auto price = static_cast<int>(boost.CurrentPrice);
    // Enough for exactly two boosts, so the balance tells how many were bought: price after one, 0
    // after two.
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdToken, 2 * price);
    // Eight hours before the fixture's noon. The usual amount is expected again a day later, which
    // needs idle gold that has stopped growing by then.
    GameInfo::Change([](GameInfoDto& game) { game.LeaveTimes = "2026-05-04 04:00:00"; });
    HttpPeer::Settle();
    const auto idleGold = [] { return LeaveBoxController::FindRewards().front().GetCount(); };
    const auto buy = [&] {  // what the player then has left
        engine::UIForm& institute = *OpenUIForm(EnumUIForm::RoyalInstitute);
        const auto rows = RoyallyStoreController::FindAllSlimeTownCollegeStore();
        // The place in the rows serves as index into the views, so both must have the same order
        // and boost must be among them.
        const auto place = std::ranges::find(rows, &boost) - rows.begin();
        Node& row = Markup::Find(institute.GetNode(), "allStore")->Get<engine::ViewList>()->Views()[place]->GetNode();
        // While a boost runs the button is inactive, so nothing is clicked and the balance comes
        // back unchanged.
        if (Markup::Find(row, "convertBtn")->Active()) {
            Markup::Find(row, "convertBtn")->Get<Button>()->Click();
            Markup::Find(GetUIForm(EnumUIForm::ExchangeDetail)->GetNode(), "buyBtn")->Get<Button>()->Click();
            HttpPeer::Settle();
        }
        engine::UIForms::CloseAll();
        return MaterialDataManager::GetMaterialCount(EnumMaterial::AdToken);
    };
    const std::int64_t usual = idleGold();
    CHECK(buy() == price);
    CHECK(idleGold() == 2 * usual);
    town.GoTo("2026-05-05 11:59:00");
    CHECK(buy() == price);
    town.GoTo("2026-05-05 12:00:01");
    CHECK(idleGold() == usual);
    CHECK(buy() == 0);
}

TEST_CASE("who fights five times as fast for good is sold no shorter or slower speed") {
    const Town town;
    const auto soldOut = [] {
        engine::UIForm& institute = *OpenUIForm(EnumUIForm::RoyalInstitute);
        const auto goods = Markup::Find(institute.GetNode(), "allStore")->Get<engine::ViewList>()->Views();
        const auto count = std::ranges::count_if(
            goods, [](const View* row) { return Markup::Find(row->GetNode(), "soldOutBtn")->Active(); });
        institute.Close();
        return count;
    };
    CHECK(soldOut() == 0);
    MemberDataManager::SetHaveSlimeTown3xSpeedGoods(true);
    CHECK(soldOut() == 1);
    MemberDataManager::SetHaveGameplay5xSpeedGoods(true);
    CHECK(soldOut() == 3);
    // The card alone must now close what the 5x flag closed; the 3x flag stays set.
    MemberDataManager::SetHaveGameplay5xSpeedGoods(false);
    GetData<DataTower>().InitServerType(2);  // where there are cards
    AdventurePrivilege.Change([](AdventurePrivilegeInfo& card) { card.SuperExpiryDate = "9999-12-31"; });
    CHECK(soldOut() == 4);  // nor the tickets that skip adverts
    GetData<DataTower>().InitServerType(1);
}
