/*
 * Checks the welcome for a returning player: when its icon shows, what its seven days bring with
 * and without the pass, and how it fares after the clock was wrong. The tests store a CameBack
 * record, send the rewards, ask the icon whether it can unlock and then claim or read the
 * countdowns. They end by sending empty rewards, so that the next test starts without them.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "data/player/RemoteSettings.h"
#include "data/player/Value.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/app/Registry.h"
#include "events/login/LoginWeek.h"
#include "heroes/SignedIn.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/home/SpecialUnlockHandler.h"

using namespace kelvrax;
using std::chrono::days;

namespace {

struct CameBack {
    std::string ChurnAnchorTime = "2026-05-01 10:00:00";
    FIELDS(ChurnAnchorTime)
};

// Returns the gems that this claim brought, not the total, so that calls in a row can be compared.
int Welcomed() {
    constexpr int Gem = 1001;
    const int before = MaterialDataManager::GetMaterialCount(Gem);
    engine::Routines running;
    running.Start([]() -> engine::Task<> {
        const Ladder rewards = engine::Registry<LoginWeek>::Find("LordReturnLogin")->rewards();
        co_await rewards.ClaimAll();
    }());
    return MaterialDataManager::GetMaterialCount(Gem) - before;
}

void Send(const std::string& rewards) {
    RemoteGameConfigController::Apply({{"LordReturnLoginReward", rewards}});
}
// A free gift is 1 gem and a paid one 100, so a sum shows what it is made of: 300 is three paid
// gifts, 101 one day of both.
std::string Week() {
    std::string week;
    for (int day = 1; day <= 7; ++day)
        week += fmt::format(R"({}{{"id":{},"index":{},"freeReward":"1001&1","payReward":"1001&100"}})",
                            day > 1 ? "," : "[", day, day);
    return week + "]";
}

}  // namespace

TEST_CASE("Who comes back is welcomed for seven days, once the server says with what; a pass outlasts them") {
    const GiftPlayer player;
    Value<CameBack>{"lord.return.state"}.Set({});
    SpecialUnlockHandler& icon = *SpecialUnlockHandler::Of("Common", 2002);
    // Empty text, an empty list and broken JSON count as no rewards and leave the icon locked.
    for (const char* nothing : {"", "[]", "{damaged"}) {
        Send(nothing);
        CHECK(icon.CanUnlock() == false);
    }
    Send(Week());
    CHECK(icon.CanUnlock() == true);
    CHECK(Welcomed() == 1);
    GiftPlayer::Pass(days(2));
    CHECK(Welcomed() == 2);
    REQUIRE(DeliverGoodsUtility::DeliverGoods("990005", "order"));
    // The pass pays for days gone by as well: the free gifts of three days are taken already, and
    // their paid ones come now.
    CHECK(Welcomed() == 3 * 100);

    GiftPlayer::Pass(days(10));
    CHECK(icon.CanUnlock() == true);
    // Twelve days in, the seven are over, but with the pass the four days that are left can still
    // be taken, free and paid.
    CHECK(Welcomed() == 4 * 101);
    CHECK(icon.CanUnlock() == false);
    Send("");
}

TEST_CASE("A welcome that a clock ahead has begun goes on the day after it is right, with its pass") {
    const GiftPlayer player;
    Value<CameBack>{"lord.return.state"}.Set({});
    SpecialUnlockHandler& icon = *SpecialUnlockHandler::Of("Common", 2002);
    GiftPlayer::Pass(days(365));
    Send(Week());
    CHECK(icon.CanUnlock() == true);
    REQUIRE(DeliverGoodsUtility::DeliverGoods("990005", "order"));
    CHECK(Welcomed() == 101);
    GiftPlayer::Pass(days(-365));
    // After starts on the next two days the icon shows again, and a day later just one day's gifts
    // are due, not three.
    for (int start = 0; start < 2; ++start) {
        GiftPlayer::Pass(days(1));
        RunStartSteps();
    }
    CHECK(icon.CanUnlock() == true);
    GiftPlayer::Pass(days(1));
    CHECK(Welcomed() == 101);
    Send("");
}

TEST_CASE("The welcome and its pass count the seconds to the next gift and to the end") {
    const GiftPlayer player;
    Value<CameBack>{"lord.return.state"}.Set({});
    Send(Week());
    REQUIRE(SpecialUnlockHandler::Of("Common", 2002)->CanUnlock() == true);
    const auto countdown = [](const engine::UIForm& form, const char* id) {
        engine::App::Frame(0.05f);
        return form.Find<Label>(id)->Text();
    };
    engine::UIForm& week = *OpenUIForm(EnumUIForm::LordReturnLogin);
    // The last digit is left open, so a few seconds may pass between setting the clock and reading
    // the text.
    CHECK(countdown(week, "nextRewardText").starts_with("13:59:5"));
    week.Close();
    // Six days on, the seventh day runs, so the end is as near as the next gift was on the first
    // day.
    GiftPlayer::Pass(days(6));
    CHECK(countdown(*OpenUIForm(EnumUIForm::LordReturnLogin), "endsInText").starts_with("13:59:5"));
    Tap(EnumUIForm::LordReturnLogin, "btnPurchase");
    CHECK(countdown(*GetUIForm(EnumUIForm::LordReturnLoginPass), "timeText").starts_with("13:59:5"));
    engine::UIForms::CloseAll();
    Send("");
}
