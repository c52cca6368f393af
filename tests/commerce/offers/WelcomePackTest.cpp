/*
 * Feeds a pack's configuration and its cycles into the remote configuration and checks when the
 * pack begins, what it holds and when it ends. Offer() replaces what the server is said to have
 * sent and reports it as loaded, then Pack() reads the resulting activity. What a pack held when
 * it began stays with it, and an order keeps its own contents, so later offers change neither. The
 * tests rely on the order of steps: slimes are made known and a configuration is offered before a
 * pack can be enabled.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "commerce/offers/LimitedFirstGiftPackConfigKeys.h"
#include "commerce/offers/LimitedFirstGiftPackController.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/record/Json.h"
#include "framework/CrossDayComponent.h"
#include "heroes/SignedIn.h"
#include "net/RemoteConfiguration.h"
#include "store/GiftBagController.h"
#include "store/GiftGrants.h"
#include "store/GiftShop.h"

using namespace kelvrax;
using Controller = LimitedFirstGiftPackController;
using Keys = LimitedFirstGiftPackConfigKeys;
using std::chrono::days;

namespace {

// Rewards are written as id&count and joined by #, so tier1 is "4002&1#1001&5" by default: one of
// 4002 and five of 1001.
Keys::Config Welcome(const std::string& gems = "1001&5") {
    return {.slimeTowerId = SlimeIdEnum::Wynne,
            .tier1 = "4002&1#" + gems,
            .tier2 = "4002&2",
            .tier3 = "4000&3",
            .tier1Multiple = 500,
            .tier2Multiple = 500,
            .tier3Multiple = 500,
            .buyAllMultiple = 600};
}
void Offer(const Keys::Config& config, std::vector<GiftActivityResetConfig> cycles = {}) {
    auto& composite = RemoteConfiguration::Instance().composite;
    // Starts from an empty composite, so that neither rules nor cycles of an earlier offer remain.
    composite.emplace();
    composite->gameConfigs = {{"LimitedFirstGiftPackCNS", rec::ToJson(config)}};
    composite->giftRests = std::move(cycles);
    Controller::OnRemoteConfigLoaded();
}
void KnowSlimes() {
    MemberDataManager::AddMemberUnlockModelRecord("8");
}
// Gives a copy of the activity as it is at this call, also while it's disabled, so a test must
// call it again after each change.
GiftActivityVo Pack() {
    return *GiftBagController::GetActivity(Controller::ActivityId, true);
}
// Writes the purchase straight into the records, without an order. It's filed under the Time of
// the running cycle, so that record must exist already.
void Buy(int bag) {
    GiftBagDataManager::RecordPurchase(Controller::ActivityId, bag, GiftBagDataManager::GetByActId(2001)->Time, 1);
}
GiftActivityResetConfig CycleFrom(std::int64_t start, const char* key) {
    return {.ActivityId = Controller::ActivityId, .ResetTime = start, .EndTime = start + 10 * DayMs, .ResetKey = key};
}

}  // namespace

TEST_CASE("the welcome pack waits for slimes and the server, and stays for a week as it was then") {
    const GiftPlayer player;
    CHECK_FALSE(Pack().Enabled);
    KnowSlimes();
    CHECK_FALSE(Pack().Enabled);
    Offer(Welcome());
    REQUIRE(Pack().Enabled);
    // The pack has begun, so the larger gift must not reach it: its two rewards still add up to 1
    // + 5 = 6.
    Offer(Welcome("1001&500"));
    CHECK(Pack().Find(200101)->Rewards.back().GetCount() + Pack().Find(200101)->Rewards.front().GetCount() == 6);
    const auto all = Pack().Find(Controller::BuyAllBagId)->Rewards;
    // The bag for everything merges equal ids over the tiers. 4002 comes once in tier1 and twice
    // in tier2, which makes one reward of 3 beside 1001 and 4000.
    REQUIRE(all.size() == 3);
    CHECK(std::ranges::find(all, 4002, &RewardsDto::Id)->GetCount() == 3);
    GiftPlayer::Pass(days(7));
    CHECK_FALSE(Pack().Enabled);
}

TEST_CASE("a new welcome pack comes with each cycle of the server's, for who has emptied or outlived theirs") {
    const GiftPlayer player;
    KnowSlimes();
    Offer(Welcome());
    Pack();
    const std::int64_t now = GiftBagDataManager::Now();
    const auto cycleNow = [] { return GiftBagDataManager::GetByActId(Controller::ActivityId)->Time; };
    // This cycle is already open, but it has to wait while the first pack still runs.
    Offer(Welcome(), {CycleFrom(now, "1")});
    CHECK(cycleNow() == "first");
    GiftActivityResetConfig brief = CycleFrom(now, "brief");  // it's for those who begin with it
    brief.Days = 1;
    GiftBagService::SetResetConfigs({brief});
    GiftPlayer::Pass(days(2));
    CHECK(GiftBagService::IsActActive(Controller::ActivityId));
    // Buying each tier empties the pack before its week is over, which lets the waiting cycle
    // begin.
    for (const int bag : Controller::TierBagIds) Buy(bag);
    CHECK_FALSE(Pack().Enabled);
    Offer(Welcome(), {CycleFrom(now, "1")});
    CHECK(cycleNow() == "1");
    CHECK(Pack().PurchaseCount == 0);
    Buy(Controller::BuyAllBagId);
    Offer(Welcome(), {CycleFrom(now, "1")});
    CHECK_FALSE(Pack().Enabled);  // each is for once
    // Day 13 by now: cycle 1 ended on day 10, and cycle 2 runs from day 11 to day 21. The pack
    // ends with its cycle, at day 21.
    GiftPlayer::Pass(days(11));
    Offer(Welcome(), {CycleFrom(now, "1"), CycleFrom(now + 11 * DayMs, "2")});
    CHECK(cycleNow() == "2");
    CHECK(*Pack().ActEndTs == now + 21 * DayMs);
}

TEST_CASE("a new welcome pack also comes to who stays in the game, as soon as the server has it") {
    SignedIn player;
    // The server and the player each have a clock, and both must tell the same time.
    const auto go = [&](const char* time) {
        player.server->SetTime(DateTimeUtility::Parse(time));
        GiftPlayer::SetTime(time);
    };
    go("2026-12-29 12:00:00");
    RunStartSteps();
    KnowSlimes();
    REQUIRE(Pack().Enabled);
    go("2027-01-07 12:00:00");
    CHECK_FALSE(Pack().Enabled);
    // Update() runs once on the old day, so that the call after midnight has a change of day to
    // notice.
    CrossDayComponent::Instance().Update();
    go("2027-01-08 00:00:06");
    CrossDayComponent::Instance().Update();
    CHECK(SignedIn::Comes([] { return Pack().Enabled; }));
}

TEST_CASE("an unsound welcome pack is never offered") {
    const GiftPlayer player;
    // The unspoilt configuration has to pass, or the refusals below would prove nothing. Each
    // fault is then applied to a new copy, so that one fault alone decides.
    CHECK(Keys::ValidateConfig(Welcome()));
    const std::function<void(Keys::Config&)> faults[] = {
        [](auto& config) { config.slimeTowerId = 0; },      [](auto& config) { config.tier2 = ""; },
        [](auto& config) { config.tier3 = "999999999&1"; }, [](auto& config) { config.buyAllMultiple = 0; },
        [](auto& config) { config.topRank = 3; },           [](auto& config) { config.minClientVersion = "99"; },
    };
    for (const auto& spoil : faults) {
        Keys::Config config = Welcome();
        spoil(config);
        CAPTURE(rec::ToJson(config));
        CHECK_FALSE(Keys::ValidateConfig(config));
    }
    // Parts are compared as numbers and a part left out counts as 0, so 1.10.0 is above 1.9 and
    // 1.2 equals 1.2.0. A negative part or five parts are refused, though they would be lower; a
    // blank sets no limit.
    for (const auto& [version, least, isAllowed] : {std::tuple("1.2", "1.2.0", true),
                                                    {"1.10.0", "1.9", true},
                                                    {"1.2", "1.2.1", false},
                                                    {"1.2", "1.-1", false},
                                                    {"1.2", "1.0.0.0.0", false},
                                                    {"1.2", " ", true}})
        CHECK(Keys::IsClientVersionAllowed(version, least) == isAllowed);
}

TEST_CASE("a welcome pack comes once, wherever the game ends meanwhile, and a refund takes it back") {
    GiftShop shop;
    KnowSlimes();
    Offer(Welcome());
    const std::string product = Pack().Find(200102)->ProductId;
    GiftShop::Pay("0", product);  // makes the collections
    GiftShop::Deliver();
    GiftShop::PayBack("0");
    shop.CheckDeliveredOnce(product, "", [] { return Pack().Find(200102)->Left(); });
}

TEST_CASE("who has paid for a welcome pack gets what was in it, also when the next one has begun meanwhile") {
    const GiftShop shop;
    KnowSlimes();
    Offer(Welcome());
    const std::string product = Pack().Find(200102)->ProductId;
    // The order carries the contents of this moment, two of 4002. They must be delivered although
    // tier2 holds 4003 by then, and without using up the purchase of the new pack.
    GiftShop::Pay("1", product, GiftGrants::OrderOf(*GiftBags::Find(200102), {}));
    GiftPlayer::Pass(days(8));
    Keys::Config next = Welcome();
    next.tier2 = "4003&7";
    Offer(next, {CycleFrom(GiftBagDataManager::Now(), "2")});
    const auto before = GiftShop::Goods();
    GiftShop::Deliver();
    CHECK(MaterialDataManager::GetMaterialCount(4002) == 2);
    CHECK(MaterialDataManager::GetMaterialCount(4003) == 0);
    CHECK(Pack().Find(200102)->Left() == 1);
    GiftShop::PayBack("1");
    CHECK(GiftShop::Goods() == before);
}

TEST_CASE("a welcome pack opens without its rules, however the last one was left") {
    const GiftShop shop;
    KnowSlimes();
    Offer(Welcome());
    for (int time = 0; time < 2; ++time) {
        auto& form = *OpenUIForm(Pack().FormId);
        CHECK_FALSE(form.Find<Button>("btnRuleMask")->GetNode().Active());
        // Leaves the rules open when the form closes, so the second round shows that a new opening
        // hides them again.
        Tap(form.GetNode(), "btnRule");
        form.Close();
        SignedIn::Frames(20);
    }
}

TEST_CASE("on its last day a welcome pack counts the seconds") {
    const GiftShop shop;
    KnowSlimes();
    Offer(Welcome());
    const std::int64_t end = *Pack().ActEndTs;
    ServerTimeComponent::SetServerTime(DateTime{std::chrono::milliseconds(end) - std::chrono::hours(5)});
    const engine::UIForm& form = *OpenUIForm(Pack().FormId);
    SignedIn::Frames();
    // The frames take a little time off the five hours, so the last digit of the seconds is left
    // open.
    CHECK(form.Find<Label>("timeText")->Text().starts_with("04:59:5"));
}
