/*
 * Tests collecting hearts from the crystal vein, whose output depends on its level and on the time
 * since StartTime. Own stores a vein with a chosen start, Collect runs the request to the test
 * server, and the start then moves on by the time that was paid for. The server remembers what it
 * has paid, so repeated, early or lost requests must not pay twice. Requests without an answer
 * wait as open trades and are sent again later.
 */
#include "data/player/town/CrystalVein.h"

#include <doctest/doctest.h>

#include "UnreliableWay.h"
#include "data/player/Collection.h"
#include "data/player/rewards/Trade.h"
#include "data/player/town/SlimeTownService.h"
#include "engine/record/Json.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

int Hearts() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::HeartofCrystal);
}
std::int64_t Now() {
    return static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
}
// Replaces the stored vein, start included, which is how a test lets hours pass without moving the
// clock.
void Own(int level, std::int64_t since) {
    SlimeTownInfoDto vein;
    vein.SlimeTownId = SlimeTownId::CrystalVein;
    vein.TownLv = level;
    vein.TownStatus = SlimeTownStatusEnum::UNLOCK;
    vein.StartTime = since;
    MemberDataManager::SetOneSlimeTown(vein);
}
std::int64_t Start() {
    return MemberDataManager::GetSlimeTownById(SlimeTownId::CrystalVein)->StartTime;
}
engine::Task<> Take(int* hearts) {
    const int taken = co_await CrystalVein::GetCrystalOutput();
    *hearts = taken;
}
int Collect() {
    // Stays at -1 if the coroutine never gets to its result, which sets that apart from a
    // collection of 0.
    int hearts = -1;
    GiftShop::Run(Take(&hearts));
    return hearts;
}

}  // namespace

// Level 1 makes 2 hearts in 20 minutes and holds 72.
TEST_CASE("the vein pays for each stretch of time once, and for what is under way next time") {
    const GiftShop game;
    // 135 minutes at one heart for every 10 make 13 hearts; 5 minutes are left over.
    const std::int64_t begun = Now() - 2 * 3600 - 15 * 60;
    Own(1, begun);
    CHECK(CrystalVein::GetOutput().Hearts == 13);
    CHECK(Collect() == 13);
    CHECK(Hearts() == 13);
    // The start moves by the 130 minutes paid and not up to now, so the 5 minutes left over count
    // towards the next heart.
    CHECK(Start() == begun + 13 * 600);
    CHECK(Collect() == 0);

    Own(1, Now() - 30 * 3600);  // before what was paid for: the clock begins anew
    // 30 hours would make 180 hearts, well above the 72 it holds.
    CHECK(CrystalVein::GetOutput().IsFull);
    CHECK(Collect() == 0);
    CHECK(Hearts() == 13);
    // Five seconds of leeway, since the clock goes on while the request runs.
    CHECK(Start() >= Now() - 5);
}

TEST_CASE("hearts that wait are still there after an upgrade of their vein") {
    const GiftShop game;
    Own(1, Now() - 2 * 3600);
    SlimeTownService::RaiseLevel(SlimeTownId::CrystalVein);
    // Two hours at level 1 are 12 hearts. The upgrade may add to them but must not take any away.
    CHECK(Collect() >= 12);
}

TEST_CASE("a lost answer of the vein's comes later, once") {
    GiftShop game;
    UnreliableWay way(game->Url());
    // Has to come before the first collection, so that its request goes through the unreliable
    // way.
    Requests::SetBaseUrl(way.Url());
    const std::int64_t begun = Now() - 3600;
    Own(1, begun);
    // Whether the answer gets lost or the way is cut, the hearts show neither as collected nor as
    // still waiting in the vein.
    for (const auto mood : {UnreliableWay::LosesAnswers, UnreliableWay::IsCut}) {
        way.mood = mood;
        CHECK(Collect() == 0);
        CHECK(CrystalVein::GetOutput().Hearts == 0);  // they are on their way
        CHECK(Collect() == 0);
    }
    CHECK(Hearts() == 0);
    way.mood = UnreliableWay::Passes;
    // Sending twice must still pay one hour once: 6 hearts, not 12.
    for (int i = 0; i < 2; ++i) {
        OpenTrades::SendAgain();
        HttpPeer::Settle();
    }
    CHECK(Hearts() == 6);
    CHECK(Start() == begun + 3600);
    CHECK(Collection<OpenTradeDto>::All().empty());

    // An answer that was asked for twice changes nothing any more.
    const auto again = TestServer::Ask(SlimeTownApi::GetCrystalOutput, {60, begun, {}});
    // The same start gets the answer already given, 6, although 60 are asked for this time.
    CHECK(again->leftCount == 6);
}

TEST_CASE("the server gives no more than the best vein can make") {
    const GiftShop game;
    const std::int64_t hour = Now() - 3600;
    CHECK(TestServer::Ask(SlimeTownApi::GetCrystalOutput, {1'000'000, hour, {}})->leftCount <= 47);
    // One second before the start that was just paid for would overlap with it, so it is refused.
    CHECK(TestServer::Ask(SlimeTownApi::GetCrystalOutput, {5, hour - 1, {}}).Code() == SlimeTownApi::StartsTooEarly);
    TestServer::Ask(SlimeTownApi::GetCrystalOutput, {5, Now() + 86'400, {}});  // by a clock that was ahead
    // The request that started a day ahead must not move the server's mark there, or this honest
    // one would be refused for a whole day.
    CHECK(TestServer::Ask(SlimeTownApi::GetCrystalOutput, {5, hour + 1, {}}));

    const auto& town = GetData<DataSlimeTown>();
    // The server's limit is kept in its own configuration, so it is compared with the top level of
    // the game table; whoever changes one has to change the other.
    const int top = town.GetSlimeTownMaxLevel(SlimeTownId::CrystalVein);
    const SlimeTownMaterials& best = town.GetSlimeTownLevelData(SlimeTownId::CrystalVein, top)->Outputs;
    const auto known = server::Configuration::Answer("crystalStore.bestVein", {});
    CHECK(known.find(fmt::format("\"maxValue\":{}", best.maxValue)) != std::string::npos);
    CHECK(known.find(fmt::format("\"value\":{}", best.value)) != std::string::npos);
}
