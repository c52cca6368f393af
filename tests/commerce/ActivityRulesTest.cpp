/*
 * Plays through the rules by which offers and activities open, run out and come again. Each case
 * creates a GiftPlayer, brings it to a point in the game with Reach, and then changes one
 * condition at a time: a slime obtained, a lost battle, a purchase or the passing of time. Between
 * these steps it asks the controllers what is enabled, on sale or shown. The state behind them is
 * reached through static calls, so the steps of a case build on each other and can't be reordered.
 */
#include <doctest/doctest.h>

#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/offers/OfferRecords.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "home/popups/UnlockModelController.h"
#include "store/DeliverGoodsUtility.h"
#include "store/GiftBagController.h"
#include "ui/home/SpecialUnlockHandler.h"

using namespace kelvrax;
using namespace std::chrono_literals;
using std::chrono::days;

namespace {

// Really starts the activity, so a check on it also moves the case forward; null means that it
// could not start.
bool Begins(int activity) {
    return GiftBagService::SetActivityStarted(activity) != nullptr;
}
bool IsEnabled(int activity) {
    return GiftBagController::IsEnabled(activity);
}

}  // namespace

// Each refusal lacks one thing more: first the second slime, then the lost battle. Only with both
// does the offer begin. Here activity 6 sells slime 114 and activity 5 sells slime 115.
TEST_CASE("a new slime is offered after a lost battle, one at a time, and not to those who have it") {
    constexpr int Vulcayen = 6, Hollis = 5;
    const GiftPlayer player;
    SlimePacks::Obtain(SlimeIdEnum::Wynne);  // their packs would go first
    GiftPlayer::Reach(8, 20);
    CHECK_FALSE(IsEnabled(Vulcayen));
    SlimePacks::Obtain(SlimeIdEnum::Neprus);
    GiftBagService::ComeHome();
    CHECK_FALSE(IsEnabled(Vulcayen));
    GiftBagService::SendEvent4Unlock(GiftUnlockEventEnum::GameFail);
    CHECK(Begins(Vulcayen));
    // The running offer gives the player an entry for the slime without ownership, so code that
    // asks who has a slime must use HasSlime and not the presence of an entry.
    CHECK(MemberDataManager::GetTowerInfoById(114));  // the collection shows it
    CHECK_FALSE(MemberDataManager::HasSlime(114));

    GiftPlayer::Reach(9, 1);  // past the world, no battle has to be lost
    CHECK_FALSE(IsEnabled(Hollis));
    // The first offer is still running and holds the place; after its seven days the next one may
    // come.
    GiftPlayer::Pass(days(7));
    CHECK(IsEnabled(Hollis));
    SlimePacks::Obtain(115);
    CHECK_FALSE(IsEnabled(Hollis));
}

// No time passes in this case, so it is the obtained slime alone that ends the running offer and
// frees the place. The bag goes from one left to none without a purchase.
TEST_CASE("an offer whose slime came from elsewhere shows as bought, and makes room for the next") {
    constexpr int Vulcayen = 6, Hollis = 5;
    const GiftPlayer player;
    SlimePacks::Obtain(SlimeIdEnum::Wynne);
    SlimePacks::Obtain(SlimeIdEnum::Neprus);
    GiftPlayer::Reach(10, 1);
    REQUIRE(Begins(Vulcayen));
    CHECK(GiftBagController::GetActivity(Vulcayen)->Bags.at(0).Left() == 1);
    CHECK_FALSE(IsEnabled(Hollis));
    SlimePacks::Obtain(114);
    CHECK(GiftBagController::GetActivity(Vulcayen)->Bags.at(0).Left() == 0);
    CHECK_FALSE(GiftBagService::IsActActive(Vulcayen));
    CHECK(IsEnabled(Hollis));
}

TEST_CASE("the shard rush follows the travel package, and comes again after the next one") {
    constexpr int Relay = 7, Rush = 39;
    const GiftPlayer player;
    GiftPlayer::Reach(5, 1);
    // Stamps the change with the current server time, so the waiting times below count from the
    // latest call.
    const auto travel = [](int state) {
        MemberInfo::Change([=](MemberInfoDto& member) {
            member.TravelPackageState = state;
            member.TravelPackageUnlockDate = ServerTimeComponent::GetServerTimeStr();
        });
    };
    CHECK_FALSE(IsEnabled(Relay));
    CHECK_FALSE(IsEnabled(Rush));
    travel(1);
    CHECK_FALSE(IsEnabled(Rush));
    // One second more than three days after the travel package was unlocked, the rush can begin.
    GiftPlayer::Pass(days(3) + 1s);
    REQUIRE(Begins(Rush));
    // Its own three days are over now, and coming home settles what follows from that.
    GiftPlayer::Pass(days(3));
    GiftBagService::ComeHome();
    // Having ended is not enough for another run: the travel package must first reach state 4
    // again.
    CHECK_FALSE(GiftBagController::GetActivity(Rush)->CanRestart);
    CHECK(MemberInfo::Get().TravelPackageState == 0);        // it can unlock once more
    CHECK(MemberInfo::Get().SlimeShardsRushPackState == 1);  // also should the server end its runs
    travel(4);
    CHECK(GiftBagController::GetActivity(Rush)->CanRestart);
    // Builds the modules afresh at each call, since the answer depends on the state at that
    // moment.
    const auto isPresented = [] {
        const auto modules = UnlockModelController::FindAndRefreshUnlockModelDto();
        return UnlockModelController::Find(modules, "SlimeShardsRushPack")->PlaySpine;
    };
    // The same record is added before both looks, so only the run that HandleUnlock starts in
    // between can explain the different answers.
    MemberDataManager::AddMemberUnlockModelRecord("64");  // as it was the first time
    CHECK(isPresented());
    SpecialUnlockHandler::Of("Gift", Rush)->HandleUnlock();
    MemberDataManager::AddMemberUnlockModelRecord("64");
    CHECK(GiftBagController::GetActivity(Rush)->IsInProgress());
    CHECK_FALSE(isPresented());
}

// With the start four days ahead the hall is closed, with two days it is open. Times are in
// milliseconds, and each round replaces the whole configuration of the one before.
TEST_CASE("the gala's hall opens three days before a player's first gala") {
    constexpr int Wheel = 52;
    const GiftPlayer player;
    GiftPlayer::Reach(8, 1);
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp(), day = 86'400'000;
    for (const auto& [before, isOpen] : {std::pair(4, false), {2, true}}) {
        RemoteConfiguration::Instance().composite.emplace().giftRests = {
            {.ActivityId = Wheel, .ResetTime = now + before * day, .EndTime = now + 20 * day, .ResetKey = "7"}};
        const auto modules = UnlockModelController::FindAndRefreshUnlockModelDto();
        CHECK(UnlockModelController::Find(modules, "Anniversary")->Unlock == isOpen);
    }
}

TEST_CASE("login rewards count whole days, those for money with the free ones, and come twice") {
    constexpr int Free = 22, Paid = 23, Later = 24;
    const GiftPlayer player;
    GiftPlayer::Reach(6, 1);
    CHECK_FALSE(IsEnabled(Later));
    REQUIRE(Begins(Free));
    CHECK_FALSE(GiftBagController::GetActivity(Paid, true)->CanClaim);  // looking costs nothing, and brings nothing
    // Counts the bags that can be claimed right now.
    const auto canOpen = [](int activity) {
        return std::ranges::count(GiftBagController::GetActivity(activity)->Bags, true, &GiftBagVo::CanClaim);
    };
    // Set to midnight exactly, so the count shows that a day is worth its reward from its first
    // second.
    GiftPlayer::SetTime("2026-05-10 00:00:00");
    CHECK(canOpen(Free) == 3);
    // Bought only now, the paid rewards still open for three days at once, because they follow the
    // days of the free ones.
    GiftBagService::SetAsPreBought(Paid);
    CHECK(canOpen(Paid) == 3);
    GiftPlayer::SetTime("2026-05-15 00:00:00");
    CHECK(Begins(Later));
    // Kept to show at the end that waiting neither adds nor costs days.
    const auto laterDays = canOpen(Later);
    // The late payment starts a new week with one day open, runs the free rewards along with it
    // and puts the later week on hold.
    GiftBagService::SetAsPreBought(Paid);  // its payment took until now
    CHECK(canOpen(Paid) == 1);
    CHECK(GiftBagController::GetActivity(Free)->IsInProgress());
    CHECK(canOpen(Later) == 0);
    GiftPlayer::Pass(days(7));  // the other week has waited behind it
    CHECK_FALSE(GiftBagController::GetActivity(Free)->Enabled);
    CHECK(canOpen(Later) == laterDays);
}

// State 2 is set twice with opposite results. The difference is the visit home with state 0 in
// between, by which the new pack is already there when the old one is bought.
TEST_CASE("who had the old pack for newcomers gets the new one only if it was already there") {
    const GiftPlayer player;
    GiftPlayer::Reach(3, 1);
    const auto set = [](int state) {
        MemberInfo::Change([=](MemberInfoDto& member) { member.NewbiePackState = state; });
    };
    set(2);
    CHECK_FALSE(IsEnabled(9));
    set(0);
    GiftBagService::ComeHome();
    set(2);
    CHECK(IsEnabled(9));
}

TEST_CASE("nobody pays for a step of a chain that has begun anew meanwhile") {
    constexpr int Chain = 21;
    const GiftPlayer player;
    GiftPlayer::Reach(7, 1);
    // A copy, so the product ids of the first run are still at hand after the chain has restarted.
    const auto steps = GiftBagController::GetAndLoopStart(Chain)->Bags;
    // The third step is for sale only once the two before it are taken.
    for (const int free : {0, 1}) GiftBagDataManager::RecordPurchase(Chain, steps[free].Id, "", 1);
    CHECK(DeliverGoodsUtility::IsOnSale(steps[2].ProductId));
    GiftPlayer::Pass(days(7));
    // The restart forgets those two steps, so the third is out of reach again and its product must
    // not be sold.
    GiftBagController::GetAndLoopStart(Chain);
    CHECK_FALSE(DeliverGoodsUtility::IsOnSale(steps[2].ProductId));
}

TEST_CASE("nobody pays for the first week of login gifts once the second has its turn") {
    const GiftPlayer player;
    GiftPlayer::Reach(5, 11);
    // Brings up the free week first; the paid one, whose product is read next, goes with it.
    GiftBagController::GetActivity(22, true);
    const std::string paid = GiftBagController::GetActivity(23)->ProductId;
    CHECK(DeliverGoodsUtility::IsOnSale(paid));
    GiftPlayer::Pass(days(7));
    CHECK_FALSE(DeliverGoodsUtility::IsOnSale(paid));
    GiftBagService::SetAsPreBought(23);
    GiftPlayer::Pass(days(7));  // the page of the second week, once that is over, is one of the first again
    CHECK_FALSE(DeliverGoodsUtility::IsOnSale(paid));
}

TEST_CASE("an activity has its icon as long as it runs or something of it can be had") {
    constexpr int Runes = 1, RunesOfChoice = 21, Vulcayen = 6;
    const GiftPlayer player;
    GiftPlayer::Reach(7, 1);
    CHECK(GiftPlayer::SeesIcon("Gift", Runes));
    CHECK(GiftBagController::GetActivity(Runes)->IsInProgress());  // from when the player sees it
    // The comparison with a filled optional asks for a definite no; an empty one would fail.
    CHECK(SpecialUnlockHandler::Of("Gift", Runes)->IsDue() == std::optional(false));
    CHECK(GiftPlayer::SeesIcon("Gift", RunesOfChoice));
    GiftPlayer::Pass(days(7));
    CHECK_FALSE(GiftPlayer::SeesIcon("Gift", Runes));
    // Seven days end both, but the chain begins anew and so keeps its icon, while the other
    // activity loses it.
    CHECK(GiftPlayer::SeesIcon("Gift", RunesOfChoice));
    CHECK(GiftBagController::GetActivity(RunesOfChoice)->IsInProgress());

    SlimePacks::Obtain(SlimeIdEnum::Wynne);
    SlimePacks::Obtain(SlimeIdEnum::Neprus);
    GiftPlayer::Reach(9, 1);
    CHECK(GiftPlayer::SeesIcon("Gift", Vulcayen));
    SlimePacks::Obtain(114);
    CHECK_FALSE(GiftPlayer::SeesIcon("Gift", Vulcayen));

    constexpr int StarUp = 34, First = 3401, All = 3404;
    CHECK(GiftPlayer::SeesIcon("Gift", StarUp));
    GiftBagDataManager::RecordPurchase(StarUp, First, "", 1);
    CHECK(GiftPlayer::SeesIcon("Gift", StarUp));
    // The single bag is given back first, so that the icon's end can be put down to the bag with
    // everything alone.
    GiftBagDataManager::RefundPurchase(StarUp, First, "", 1);
    GiftBagDataManager::RecordPurchase(StarUp, All, "", 1);
    CHECK_FALSE(GiftPlayer::SeesIcon("Gift", StarUp));
}
