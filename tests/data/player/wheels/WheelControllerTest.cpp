#include "data/player/wheels/WheelController.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/relics/Relics.h"
#include "engine/app/Scope.h"

using namespace kelvrax;

namespace {

engine::Task<> Draw(int count, LotteryReturnDto& drawn) {
    const WheelSpins spins{.WheelId = 12, .EventId = 12, .Count = count};
    drawn = co_await WheelController::LuckDraw(spins);
}

LotteryReturnDto Draw(int count) {
    LotteryReturnDto drawn;
    engine::Scope scope;
    scope.Run(Draw(count, drawn));
    return drawn;
}

}  // namespace

TEST_CASE("the tenth draw without a relic brings one") {
    const Player player;
    MaterialDataManager::AddMaterialCount(EnumMaterial::RelicScroll, 25);
    CHECK(Draw(10).RewardsDtos.size() >= 10);
    CHECK_FALSE(MemberRelics::All().empty());
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::RelicScroll) == 15);

    for (const auto& [id, counter] : std::map(Collection<MemberLotteryRecord>::All()))
        Collection<MemberLotteryRecord>::Change(
            id, [](MemberLotteryRecord& stored) { stored.GuaranteeTime = stored.GuaranteeId == 2 ? 49 : 3; });
    const LotteryReturnDto certain = Draw(1);  // a legend after 50
    REQUIRE(certain);
    int legend = 0;
    for (const auto& [id, relic] : MemberRelics::All()) legend += relic.RelicId >= 202000;
    CHECK(legend > 0);
    for (const auto& [id, counter] : Collection<MemberLotteryRecord>::All())
        CHECK(counter.GuaranteeTime == (counter.GuaranteeId == 2 ? 0 : 4));
}

TEST_CASE("who can't pay draws nothing") {
    const Player player;
    MaterialDataManager::AddMaterialCount(EnumMaterial::RelicScroll, 9);
    const LotteryReturnDto drawn = Draw(10);
    CHECK(drawn.Missing);
    CHECK_FALSE(drawn);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::RelicScroll) == 9);
}
