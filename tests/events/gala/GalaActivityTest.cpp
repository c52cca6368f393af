/*
 * Follows seasonal events over their end and into their next start by moving the time of a
 * GalaGuest and then looking at pages, icons, purchases and points. Where a test needs a second
 * activity beside the guest's own, it adds runs for it to the remote configuration and to
 * GiftBagService before the time moves. Later checks build on the state that earlier steps left,
 * so their order counts.
 */
#include <doctest/doctest.h>

#include "data/player/Value.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/wheels/WheelController.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "events/gala/GalaGuest.h"
#include "home/popups/UnlockModelController.h"
#include "ui/home/SpecialUnlockHandler.h"

using namespace kelvrax;
using namespace std::chrono_literals;

TEST_CASE("when the pumpkin gala ends, its page goes on as the exchange, which stays a while longer") {
    constexpr int Gala = 43, Exchange = 44;
    GalaGuest player(Gala);
    auto runs = RemoteConfiguration::Instance().composite->giftRests;
    // A copy of the first run with another id and three times the closing delay, so the exchange
    // has the gala's start but closes later.
    GiftActivityResetConfig exchange = runs.front();
    exchange.ActivityId = Exchange;
    exchange.DelayCloseTime *= 3;
    runs.push_back(exchange);
    RemoteConfiguration::Instance().composite->giftRests = runs;
    GiftBagService::SetResetConfigs(runs);

    OpenUIForm(EnumUIForm::GalaActivity);
    GalaGuest::Frames();
    CHECK(GalaGuest::In(EnumUIForm::GalaActivity, "TaskView").Active());
    CHECK(Value<int>{"gala.activity.wheelId."}.Get() == WheelController::Info(10).WheelId);  // it stays the player's
    // The page stays open over the gala's end: it has to swap the task view for the exchange, not
    // close or report a disconnect.
    GalaGuest::GoOn(15 * 24h + 1h);
    REQUIRE(HasUIForm(EnumUIForm::GalaActivity));
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
    CHECK_FALSE(GalaGuest::In(EnumUIForm::GalaActivity, "TaskView").Active());
    CHECK(GalaGuest::In(EnumUIForm::GalaActivity, "ExchangeView").Active());
    // Looked up by the gala's id, though the page shows the exchange by now.
    SpecialUnlockHandler& icon = *SpecialUnlockHandler::Of("Gift", Gala);
    CHECK(icon.IsShown());
    GalaGuest::Pass(48h);
    CHECK_FALSE(icon.IsShown());
}

TEST_CASE("what the carnival's second week brought can be claimed for a day after it, also by who saw it begin") {
    constexpr int Carnival = 28, SecondWeek = 29;
    GalaGuest player(SecondWeek);
    GalaGuest::SetTime("2026-05-11 00:00:00");
    GalaGuest::Begin(SecondWeek, "8");
    // Two weeks and the day for claiming make 15 days from May 11. At 23:00 on May 25 the icon is
    // still there, an hour later it is gone. It is looked up by the first week's id, though the
    // second week is what began.
    GalaGuest::Pass(14 * 24h + 23h);
    CHECK(GalaGuest::SeesIcon("Gift", Carnival));
    GalaGuest::Pass(1h);
    CHECK_FALSE(GalaGuest::SeesIcon("Gift", Carnival));
}

TEST_CASE("the carnival and the pumpkin gala begin anew on their day, also while the server doesn't answer") {
    for (const int activity : {28, 29, 43, 44}) {
        CAPTURE(activity);
        const GalaGuest player(activity);
        Runs::Find(fmt::format("gift.{}", activity));
        // With 0 there are no points to follow, and only the purchases are checked.
        const int points = GetData<DataSettingGiftBagLoader>().GetActivityById(activity)->ActiveNumId;
        if (points) MaterialDataManager::SetMaterialCount(points, 40);
        GiftBagDataManager::RecordPurchase(activity, 1, "", 1);
        GalaGuest::GoOn(60 * 24h);
        // The new start has to wipe both the old purchase and the 40 points.
        GiftBagService::SetActivityStarted(activity);
        CHECK(GiftBagDataManager::GetByActId(activity)->Purchase.empty());
        if (points) CHECK(GalaGuest::Count(points) == 0);

        // These points come after the new start; if ResetActs wiped once more, the 10 would be 0.
        if (points) MaterialDataManager::SetMaterialCount(points, 10);
        GiftBagService::ResetActs();  // the server has answered
        if (points) CHECK(GalaGuest::Count(points) == 10);
    }
}

TEST_CASE("home presents each anniversary once, and its events open along with it") {
    constexpr int Fireworks = 54, Island = 55;
    const GalaGuest guest(Fireworks);
    auto runs = RemoteConfiguration::Instance().composite->giftRests;
    // The count is taken before the loop because each pass appends to runs; with size() read anew
    // it would never end. Two runs become four, each with a twin for Island.
    for (std::size_t i = 0, count = runs.size(); i < count; ++i) runs.emplace_back(runs[i]).ActivityId = Island;
    RemoteConfiguration::Instance().composite->giftRests = runs;
    GiftBagService::SetResetConfigs(runs);
    const auto presented = [] {
        std::vector<std::string> names;
        for (const UnlockModelDto& module : UnlockModelController::FindAndRefreshUnlockModelDto())
            if (module.PlaySpine && module.ModelEnum.starts_with("Anniversary")) names.push_back(module.ModelEnum);
        return names;
    };
    // The fireworks are unlocked as well, but only the anniversary itself is presented.
    CHECK(presented() == std::vector<std::string>{"Anniversary"});
    CHECK(MemberDataManager::IsUnlocked("AnniversaryFirework"));

    UnlockModelController::Unlock(*GetData<DataSettingUnlockModel>().GetUnlockModelByName("Anniversary"));
    GalaGuest::GoOn(60 * 24h);  // the next one
    // Now the fireworks' module is the one presented, and the island opens along with it without
    // being listed.
    CHECK(presented() == std::vector<std::string>{"AnniversaryFirework"});
    CHECK(MemberDataManager::IsUnlocked("AnniversaryIsland"));
}
