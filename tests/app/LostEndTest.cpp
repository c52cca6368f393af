/*
 * Takes the end off the player's file, or off both that and the server's, in the middle of
 * payments, and checks that no gems are missing afterwards. A test keeps an earlier state, lets
 * gems be earned or paid, ends the session, puts the earlier state back and starts again. The
 * number of gems noted beforehand is what must be there in the end.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "LostServerEnd.h"
#include "UnreliableWay.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/Trade.h"
#include "engine/record/SqlDatabase.h"
#include "net/guild/GuildApi.h"

using namespace kelvrax;

namespace {

int Gems() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
}
engine::Task<> BuyPotion(bool getsIt) {
    auto paid = co_await Wallet::Pay(EnumMaterial::gem, 900, "shop");
    REQUIRE(paid);
    if (getsIt) co_return paid.Use([] { MaterialDataManager::AddMaterialCount(4003, 1); });
    // Waits forever with the payment in hand: the gems are paid, the potion isn't given yet, and
    // the crash comes at this point.
    const engine::Completion<> never;
    co_await never;
}

// The server takes the gems itself, and the game ends before it hears so.
void FoundGuild(TestServer& server) {
    UnreliableWay way(server->Url());
    // The server gets the request and acts on it, but its answer doesn't come through.
    way.mood = UnreliableWay::LosesAnswers;
    Requests::SetBaseUrl(way.Url());
    const std::string_view path = GuildApi::CreateGuild.path;
    const GuildReqDto guild{.Name = "Night Watch", .Logo = "1_2_3", .JoinType = "free"};
    (*engine::Registry<const OpenTrades::Kind*>::Find(path))->Send(OpenTrades::Open(path, rec::ToJson(guild)));
    HttpPeer::Settle();
}

void Finish(const std::string& quest) {
    Grant reward({}, quest);
    reward.Add(EnumMaterial::gem, 1000);
    reward.Commit();
    HttpPeer::Settle();
}

}  // namespace

TEST_CASE("A crash that takes the end of the player's file takes no gems: what was paid with them comes back") {
    Launched game;
    REQUIRE(game.ComesHome());
    Finish("quest");
    const int before = Gems();
    const std::string password = engine::Deployment::Text("DatabasePassword");
    const std::string earlier = engine::SaveFolder::Get() / "earlier";
    // Taken after the reward and before any payment, so the file that comes back knows of the gems
    // but not of what was bought.
    DBComponent::File().CopyTo(earlier, password);
    engine::Routines running;
    const auto buyPotion = [&](bool getsIt) {
        running.Start(BuyPotion(getsIt));
        // Without getsIt the routine never ends, so there is nothing to wait for here, and Settle
        // sees the payment through.
        REQUIRE(Launched::Comes([&] { return running.Empty() || !getsIt; }));
        HttpPeer::Settle();
        CHECK(Gems() == before - 900);
    };
    SUBCASE("long before the crash") { buyPotion(true); }
    SUBCASE("right before it") { buyPotion(false); }
    SUBCASE("right before it, to the server") { FoundGuild(game.server); }
    SUBCASE("right before it, without asking the server first") {  // as with a ticket for an advert
        MaterialDataManager::SubtractMaterialCount(EnumMaterial::gem, 900);
        HttpPeer::Settle();
    }

    const std::string file =
        engine::SaveFolder::Get() / ("kelvrax_" + CurrentUserInfoManager::Instance().MemberNo + ".db");
    engine::App::EndSession();
    DBComponent::Close();
    std::filesystem::rename(earlier, file);
    // Needed after FoundGuild, which leaves the requests pointed at a way that no longer exists.
    game.Connect();
    game.Start();
    REQUIRE(Launched::Tap("_btnConfirm"));  // the player is told
    REQUIRE(Launched::Reaches("ProcedureHome"));
    // The potion went with the lost end of the file, so its 900 gems have to come back. One
    // without the other would be a loss or a gift.
    CHECK(MaterialDataManager::GetMaterialCount(4003) == 0);
    CHECK(Gems() == before);
    game.Start();  // it is settled, and nobody is told again
    REQUIRE(Launched::Reaches("ProcedureHome"));
    CHECK(Gems() == before);
}

TEST_CASE("A crash in a payment that takes the end of the server's file, too, takes no gems from just before") {
    Launched game;
    REQUIRE(game.ComesHome());
    Finish("quest");
    // What the server is set back to: it knows the first quest but neither the second one nor the
    // payment.
    const auto loseEnd = Remember(game.server);
    game.Connect();
    Finish("another quest");
    const int before = Gems();
    {
        UnreliableWay way(game.server->Url());
        way.mood = UnreliableWay::LosesAnswers;
        Requests::SetBaseUrl(way.Url());
        engine::Routines running;
        running.Start([]() -> engine::Task<> { co_await Wallet::Pay(EnumMaterial::gem, 900, "shop"); }());
        // Waits until the payment has been sent and its routine has given up, so that the server
        // has had the chance to book it.
        REQUIRE(Launched::Comes([&] { return way.requests > 0 && running.Empty(); }));
        engine::App::EndSession();
    }
    loseEnd();
    game.Connect();
    game.Start();
    REQUIRE(Launched::Reaches("ProcedureHome"));
    // The payment left open has to be settled first, or the count below could still change. The
    // second quest's gems are in that count, though the server had lost them.
    CHECK(Launched::Comes([] { return Collection<OpenSpendDto>::All().empty(); }));
    HttpPeer::Settle();
    CHECK(Gems() == before);
}
