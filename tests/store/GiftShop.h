// A player who buys gifts with real money, and whose game may end at any moment.
#pragma once

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/player/MemberCoins.h"
#include "data/player/Worlds.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "data/player/gifts/GiftBagDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/GameTables.h"
#include "framework/ServerTimeComponent.h"
#include "net/channel/DesktopChannel.h"
#include "net/store/CNSApi.h"
#include "store/DeliverGoodsUtility.h"
#include "store/QuickPayManager.h"
#include "store/RefundManager.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/ExchangeConfirm.h"

// Pay stores a paid order on the server, Deliver makes the game look for such orders and hand out
// their goods, PayBack refunds one. Goods and CheckDeliveredOnce compare what the player has
// between these steps.
struct GiftShop : TestServer, PlayerFile {
    GiftShop() {
        LoadGameTables();
        SignIn("ann");
        for (int world = 1; world <= 14; ++world) {
            kelvrax::MemberDataManager::UnLockWorld(world);
            kelvrax::MemberDataManager::SetMaxMave(world, 40);
        }
    }
    ~GiftShop() {
        kelvrax::engine::UIForms::CloseAll();
        // The time is shared by all cases, and many of them move it.
        kelvrax::ServerTimeComponent::Reset();
    }

    static void Pay(const std::string& order, const std::string& product, const std::string& chosen = "") {
        using namespace kelvrax;
        CHECK(Ask(CNSApi::QuickOrderCallback, {order, "cp", rec::ToJson(QuickOrderInfoDto{product, chosen}), 6}));
    }
    static void Deliver() { Run(kelvrax::CNSController::CheckUnDeliveredOrders()); }
    static void PayBack(const std::string& order) {
        kelvrax::DesktopChannel::Refund(order);
        // The refund has to have reached the server before the game asks for refunds, or it would
        // find none.
        CHECK(HttpPeer::WaitFor([] { return kelvrax::engine::Http::Running() == 0; }));
        Run(kelvrax::RefundManager::InitRefundOrder());
    }
    // Runs a task until it ends or no request is under way. The second matters for tasks that wait
    // for the player, at a form or an advert: they go on after this returns.
    static void Run(kelvrax::engine::Task<> task) {
        const auto running = std::move(task).Start();
        if (!HttpPeer::WaitFor([&] { return !running || kelvrax::engine::Http::Running() == 0; })) FAIL("no answer");
        if (running || kelvrax::engine::Http::Running()) HttpPeer::Settle();
    }
    static bool Takes(const kelvrax::ExchangeOffer& offer, int count) {
        // Stays false if the exchange gives nothing, and also if the task is still waiting when
        // Run returns.
        bool done = false;
        Run(Take(offer, count, &done));
        return done;
    }
    void Restart() {
        kelvrax::engine::UIForms::CloseAll();
        SignIn("ann");
        Reopen();
    }

    // The game ends with the n-th write from now on, and all that belongs to it is as it was. 0: it goes on.
    static void EndAtWrite(int n) {
        auto& file = kelvrax::DBComponent::File();
        // The counter and its triggers are made by the call with 1 and stay in the file; later
        // calls just set the number. A series therefore has to begin with 1.
        if (n == 1) {
            file.Run("CREATE TABLE IF NOT EXISTS writesLeft (n INTEGER)");
            file.Run("INSERT INTO writesLeft VALUES (0)");
            // Tables made later get no triggers, so the collections have to exist before the first
            // call.
            for (const std::string& table : kelvrax::DBComponent::QueryVesselSystemCols()) {
                // A trigger on the counter's own table would be set off by the counting itself.
                if (table == "writesLeft") continue;
                // Each row written lowers n, and the one that brings it to 0 is aborted: with n =
                // 3 two pass and the third fails. The abort also undoes that last lowering, so the
                // next write fails too unless a rollback has restored a higher n. Starting from 0
                // the number goes to -1 and below and never stops a write.
                for (const char* write : {"INSERT", "UPDATE", "DELETE"})
                    file.Run(fmt::format(
                        "CREATE TRIGGER \"end{0}{1}\" BEFORE {0} ON \"{1}\" BEGIN UPDATE writesLeft SET n = n - 1; "
                        "SELECT RAISE(ABORT, 'the game has ended') WHERE (SELECT n FROM writesLeft) = 0; END",
                        write, table));
            }
        }
        file.Run(fmt::format("UPDATE writesLeft SET n = {}", n));
    }

    // Paid, and the game ends with each of the writes in turn: everything comes once, and a refund takes it back.
    void CheckDeliveredOnce(const std::string& product, const std::string& chosen, const std::function<int()>& left) {
        const auto before = Goods();
        const int leftBefore = left();
        Pay("1", product, chosen);
        int write = 0;
        // Each round lets the game end one write later, until the order is recorded. The check at
        // the top shows that a broken delivery has left nothing behind.
        while (!kelvrax::OrderDataManager::GetOrderRecord("1")) {
            CHECK(Goods() == before);
            Restart();
            EndAtWrite(++write);
            Deliver();
            REQUIRE(write < 200);
        }
        EndAtWrite(0);
        // The writes were really counted and stopped; a delivery that got through at once would
        // prove nothing.
        CHECK(write > 3);
        const auto after = Goods();
        CHECK(after != before);
        Restart();
        // Further looks for orders, after another restart, must not bring the goods again.
        for (int i = 0; i < 2; ++i) Deliver();
        CHECK(Goods() == after);
        CHECK(left() == leftBefore - 1);
        PayBack("1");
        CHECK(Goods() == before);
        CHECK(left() == leftBefore);
    }

    // What the player has.
    static std::map<std::string, std::int64_t> Goods() {
        using namespace kelvrax;
        std::map<std::string, std::int64_t> goods;
        for (const auto& [id, material] : Collection<MaterialDto>::All())
            if (material.count != 0) goods[fmt::format("material {}", material.materialId)] = material.count;
        if (const auto runes = Collection<MemberInscriptionDo>::All().size())
            goods["runes"] = static_cast<std::int64_t>(runes);
        for (const TowerDataDto* slime : MemberDataManager::GetAllTowerInfo())
            if (slime->Unlock) goods[fmt::format("slime {}", slime->TowerId)] = 1;
        if (const auto coins = MemberDataManager::GetMemberCoin()) goods["coins"] = coins;
        return goods;
    }

private:
    // The offer is taken by value because the coroutine's frame has to keep it while the exchange
    // waits.
    static kelvrax::engine::Task<> Take(kelvrax::ExchangeOffer offer, int count, bool* done) {
        const auto given = co_await offer.Exchange(count);
        *done = given.has_value();
    }
};
