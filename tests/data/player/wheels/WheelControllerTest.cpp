#include "data/player/wheels/WheelController.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/relics/Relics.h"
#include "data/tables/wheels/DataSettingWheel.h"
#include "engine/app/Scope.h"
#include "framework/ServerTimeComponent.h"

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

TEST_CASE("the server says when a limited chest is open and what it holds, and its page adds up") {
    const Player player;
    const std::int64_t day = 86'400'000, open = DateTimeUtility::Parse("2026-05-07").time_since_epoch().count();
    GetData<DataSettingWheel>().LoadRemoteConfig(
        {{.wheelId = 5, .status = 1, .startMs = open, .endMs = open + 4 * day}},
        {{.id = 56, .randomRewards = "1071105&1&Equip#1071205&1&Equip"}});
    for (const auto& [after, isOpen] : {std::pair(-1, false), {0, true}, {3, true}, {4, false}}) {
        ServerTimeComponent::SetServerTime(DateTime(std::chrono::milliseconds(open + after * day)));
        CHECK(WheelController::Info(5).Enabled == isOpen);
    }
    ServerTimeComponent::SetServerTime(DateTime(std::chrono::milliseconds(open)));
    CHECK(WheelController::Info(5).ObtainsAfter == std::map<int, int>{{53, 10}, {56, 40}});

    const RewardProbabilityPageVo page = WheelController::GetProbabilityPageData(5);
    REQUIRE(page.RewardGroups.size() == 5);
    CHECK(page.RewardGroups[0].EquipQuality == EquipmentQualityEnum::LEGEND);
    CHECK(page.RewardGroups[0].SuperEnum == EquipSuperEnum::S);
    CHECK(page.RewardGroups[0].Items.size() == 2);
    float total = 0;
    for (const RewardGroupVo& group : page.RewardGroups) {
        float items = 0;
        for (const RewardProbItemVo& item : group.Items) items += item.Probability;
        CHECK(items == doctest::Approx(group.GroupProbability));
        total += items;
    }
    CHECK(total == doctest::Approx(100));
    ServerTimeComponent::Reset();
}
