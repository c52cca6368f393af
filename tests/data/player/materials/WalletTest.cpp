/*
 * Plays gains, payments and balance fetches against a test server whose connection can be cut,
 * delayed or made to lose answers, then compares what the game shows with what the server holds.
 * The Player fixture ties together the server, that connection and the player's file, while Buy
 * and BuyKey pay through Wallet in coroutines that the tests wait for. Changes not yet confirmed
 * stay in the collections of AssetChangeHisDto and OpenSpendDto, so a test lets these run empty
 * before it trusts a comparison of both sides.
 */
#include "data/player/materials/Wallet.h"

#include <doctest/doctest.h>

#include <random>

#include "PlayerFile.h"
#include "TestServer.h"
#include "UnreliableWay.h"
#include "data/player/AccountDataManager.h"
#include "data/player/Collection.h"
#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/Grant.h"
#include "data/tables/GameTables.h"
#include "engine/app/Events.h"
#include "net/archive/ArchiveRestore.h"

using namespace kelvrax;
using namespace kelvrax::EnumMaterial;

namespace {

// The members are built in the order of their declaration: way takes its address from server_, so
// server_ must stay above it. That is why the public member sits between two private sections.
class Player {
public:
    Player() {
        LoadGameTables();
        TestServer::SignIn("ann");
        // Restart assigns this copy back after ending the session, so it has to be taken after the
        // sign-in.
        user_ = CurrentUserInfoManager::Instance();
        Requests::SetBaseUrl(way.Url());
        MaterialDataManager::InitMaterial();
    }

    // Stands for closing and starting the game: the user is put back before the file is reopened
    // and the materials are initialised from it. Pass false when the session was already ended by
    // the caller and something has been set up since that must survive.
    void Restart(bool endsSession = true) {
        if (endsSession) engine::Session::End();
        CurrentUserInfoManager::Instance() = user_;
        file_.Reopen();
        MaterialDataManager::InitMaterial();
    }
    // Until the server has confirmed everything.
    bool Settle() {
        way.mood = UnreliableWay::Passes;
        // Polls until both collections of unconfirmed changes are empty and returns whether that
        // happened. Every 20th poll ticks MaterialSync, so changes whose first sending failed get
        // another attempt. A change that the server keeps refusing would make this fail.
        return HttpPeer::WaitFor([ticks = 0]() mutable {
            if (++ticks % 20 == 0) MaterialSync::Instance().OnTick();
            return Collection<AssetChangeHisDto>::All().empty() && Collection<OpenSpendDto>::All().empty();
        });
    }
    std::int64_t OnTheServer(int material) {
        // Asks for a single material, so its balance is the first entry of the answer. A missing
        // entry throws in at() instead of passing as zero.
        const auto balances =
            TestServer::Ask(MaterialRemoteApi::Gets, {"7", {MaterialDataManager::AssetCode(material)}});
        return balances->at(0).leftCount;
    }

private:
    TestServer server_;

public:
    UnreliableWay way{server_->Url()};

private:
    PlayerFile file_;
    CurrentUserInfoManager user_;
};

int Gems() {
    return MaterialDataManager::GetMaterialCount(gem);
}

// Pays and buys nothing or `work`; waits for the outcome: 0, or why it came to nothing.
int Buy(int material, std::int64_t amount, const std::function<void()>& work) {
    // Declared before routines, as are buy and the parameters, so the pointers handed to the
    // coroutine stay valid until routines is destroyed, even when the REQUIRE below throws.
    std::optional<int> outcome;
    const auto buy = [](int of, std::int64_t count, const std::function<void()>* goods,
                        std::optional<int>* result) -> engine::Task<> {
        auto paid = co_await Wallet::Pay(of, count, "test");
        const int code = paid.Code();
        // With an empty function the payment succeeds but is never used; it is then destroyed at
        // the end of the coroutine, and the amount has to go back. The code was read before, so
        // the caller still sees 0 in that case.
        if (paid && *goods) paid.Use(*goods);
        *result = code;
    };
    engine::Routines routines;
    routines.Start(buy(material, amount, &work, &outcome));
    REQUIRE(HttpPeer::WaitFor([&] { return outcome.has_value(); }));
    return *outcome;
}

using Ledger = std::map<int, std::int64_t>;  // what callers were told

// Writes to the ledger only after Use has returned. If the routine is dropped while it waits for
// Pay, or Use throws, the ledger stays as it was, which is what the player should then find.
engine::Task<> BuyKey(int gems, Ledger* ledger) {
    auto paid = co_await Wallet::Pay(gem, gems, "key");
    if (!paid) co_return;
    paid.Use([] { MaterialDataManager::AddMaterialCount(SilverKey, 1); });
    (*ledger)[gem] -= gems;
    ++(*ledger)[SilverKey];
}

}  // namespace

TEST_CASE("gains of what the server keeps count at once, and reach it once, whatever happens to its answers") {
    Player player;
    player.way.mood = UnreliableWay::IsCut;
    MaterialDataManager::AddMaterialCount(gem, 100, {}, "quest.1");
    CHECK(Gems() == 100);
    // The gain hasn't reached the server, so after the restart the 100 can only come from the
    // player's file.
    player.Restart();
    CHECK(Gems() == 100);
    player.way.mood = UnreliableWay::LosesAnswers;
    MaterialDataManager::AddMaterialCount(gem, 20);
    CHECK(HttpPeer::WaitFor([&] { return player.way.requests >= 3; }));
    CHECK(Gems() == 120);
    CHECK(player.Settle());
    CHECK(Gems() == 120);
    CHECK(player.OnTheServer(gem) == 120);
    // Repeats the code "quest.1" of the first gain. After settling, the balance is 120 and not
    // 220, because the server counts a code once.
    MaterialDataManager::AddMaterialCount(gem, 100, {}, "quest.1");  // the server knows this one
    CHECK(player.Settle());
    CHECK(Gems() == 120);
}

TEST_CASE("gains that a page has begun to send reach the server, though the page closes meanwhile") {
    Player player;
    player.way.mood = UnreliableWay::IsCut;
    MaterialDataManager::AddMaterialCount(gem, 100);
    HttpPeer::Settle();
    player.way.mood = UnreliableWay::Passes;
    const auto pay = []() -> engine::Task<> { co_await MaterialSync::Instance().SendGains(gem); };
    {
        // The block destroys page right after the start, and with it the coroutine that awaits
        // SendGains. The sending itself has to go on and clear the stored change.
        engine::Routines page;
        page.Start(pay());
    }
    CHECK(HttpPeer::WaitFor([] { return !MaterialSync::Instance().IsSynchronizing(); }));
    CHECK(Collection<AssetChangeHisDto>::All().empty());
    CHECK(player.OnTheServer(gem) == 100);
}

TEST_CASE("gains that a page sends don't overtake the news that the player's file is of another moment") {
    Player player;
    MaterialDataManager::AddMaterialCount(gem, 100);
    CHECK(player.Settle());
    player.way.mood = UnreliableWay::IsCut;
    // FollowFile is called in a transaction while the connection is cut, so its news is still
    // waiting when the gain of 5 joins it. Both sides must end at 100 + 5 = 105, with the 5
    // neither lost nor counted twice.
    DBComponent::Transaction([] { MaterialSync::FollowFile(); });
    MaterialDataManager::AddMaterialCount(gem, 5);
    HttpPeer::Settle();
    player.way.mood = UnreliableWay::Passes;
    engine::Routines page;
    const auto pay = []() -> engine::Task<> { co_await MaterialSync::Instance().SendGains(gem); };
    page.Start(pay());
    REQUIRE(HttpPeer::WaitFor([&] { return page.Empty(); }));
    MaterialSync::Instance().OnTick();
    HttpPeer::Settle();
    CHECK(Gems() == 105);
    CHECK(player.OnTheServer(gem) == 105);
}

TEST_CASE("a change that the server refuses holds up no other, and none is sent twice for it") {
    Player player;
    DBComponent::Transaction([] {
        Collection<AssetChangeHisDto>::Add({});  // as damage might leave it
        for (int i = 0; i < 31; ++i) MaterialDataManager::AddMaterialCount(gem, 10);
    });
    // Waits for the second request so that the gain of 5 arrives while the refused batch is still
    // being split.
    CHECK(HttpPeer::WaitFor([&] { return player.way.requests >= 2; }));  // all were refused, now half of them
    MaterialDataManager::AddMaterialCount(gem, 5);
    // The refused empty change remains stored, so the goal is a size of 1. Player::Settle waits
    // for an empty collection and would not succeed here.
    CHECK(HttpPeer::WaitFor([] { return Collection<AssetChangeHisDto>::All().size() == 1; }));
    HttpPeer::Settle();
    // The batch holds 32 changes, the empty one and 31 gains. It is refused once, then the half
    // with the bad change is split again: 16, 8, 4, 2, 1, which makes five rounds of two requests.
    // The last request carries the gain of 5, so there are 12 in all, and 31 * 10 + 5 = 315 gems.
    CHECK(player.way.requests == 1 + 2 * 5 + 1);
    CHECK(Gems() == 315);
    CHECK(player.OnTheServer(gem) == 315);
}

TEST_CASE("what a payment buys is stored with it, or the amount goes back") {
    Player player;
    MaterialDataManager::AddMaterialCount(gem, 100);
    CHECK(player.Settle());
    int bought = 0;
    const auto goods = [&] { ++bought; };
    const int asked = player.way.requests;
    CHECK(Buy(gem, 101, goods) != 0);
    // 101 gems are more than the 100 on hand, so the payment is turned down without asking the
    // server.
    CHECK(player.way.requests == asked);
    CHECK(Buy(gem, 30, goods) == 0);
    CHECK(Gems() == 70);

    CHECK(Buy(gem, 30, nullptr) == 0);  // paid, and then something else went wrong
    CHECK(player.Settle());
    CHECK(Gems() == 70);
    player.way.mood = UnreliableWay::LosesAnswers;
    // The server may have taken the 30 although no answer came, so the goods are withheld and the
    // amount stays deducted: 70 - 30 = 40. Settling after the restart brings it back to 70 on both
    // sides, and bought stays at 1 from the one payment that was used.
    CHECK(Buy(gem, 30, goods) == Reply<Nothing>::NoAnswer);
    CHECK(Gems() == 40);  // until it is certain
    player.Restart();
    CHECK(player.Settle());
    CHECK(Gems() == 70);
    CHECK(player.OnTheServer(gem) == 70);
    CHECK(bought == 1);
}

TEST_CASE("what was gained a moment ago can be spent, also when the server hasn't heard of it") {
    Player player;
    player.way.mood = UnreliableWay::IsCut;
    MaterialDataManager::AddMaterialCount(gem, 100);
    HttpPeer::Settle();
    player.way.mood = UnreliableWay::Passes;
    // The server has not yet heard of the 100 gems, so the gain has to reach it before the payment
    // can be accepted. The second purchase repeats this with a gain that was just started: 100 -
    // 60 + 10 - 50 = 0.
    CHECK(Buy(gem, 60, [] {}) == 0);
    MaterialDataManager::AddMaterialCount(gem, 10);
    CHECK(Buy(gem, 50, [] {}) == 0);  // its gain is still under way
    CHECK(player.Settle());
    CHECK(Gems() == 0);
    CHECK(player.OnTheServer(gem) == 0);
}

TEST_CASE("coins and what the device keeps are paid when the goods are stored") {
    Player player;
    MemberDataManager::AddMemberCoin(50);
    // A new player starts with one SilverKey, so the 2 bought here make 3: a price of 4 is refused
    // and a price of 3 leaves none.
    CHECK(MaterialDataManager::GetMaterialCount(SilverKey) == 1);
    CHECK(Buy(gold, 20, [] { MaterialDataManager::AddMaterialCount(SilverKey, 2); }) == 0);
    CHECK(Buy(SilverKey, 4, [] {}) != 0);
    CHECK(Buy(SilverKey, 3, [] {}) == 0);
    CHECK(MemberDataManager::GetMemberCoin() == 30);
    CHECK(MaterialDataManager::GetMaterialCount(SilverKey) == 0);
    CHECK(MaterialDataManager::SubtractMaterialCount(SilverKey, 2) == 2);
    // Neither gold nor SilverKey involves the server, so all of this works without a single
    // request.
    CHECK(player.way.requests == 0);
}

TEST_CASE("a watched ad costs one of today's tickets first") {
    const Player player;
    CHECK_FALSE(MaterialDataManager::HasAdTicketMaterial());
    MaterialDataManager::AddMaterialCount(AdTicket, 2);
    MaterialDataManager::AddMaterialCount(AdTicketDaily, 1);
    CHECK(MaterialDataManager::GetAllAdTicketMaterialCountStr() == "3");
    for (const int left : {2, 1, 0}) {
        MaterialDataManager::SubtractOneAdTicketMaterialCount({});
        // The one daily ticket goes in the first round, and the two others pay for the next
        // rounds. The total therefore falls 3, 2, 1, 0 while the daily count is 0 from the first
        // round on.
        CHECK(MaterialDataManager::GetMaterialCount(AdTicketDaily) == 0);
        CHECK(MaterialDataManager::GetAllAdTicketMaterialCount() == left);
    }
}

TEST_CASE("screens hear of a material once, after everything is stored") {
    const Player player;
    // Delivers what the fixture's setup may have queued, so that heard begins with the changes
    // made below.
    engine::Events::Dispatch();
    std::string heard;
    const auto subscription =
        engine::Events::Subscribe<MaterialChangedEventArgs>([&](const MaterialChangedEventArgs& event) {
            heard += fmt::format("{}:{} ", event.MaterialId, event.TotalCount);
        });
    DBComponent::Transaction([] {
        for (int i = 0; i < 3; ++i) MaterialDataManager::AddMaterialCount(GoldKey, 2);
        // Dispatching inside the transaction must deliver nothing, since the changes could still
        // be undone.
        engine::Events::Dispatch();
    });
    CHECK_THROWS(DBComponent::Transaction([] {
        MaterialDataManager::AddMaterialCount(GoldKey, 2);
        throw std::runtime_error("on purpose");
    }));
    engine::Events::Dispatch();
    // One event with the final total of 3 * 2 = 6 is heard. Separate events would give 2, 4 and 6,
    // and a leak from the transaction that was rolled back would add an 8.
    CHECK(heard == "4002:6 ");
}

TEST_CASE("an answer that comes twice confirms only what it was for") {
    Player player;
    // The delay keeps both requests for the same gain under way together, so the second answer
    // arrives after the first has already confirmed it.
    player.way.delay = 200;
    engine::Routines routines;
    MaterialDataManager::AddMaterialCount(gem, 10);
    routines.Start(MaterialSync::Instance().SendGains(gem));  // the same once more
    REQUIRE(HttpPeer::WaitFor([] { return Collection<AssetChangeHisDto>::All().empty(); }));
    MaterialDataManager::AddMaterialCount(gem, 5);
    // Two requests carried the gain of 10, and the third carries the 5. Cutting the connection now
    // leaves the 5 unconfirmed, and the late second answer for the 10 must not clear it.
    REQUIRE(HttpPeer::WaitFor([&] { return player.way.requests == 3; }));
    player.way.mood = UnreliableWay::IsCut;
    HttpPeer::Settle();
    player.way.delay = 0;
    CHECK(Gems() == 15);
    CHECK(player.Settle());
    CHECK(player.OnTheServer(gem) == 15);
}

TEST_CASE("who may not pay sees why") {
    Player player;
    MaterialDataManager::AddMaterialCount(gem, 100);
    CHECK(player.Settle());
    // Spends 90 gems on the server without telling the game, which goes on believing in 100. The
    // payment of 60 therefore gets as far as the server, is refused there, and leaves the game
    // with the true balance of 10.
    CHECK(TestServer::Ask(MaterialRemoteApi::ChangeMaterials, ToChange(gem, -90, "elsewhere")));
    CHECK(Buy(gem, 60, [] {}) > 0);
    CHECK(Gems() == 10);
}

TEST_CASE("an answer that doesn't tell the balance is as good") {
    Player player;
    MaterialDataManager::AddMaterialCount(gem, 100);
    CHECK(player.Settle());
    // This peer accepts every request but gives no balance, so the game has to work out its own:
    // 100 - 30 = 70, then 10 paid and returned, then 5 gained, which makes 75. TestServer takes no
    // part from here on, so only the game's side is checked.
    const HttpPeer brief([](const std::string&) { return HttpPeer::Ok(R"({"code":0,"data":null})"); });
    Requests::SetBaseUrl(brief.Url());
    CHECK(Buy(gem, 30, [] {}) == 0);
    CHECK(Gems() == 70);
    CHECK(Buy(gem, 10, nullptr) == 0);
    MaterialDataManager::AddMaterialCount(gem, 5);
    CHECK(player.Settle());
    CHECK(Gems() == 75);
}

TEST_CASE("who owes coins can still take what costs nothing") {
    const Player player;
    MemberDataManager::SubtractMemberCoin(5);
    // The balance is -5, which is less than 0, so a plain comparison of balance and price would
    // refuse even a price of 0.
    CHECK(Buy(gold, 0, [] {}) == 0);
    CHECK(Buy(gold, 1, [] {}) != 0);
}

TEST_CASE("a payment goes back when what it bought is undone with more around it") {
    Player player;
    MaterialDataManager::AddMaterialCount(gem, 100);
    CHECK(player.Settle());
    const auto buyInVain = []() -> engine::Task<> {
        auto paid = co_await Wallet::Pay(gem, 30, "test");
        // Use succeeds by itself, but the exception undoes the transaction around it.
        // DoSaveInTrans reports this by returning false, and the payment must then count as
        // unused, so the 30 gems return to the server's balance.
        const auto work = [&] {
            paid.Use([] {});
            throw std::runtime_error("on purpose");
        };
        CHECK_FALSE(DBComponent::DoSaveInTrans(work));
    };
    engine::Routines routines;
    routines.Start(buyInVain());
    REQUIRE(HttpPeer::WaitFor([&] { return routines.Empty(); }));
    CHECK(player.Settle());
    CHECK(player.OnTheServer(gem) == 100);
}

TEST_CASE("a payment that is still held at logout waits for the player's return") {
    struct Shop : engine::Singleton<Shop> {
        std::optional<Payment> held;
    };
    Player player;
    MaterialDataManager::AddMaterialCount(gem, 100);
    CHECK(player.Settle());
    // Tries both orders of creation for the singleton that holds the payment and those that the
    // materials need, because the payment must survive the end of the session whichever was made
    // first.
    for (const bool shopIsOlder : {true, false}) {
        CAPTURE(shopIsOlder);
        // Ended here and not within Restart, so that Shop can be created before the materials are
        // initialised. Restart(false) then leaves that Shop in place.
        engine::Session::End();
        if (shopIsOlder) Shop::Instance();
        player.Restart(false);
        const auto pay = []() -> engine::Task<> {
            auto paid = co_await Wallet::Pay(gem, 30, "test");
            Shop::Instance().held = std::move(paid);
        };
        engine::Routines routines;
        routines.Start(pay());
        REQUIRE(HttpPeer::WaitFor([&] { return routines.Empty(); }));
        // Ends the session while Shop still holds the payment. It was neither used nor given up
        // before, so the 30 gems have to come back after the return.
        player.Restart();
        CHECK(player.Settle());
        CHECK(Gems() == 100);
    }
}

TEST_CASE("balances that were asked for earlier don't replace newer ones, and the same ones store nothing") {
    Player player;
    MaterialDataManager::AddMaterialCount(gem, 100);
    CHECK(player.Settle());
    // Starts a request for balances, runs meanwhile before waiting for the answer, and so lets a
    // test change a balance while an older one is on its way.
    const auto fetch = [](const std::function<void()>& meanwhile) {
        engine::Routines routines;
        const auto ask = []() -> engine::Task<> {
            std::vector<int> materials{gem, ArenaTicket};
            co_await MaterialSync::Instance().FetchRemoteMaterial(materials);
        };
        routines.Start(ask());
        meanwhile();
        REQUIRE(HttpPeer::WaitFor([&] { return routines.Empty(); }));
    };
    CHECK(PlayerFile::VersionsRaisedBy([&] { fetch([] {}); }) == 0);
    // The answer under way still says 100, and must not replace the 120 set after the question was
    // sent.
    fetch([] { MaterialDataManager::SetMaterialCount(gem, AssetInfoDto{"mt.1001", 120, 120, 9, {}}); });
    CHECK(Gems() == 120);
    fetch([] {});  // the server has lost some of its file, and takes over what the player's knows
    CHECK(Gems() == 120);
    CHECK(player.OnTheServer(gem) == 120);
}

TEST_CASE("what the server has given counts as soon as it answers again") {
    Player player;
    // The server already holds 30 GuildCoin under the code "task" before the game's grant brings
    // the same material, amount and code.
    TestServer::Ask(MaterialRemoteApi::ChangeMaterials, ToChange(GuildCoin, 30, "task"));
    player.way.mood = UnreliableWay::LosesAnswers;
    const int before = player.way.requests;
    Grant grant({}, "task");
    grant.Add(GuildCoin, 30);
    grant.Commit();
    // Waiting for a new request as well as for quiet matters: without the count, the condition
    // could already hold before the grant was sent.
    REQUIRE(HttpPeer::WaitFor([&] { return player.way.requests > before && !engine::Http::Running(); }));
    CHECK(MaterialDataManager::GetMaterialCount(GuildCoin) == 0);
    player.way.mood = UnreliableWay::Passes;
    MaterialSync::Instance().OnTick();
    CHECK(HttpPeer::WaitFor([] { return MaterialDataManager::GetMaterialCount(GuildCoin) == 30; }));
}

TEST_CASE(
    "nothing is lost or doubled in a long game with restarts, old saves, failures and a server that comes and goes") {
    Player player;
    // The fixed seed repeats the same rolls in each run. The remainder is used because the
    // standard fixes the output of mt19937 but not that of its distributions.
    std::mt19937 chance(7);
    const auto roll = [&](int below) { return static_cast<int>(chance() % static_cast<unsigned>(below)); };
    // Holds what the player should own, beginning with the SilverKey that a new player has. It
    // changes only when a call has reported success, and is compared with the real balances at the
    // end.
    Ledger ledger = {{SilverKey, 1}};
    AccountDataManager::Change([](MemberAccountDto& account) { account.GoogleUserId = "ann"; });
    OriginalGameData save = AssembleDataUtil::Assemble();
    Ledger saved = ledger;
    int steps = 0;
    for (; steps < 400; ++steps) {
        const int count = 1 + roll(50);
        // The step number makes each code unique, also after an old save was restored, so the
        // server can't take a new grant for a repeated one. Most branches drop the grant without
        // committing it.
        Grant grant({}, fmt::format("step{}", steps));
        grant.Add(gem, count);
        grant.Add(gold, 10 * count);
        grant.Add(GoldKey, 1);
        grant.Add(gem, 1);  // by the same code
        switch (roll(12)) {
            case 0:
                player.way.mood = static_cast<UnreliableWay::Mood>(roll(3));
                break;
            case 1:
                player.Restart();
                break;
            case 2:
                MaterialSync::Instance().OnTick();
                break;
            case 3:
                // Anything but 0 leaves the ledger alone, so a payment with an unknown outcome
                // must in the end be returned in full.
                if (Buy(gem, count, [&] { MaterialDataManager::AddMaterialCount(SilverKey, 1); }) == 0) {
                    ledger[gem] -= count;
                    ++ledger[SilverKey];
                }
                break;
            case 4:
                // Paid without goods, so the ledger must not change whatever the result.
                Buy(gem, count, nullptr);
                break;
            case 5:
                if (Buy(gold, count, [] {}) == 0) ledger[gold] -= count;
                break;
            case 6:
                grant.With([] { throw std::runtime_error("on purpose"); });
                CHECK_THROWS(grant.Commit());
                break;
            case 7: {  // several at once, and perhaps the player leaves meanwhile
                engine::Routines buyers;
                for (int i = 0; i < 3; ++i) buyers.Start(BuyKey(count + i, &ledger));
                const bool stays = roll(2) == 0;
                // Waits for all three buyers, or gives up after at most ten polls if the player
                // leaves. Restart then runs while payments may still be open, and the buyers are
                // dropped at the end of the block.
                HttpPeer::WaitFor(
                    [&, turns = roll(10)]() mutable { return buyers.Empty() || (!stays && --turns < 0); });
                if (!stays) player.Restart();
                break;
            }
            case 8:
                if (roll(3) != 0) break;
                // The save and the ledger are copied together, so that a later restore has the
                // matching expectation.
                save = AssembleDataUtil::Assemble();
                saved = ledger;
                break;
            case 9:  // both sides go back to that moment
                if (roll(3) != 0) break;
                // Lets the traffic come to rest first, so that no request from before the restore
                // is still under way when both sides go back.
                HttpPeer::Settle();
                CHECK(ArchiveRestore::PullGooglePlayGameDataCallback4Trans(save, 1));
                ledger = saved;
                player.Restart();
                break;
            default:
                grant.Commit();
                // The grant holds gems twice, count and 1 more under the same code, and both have
                // to arrive.
                ledger[gem] += count + 1;
                ledger[gold] += 10 * count;
                ++ledger[GoldKey];
        }
        // Lets up to four polls pass without a result, so that steps begin at varying stages of
        // the traffic left by earlier ones.
        HttpPeer::WaitFor([turns = roll(5)]() mutable { return --turns < 0; });
    }
    CHECK(player.Settle());
    for (const auto& [material, count] : ledger) {
        CAPTURE(material);
        // Wallet::Balance is used since the ledger also holds gold and keys. The server is asked
        // only about materials that it keeps.
        CHECK(Wallet::Balance(material) == count);
        if (MaterialDataManager::IsRemote(material)) CHECK(player.OnTheServer(material) == count);
    }
    MESSAGE("steps: ", steps, ", gems at the end: ", ledger[gem]);
}
