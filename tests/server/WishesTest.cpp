/*
 * Saves and reads wishes for several players and moves the clock across the two hours for which
 * they are fixed. The first case asks the server directly, with the wishes as JSON text, while the
 * second goes through the shop's controller and the client's idea of server time.
 */
#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/store/HomeShopController.h"
#include "engine/record/Json.h"

using namespace kelvrax;

namespace {

Reply<WishInfoDto> Save(const std::string& wishes) {
    SaveWishAsk ask;
    ask.wishInfo = wishes;
    return TestServer::Ask(saveMemberWishInfo, ask);
}
int WishedFirst() {
    // No wishes can come as an empty text, which isn't JSON and mustn't reach the parser.
    const auto answer = TestServer::Ask(getMemberWishInfo);
    const auto wishes = answer->wishInfo.empty() ? std::vector<MemberWishEquip>()
                                                 : rec::FromJson<std::vector<MemberWishEquip>>(answer->wishInfo);
    return wishes.empty() ? 0 : wishes.front().EquipmentQualityId;
}

}  // namespace

TEST_CASE("each player has wishes of their own, which stay for two hours") {
    TestServer server;
    const DateTime noon = DateTimeUtility::Parse("2026-05-04 12:00:00");
    server->SetTime(noon);
    TestServer::SignIn("ann");
    CHECK(WishedFirst() == 0);
    // An empty list starts no wait, so the next save is taken at once and has the full 7'200'000
    // milliseconds.
    CHECK(Save("[]")->remainingTime == 0);
    CHECK(Save(R"([{"EquipWishSolt":0,"EquipmentQualityId":7}])")->remainingTime == 7'200'000);
    TestServer::SignIn("ben");
    CHECK(Save(R"([{"EquipWishSolt":0,"EquipmentQualityId":8}])"));

    TestServer::SignIn("ann");
    server->SetTime(noon + std::chrono::minutes(119));
    CHECK_FALSE(Save(R"([{"EquipWishSolt":0,"EquipmentQualityId":9}])"));
    // Taking the wishes away counts as a change too and has to wait.
    CHECK_FALSE(Save("[]"));
    CHECK(WishedFirst() == 7);
    server->SetTime(noon + std::chrono::minutes(121));
    CHECK(Save(R"([{"EquipWishSolt":0,"EquipmentQualityId":9}])"));
    CHECK(WishedFirst() == 9);
}

TEST_CASE("the wait for other wishes goes on while the device sleeps") {
    TestServer server;
    TestServer::SignIn("ann");
    ServerTimeComponent::SetServerTime(server->Now());
    const auto save = []() -> engine::Task<> {
        std::vector<MemberWishEquip> wishes{{{}, 0, 7}};
        co_await HomeShopController::SaveMemberWishInfo(std::move(wishes));
    };
    const auto saving = save().Start();
    REQUIRE(HttpPeer::WaitFor([&] { return !saving; }));
    // Leaves 200 seconds of the two hours for the request itself.
    CHECK(HomeShopController::Instance().RemainingTime() > 7'000'000);
    ServerTimeComponent::AddSleep(3 * 3600);
    CHECK(HomeShopController::Instance().RemainingTime() == 0);
    // The server time outlives this case, so the three hours of sleep have to be taken out again.
    ServerTimeComponent::Reset();
}
