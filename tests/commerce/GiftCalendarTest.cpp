#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/gifts/GiftPlayer.h"
#include "net/CommonConfigApi.h"
#include "server/Calendar.h"
#include "store/GiftBagController.h"

using namespace kelvrax;

TEST_CASE("each day of twelve weeks those events are open that the calendar says, and each run begins anew") {
    const std::map<int, const char*> tracks = {{15, "growth"},    {49, "snow"},      {52, "gala.late"},
                                               {53, "gala.late"}, {54, "gala.late"}, {55, "gala.late"},
                                               {56, "relics"},    {57, "relics"}};
    GiftPlayer player;
    TestServer server;
    TestServer::SignIn("ann");
    GiftPlayer::Reach(14, 10);
    const DateTime first = DateTimeUtility::Parse("2026-01-02 12:00:00");
    std::map<int, std::set<std::int64_t>> runs;
    for (DateTime day = first; day < first + std::chrono::days(84); day += std::chrono::days(1)) {
        CAPTURE(DateTimeUtility::Format(day));
        server->SetTime(day);
        GiftPlayer::SetTime(day);
        std::optional<Reply<ConfigCompositedDto>> config;
        const auto ask = [](std::optional<Reply<ConfigCompositedDto>>* to) -> engine::Task<> {
            *to = co_await CommonConfigApi::GetConfigComposited();
        };
        ask(&config).Start();
        REQUIRE(HttpPeer::WaitFor([&] { return config.has_value(); }));
        GiftBagService::SetResetConfigs((*config)->giftRests);
        GiftBagService::ResetActs();
        const auto keyOf = [&](int activity) {
            return std::ranges::find((*config)->giftRests, activity, &GiftActivityResetConfig::ActivityId)->ResetKey;
        };
        CHECK(keyOf(28) != keyOf(29));  // the carnival's second week counts from nothing
        for (const auto& [activity, track] : tracks) {
            CAPTURE(activity);
            const auto view = GiftBagController::GetActivity(activity, true);
            CHECK(view->Enabled == server::Calendar::Get().IsOpen(track, day));
            const bool isLate = view->ActEndTs && GiftBagDataManager::Now() >= *view->ActEndTs;
            CHECK(GiftBagService::IsActActive(activity) == (view->Enabled && !isLate));
            if (view->Enabled) runs[activity].insert(*view->StartTs);
        }
    }
    CHECK(runs[15].size() == 2);
    CHECK(runs[55].size() == 2);
    CHECK(runs[57].size() == 1);
}
