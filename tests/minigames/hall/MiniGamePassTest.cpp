/*
 * Buys, claims and refunds golf's passes at a server of the test's own, and compares what the
 * player holds before and after. Payments go through Pay and Deliver, claims through PassRewards,
 * refunds through PayBack. What is due depends on the run, the points and the tracks that are paid
 * for, so golf is entered and points are set before anything is claimed. Some tests move the clock
 * ahead and back, because a purchase belongs to one run and has to be found there again.
 */
#include "minigames/hall/MiniGamePass.h"

#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/PlayerWork.h"
#include "minigames/hall/GamePlayer.h"
#include "store/MyIAPManager.h"

using namespace kelvrax;

namespace {

const MiniGame& golf = MiniGame::Get("golf");

// True once the order has a record. That tells a delivered purchase from one that is paid but
// still waits, as between two runs.
bool Buy(int product, const char* order) {
    GamePlayer::Pay(order, std::to_string(product));
    GamePlayer::Deliver();
    return OrderDataManager::GetOrderRecord(order) != nullptr;
}
void ClaimAll(const MiniGame& game) {
    // The game comes in as a parameter and not as a capture: a coroutine keeps its parameters in
    // its own frame, while captures live in the lambda and go with it.
    const auto claim = [](const MiniGame* of) -> engine::Task<> { co_await PassRewards(*of).ClaimAll(); };
    GamePlayer::Run(claim(&game));
}

}  // namespace

TEST_CASE("A pass brings coins at once and then the layers that points reach; a refund takes all of it back") {
    GamePlayer player;
    GamePlayer::Enter("golf");
    // The need of the second step opens layers 1 and 2, so each track that is paid for has two
    // claims.
    MiniGameController::SetPoints(golf, PassRewards(golf).steps().at(1).need);
    CHECK(PassRewards(golf).Due().empty());  // no track is free
    // The player's own five clubs are part of the goods before, so a refund that takes too much
    // would show. With 20 from the two layers they make the 25 below.
    GamePlayer::Own(EnumMaterial::GolfClubs, 5);
    const auto before = GamePlayer::Goods();

    REQUIRE(Buy(golf.passes[0], "order 1"));
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::GolfCoins) == 100);
    CHECK(PassRewards(golf).Due().size() == 2);
    player.Restart();
    GamePlayer::AskForRuns();
    ClaimAll(golf);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::GolfClubs) == 25);
    REQUIRE(Buy(golf.passes[1], "order 2"));
    const auto ultimate = PassRewards(golf).Due();
    // Premium's two claims were taken above, so the second pass adds those of its own track alone.
    CHECK(ultimate == std::vector<Ladder::Claim>{{1, UltimateTrack}, {2, UltimateTrack}});

    for (const char* order : {"order 1", "order 2"}) GamePlayer::PayBack(order);
    CHECK(GamePlayer::Goods() == before);
    CHECK(PassRewards(golf).Due().empty());
    // The refunds have also undone the marks of the claims: a new order brings the same 20 clubs
    // again.
    REQUIRE(Buy(golf.passes[0], "order 3"));
    ClaimAll(golf);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::GolfClubs) == 25);
}

TEST_CASE("Who has paid twice for a pass has it until both payments are back") {
    const GamePlayer player;
    GamePlayer::Enter("golf");
    MiniGameController::SetPoints(golf, PassRewards(golf).steps().front().need);
    const auto before = GamePlayer::Goods();
    // Both rounds buy in alphabetical order, but the first pays back the earlier order first (a1,
    // then a2), the second the later one (b2, then b1).
    for (const auto& [first, second] : {std::pair("a1", "a2"), {"b2", "b1"}}) {
        CAPTURE(first);
        // Without the explicit type, std::min and std::max would compare the addresses of the two
        // literals and not their text.
        for (const std::string& order : {std::min<std::string>(first, second), std::max<std::string>(first, second)})
            REQUIRE(Buy(golf.passes[0], order.c_str()));
        GamePlayer::PayBack(first);
        CHECK(GetMiniGamePassPurchased(golf, PremiumTrack));
        ClaimAll(golf);
        GamePlayer::PayBack(second);
        CHECK_FALSE(GetMiniGamePassPurchased(golf, PremiumTrack));
        CHECK(GamePlayer::Goods() == before);
    }
}

TEST_CASE("A pass that is paid between two runs waits for the next one, and belongs to its game alone") {
    GamePlayer player("2026-05-04 13:00:00");  // golf is over, bingo runs
    REQUIRE(!golf.Run().IsOn());
    // The money is paid, but no record is written while golf is off; the order stays open until
    // the run of May 25.
    CHECK_FALSE(Buy(golf.passes[0], "order 1"));
    player.At("2026-05-25 12:00:00");
    MyIAPManager::Purchase(golf.passes[0]);  // who is faster than the game's next look at open orders pays nothing
    HttpPeer::Settle();
    // No form of the store opens, because order 1 is delivered in place of a second purchase.
    CHECK_FALSE(HasUIForm(EnumUIForm::TestStore));
    CHECK(OrderDataManager::GetOrderRecord("order 1"));
    CHECK(GetMiniGamePassPurchased(golf, PremiumTrack));
    CHECK_FALSE(GetMiniGamePassPurchased(golf, UltimateTrack));
    for (const char* other : {"island", "bingo", "dragon"})
        CHECK_FALSE(GetMiniGamePassPurchased(MiniGame::Get(other), PremiumTrack));
    // Golf comes every four weeks, so the run after May 25 begins on June 22.
    player.At("2026-06-22 12:00:00");  // the next run
    CHECK_FALSE(GetMiniGamePassPurchased(golf, PremiumTrack));
    player.At("2026-05-25 12:00:00");  // only the clock was ahead
    CHECK(GetMiniGamePassPurchased(golf, PremiumTrack));
    CHECK_FALSE(GetMiniGamePassPurchased(golf, UltimateTrack));
}

TEST_CASE("Within a run the layers of a pass stay, unless the server insists; what was taken stays taken") {
    const GamePlayer player;
    GamePlayer::Enter("golf");
    MiniGameController::SetPoints(golf, PassRewards(golf).steps().front().need);
    REQUIRE(Buy(golf.passes[0], "order 1"));
    ClaimAll(golf);
    const std::size_t layers = PassRewards(golf).steps().size();
    const auto change = [](bool forced) {
        Records<&MiniGameDetailInfoResp::miniGameEnum>::Change("Golf", [forced](MiniGameDetailInfoResp& config) {
            config.passRewardDto->passRewardList.push_back(
                {.id = 299, .layerNum = 16, .point = 1, .rewards1 = "1001&5"});
            // The server's list is longer in both calls; the flag decides whether the game takes
            // it over in the middle of a run.
            config.passRewardDto->forceUpdateFlag = forced;
            config.passRewardDto->forceUpdateTime = "2026-05-01";
        });
    };
    change(false);
    CHECK(PassRewards(golf).steps().size() == layers);
    change(true);
    CHECK(PassRewards(golf).steps().size() > layers);
    CHECK(PassRewards(golf).IsClaimed({1, PremiumTrack}));
    CHECK(PassRewards(golf).Due().size() == 2);
    ClaimAll(golf);
    CHECK(PassRewards(golf).Due().empty());
}

TEST_CASE("What was taken of a pass stays taken, though a clock that was ahead has paid for the next one") {
    GamePlayer player;
    GamePlayer::Enter("golf");
    MiniGameController::SetPoints(golf, PassRewards(golf).steps().at(1).need);
    REQUIRE(Buy(golf.passes[0], "order 1"));
    ClaimAll(golf);
    const auto before = GamePlayer::Goods();
    player.At("2026-05-25 12:00:00");
    REQUIRE(Buy(golf.passes[0], "order 2"));
    // Order 2 belongs to the run of May 25, so its refund must leave alone what order 1 brought on
    // May 1.
    GamePlayer::PayBack("order 2");
    CHECK(GamePlayer::Goods() == before);
    player.At("2026-05-01 12:00:00");
    GamePlayer::Enter("golf");
    MiniGameController::SetPoints(golf, PassRewards(golf).steps().at(1).need);
    CHECK(GetMiniGamePassPurchased(golf, PremiumTrack));
    CHECK(PassRewards(golf).Due().empty());
    ClaimAll(golf);
    HttpPeer::Settle();
    CHECK(GamePlayer::Goods() == before);
}

TEST_CASE("Nobody pays for a pass whose run ends while the store asks") {
    GamePlayer player("2026-05-03 23:59:00");
    REQUIRE(golf.Run().IsOn());
    MyIAPManager::Purchase(golf.passes[0]);
    REQUIRE(HasUIForm(EnumUIForm::TestStore));
    player.At("2026-05-25 00:00:00");
    // Three weeks after golf's next start it is another game's week, so golf is off when the store
    // gets its answer.
    player.At("2026-06-15 00:00:00");
    REQUIRE_FALSE(golf.Run().IsOn());
    GetUIForm(EnumUIForm::TestStore)->Find<Button>("btnConfirm")->Click();
    HttpPeer::Settle();
    CHECK(HasUIForm(EnumUIForm::UITip));
    CHECK(GamePlayer::Ask(CNSApi::GetUnDeliveredOrders)->transactionId.empty());
}

TEST_CASE("What a pass has brought and nobody claimed comes after its run, once; a refund takes that, too") {
    GamePlayer player;
    const auto before = GamePlayer::Goods();
    PlayerWork::Start();
    const auto noted = [] { PlayerWork::Run({10, 10}); };
    const auto give = []() -> engine::Task<> { co_await BoughtPass::GiveUnclaimed(); };
    GamePlayer::Enter("golf");
    MiniGameController::SetPoints(golf, PassRewards(golf).steps().front().need);
    REQUIRE(Buy(golf.passes[0], "order 1"));
    noted();
    ClaimAll(golf);
    const auto claimed = GamePlayer::Goods();
    // Layer 2 is reached now and stays unclaimed. While the run lasts that isn't left over, since
    // the player can still take it.
    MiniGameController::SetPoints(golf, PassRewards(golf).steps().at(1).need);
    noted();
    CHECK_FALSE(BoughtPass::HasUnclaimed());
    player.At("2026-05-25 12:00:00");  // the next run
    noted();
    REQUIRE(BoughtPass::HasUnclaimed());
    GamePlayer::Run(give());
    const auto given = GamePlayer::Goods();
    CHECK(given != claimed);
    GamePlayer::Run(give());
    CHECK(GamePlayer::Goods() == given);
    // One refund covers both the layer that was claimed by hand and the one that was given after
    // the run.
    GamePlayer::PayBack("order 1");
    CHECK(GamePlayer::Goods() == before);
}
