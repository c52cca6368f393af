#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/offers/MemberRechargeApi.h"
#include "engine/base/Deployment.h"
#include "engine/device/SafeFile.h"
#include "net/GameMetadataApi.h"
#include "net/MemberDataApi.h"
#include "net/QCloudApi.h"
#include "net/guild/GuildApi.h"
#include "net/store/CNSApi.h"
#include "net/store/SubscribeRemoteApi.h"
#include "server/store/Orders.h"

using namespace kelvrax;

TEST_CASE("Archives come back as they were sent, and only to their owner") {
    TestServer server;
    TestServer::SignIn("ann");
    CHECK_FALSE(TestServer::Ask(GameMetadataApi::GetValidArchiveId));
    const GameEncryptData archive{
        .ArchiveId = "a1", .Archive = std::string(3'000'000, 'x') + "\"\\", .ExtInfo = {{"version", "5"}}};
    CHECK(*TestServer::Ask(GameMetadataApi::Push, archive) == 1);
    CHECK(*TestServer::Ask(GameMetadataApi::GetValidArchiveId) == "a1");
    const auto pulled = TestServer::Ask(GameMetadataApi::Pull, {"a1", {}});
    CHECK(pulled->Archive == archive.Archive);
    CHECK(pulled->ExtInfo == archive.ExtInfo);
    CHECK_FALSE(*TestServer::Ask(GameMetaData::Pull, {"ann", "Mi"}));
    CHECK(TestServer::Ask(GameMetaData::Push, {.userId = "ann", .channel = "Mi", .archiveZip = "zip"}));
    CHECK(*TestServer::Ask(GameMetaData::Pull, {"ann", "Mi"}) == "zip");

    const std::string key = "/gameEncryptData/7/" + std::to_string(CurrentUserInfoManager::Instance().MemberId);
    const rec::Bytes bytes(std::string("\0\xff\x80 z", 5));
    CHECK(TestServer::Ask(QCloudApi::PutObject, {key, "guessed", bytes}).Code() == 403);
    const std::string token = TestServer::Ask(QCloudApi::GetCosCredential)->sessionToken;
    CHECK_FALSE(TestServer::Ask(QCloudApi::GetObject, {key, token, {}})->bytes);
    const std::int64_t first = *TestServer::Ask(QCloudApi::PutObject, {key, token, bytes});
    CHECK(TestServer::Ask(QCloudApi::GetObject, {key, token, {}})->bytes == bytes);
    // Only who knows the copy may replace it.
    CHECK(TestServer::Ask(QCloudApi::PutObject, {key, token, bytes}).Code() == QCloudApi::Outdated);
    CHECK(*TestServer::Ask(QCloudApi::PutObject, {key, token, bytes, first}) > first);
    server->SetTime(server->Now() + std::chrono::hours(1));
    CHECK(TestServer::Ask(QCloudApi::GetObject, {key, token, {}}).Code() == 403);

    TestServer::SignIn("bob");
    CHECK(TestServer::Ask(GameMetadataApi::Pull, {"a1", {}}).Code() == 404);
    CHECK(TestServer::Ask(GameMetaData::Pull, {"ann", "Mi"}).Code() == 403);
    const std::string bobs = TestServer::Ask(QCloudApi::GetCosCredential)->sessionToken;
    CHECK(TestServer::Ask(QCloudApi::GetObject, {key, bobs, {}}).Code() == 403);
}

TEST_CASE("A paid order is named until the game has delivered it") {
    TestServer server;
    TestServer::SignIn("ann");
    CHECK(TestServer::Ask(CNSApi::GetUnDeliveredOrders)->transactionId.empty());
    const QuickOrderCallbackAsk payment{"o1", "cp1", R"({"productId":"1001"})"};
    for (int i = 0; i < 2; ++i)
        CHECK(TestServer::Ask(CNSApi::QuickOrderCallback, payment));  // stores repeat themselves
    CHECK(TestServer::Ask(CNSApi::GetUnDeliveredOrders)->productId == "1001");
    CHECK(TestServer::Ask(CNSApi::DoPurchase, {.orderId = "o1"})->productId == "1001");
    CHECK(TestServer::Ask(CNSApi::QuickOrderCallback, payment));
    CHECK(TestServer::Ask(CNSApi::GetUnDeliveredOrders)->transactionId.empty());
    CHECK(TestServer::Ask(CNSApi::DoPurchase, {.orderId = "o1"}));
}

TEST_CASE("Open orders are offered in turns, however often each was before, and a new one comes first") {
    TestServer server;
    TestServer::SignIn("ann");
    const auto pay = [](const char* order) {
        CHECK(TestServer::Ask(CNSApi::QuickOrderCallback, {order, "cp", R"({"productId":"1001"})"}));
    };
    for (const char* order : {"a", "b", "c"}) pay(order);
    server.Restart([](const std::filesystem::path& file) {
        server::State state(file, engine::Deployment::Text("DatabasePassword"));
        const std::int64_t member = CurrentUserInfoManager::Instance().MemberId;
        for (const auto& [id, offered] : {std::pair("a", 7), {"b", 0}, {"c", 3}}) {
            auto order = state.Load<server::Order>(member, "order", id);
            REQUIRE(order.paid > 0);
            order.offered = offered;
            state.Store(member, "order", order, id);
        }
    });
    std::string turns;
    const auto offer = [&] { turns += TestServer::Ask(CNSApi::GetUnDeliveredOrders)->transactionId; };
    for (int i = 0; i < 5; ++i) offer();
    pay("d");
    for (int i = 0; i < 5; ++i) offer();
    CHECK(turns == "bcabcdabcd");
}

TEST_CASE("A subscription runs on until its renewal is stopped, and each order counts once") {
    using namespace SubscribeRemoteApi;
    using std::chrono::days;
    TestServer server;
    TestServer::SignIn("ann");
    const DateTime start = server->Now();
    const SubscribeDto order{.productId = "9902", .orderId = "s1", .payFlag = "CNS"};
    const auto first = TestServer::Ask(SyncChannelSubscribe, order);
    CHECK(first->IsFirstTimeSubscribe == 1);
    CHECK(TestServer::Ask(SyncChannelSubscribe, order)->ExpiryTimeMillis == first->ExpiryTimeMillis);
    const SubscriptionAsk ask{.productId = "9902"};
    server->SetTime(start + days(10));
    CHECK(TestServer::Ask(SelectSubscribeExpirationList, ask)->at(0).expirationTime ==
          first->ExpiryTimeMillis + days(7) / std::chrono::milliseconds(1));
    CHECK(TestServer::Ask(CancelAutoSubscribe, ask));
    CHECK(TestServer::Ask(SelectSubscribeExpirationList, ask)->at(0).status == 1);
    CHECK(TestServer::Ask(RenewPurchase, ask)->status == 1);
    CHECK(TestServer::Ask(SyncRestoreSubscribe, order)->size() == 1);
    server->SetTime(start + days(15));
    CHECK(TestServer::Ask(SelectSubscribeExpirationList, ask)->empty());
    CHECK(TestServer::Ask(RestoreAutoSubscribe, ask).Code() == 404);
    CHECK(TestServer::Ask(RenewPurchase, ask).Code() == 404);
}

TEST_CASE("What was paid for outlives a crash that takes the server's file: goods to come, gifts for paying, cards") {
    TestServer server;
    TestServer::SignIn("ann");
    std::string copy;
    server.Restart([&](const auto& file) { copy = file.string() + ".copy"; });
    const auto crash = [&] {
        const std::string left = engine::SafeFile::Read(copy);
        server.Restart([&](const auto& file) {
            std::filesystem::remove(file);
            engine::SafeFile::Write(copy, left);
        });
    };
    CHECK(TestServer::Ask(CNSApi::QuickOrderCallback, {"o1", "cp1", R"({"productId":"9902"})", 6}));
    crash();
    CHECK(TestServer::Ask(CNSApi::GetUnDeliveredOrders)->transactionId == "o1");
    CHECK(TestServer::Ask(MemberRechargeApi::GetPanel)->totalCharge == 6);
    CHECK(TestServer::Ask(SubscribeRemoteApi::SyncChannelSubscribe, {.productId = "9902", .orderId = "o1"}));
    crash();
    CHECK(TestServer::Ask(SubscribeRemoteApi::SelectSubscribeExpirationList, {})->size() == 1);
}

TEST_CASE("A deleted account leaves nothing behind") {
    TestServer server;
    const auto before = TestServer::SignIn("ann");
    CHECK(TestServer::Ask(MemberDataApi::ReportFightingCapacity, {.FightingCapacity = 5}));
    CHECK(TestServer::Ask(MemberDataApi::DeleteAccount, {.googleId = "bob"}).Code() == 403);
    const std::int64_t guild = TestServer::Ask(GuildApi::RandomJoinGuild)->guildDetail->id;
    CHECK(TestServer::Ask(MemberDataApi::DeleteAccount, {.googleId = "ann"}));
    CHECK(TestServer::Ask(CNSApi::GetUnDeliveredOrders).Code() == Reply<Nothing>::NoAnswer);
    CHECK(TestServer::Ask(MemberDataApi::ExceptionReport, {.type = "DeleteDataByPlayer"}));  // the game tells of it
    const auto after = TestServer::SignIn("ann");
    CHECK(after.newFlag == 1);
    CHECK(after.memberId != before.memberId);
    const auto members = TestServer::Ask(GuildApi::GetGuildMembers, {.guildId = guild});
    for (const GuildMemberInfoDto& member : *members)
        CHECK(member.memberId != before.memberId);
}
