#include "data/player/slimes/TowerShardApi.h"

#include "data/player/GameInfo.h"
#include "framework/CrossDayComponent.h"
#include "framework/StartStep.h"
#include "framework/storage/StoreNowOrLater.h"
#include "net/Endpoint.h"

namespace kelvrax {
namespace {

struct TowerShardCycleDto {
    std::int64_t id = 0;
    std::string cycleName;
    std::int64_t startTime = 0, endTime = 0;
    std::vector<std::int32_t> slimeShardIds;
    FIELDS(id, cycleName, startTime, endTime, slimeShardIds)
};
constexpr Endpoint<Nothing, TowerShardCycleDto> GetSlimeShards{"/slimeShard/getSlimeShards"};

void Take(const TowerShardCycleDto& cycle) {
    if (GameInfo::Get().SlimeShardIds != cycle.slimeShardIds)
        StoreToShow([&] { GameInfo::Change([&](GameInfoDto& game) { game.SlimeShardIds = cycle.slimeShardIds; }); });
}

// Until there is an answer the last ones stay: a draw may be under way.
engine::Task<bool> Renew() {
    const auto cycle = co_await GetSlimeShards();
    if (cycle) Take(*cycle);
    co_return bool(cycle);
}

const StartStep shards(StartTurn::Loads, "the slimes of random shards", []() -> engine::Task<> {
    CrossDayComponent::Instance().AddCrossDayAction("random shards", [] { StartStep::Ask(Renew).Start(); });
    co_await TowerShardApi::InitRandomSsTowerShard();
});

}  // namespace

engine::Task<bool> TowerShardApi::InitRandomSsTowerShard() {
    const auto cycle = co_await GetSlimeShards();
    Take(*cycle);
    co_return !cycle->slimeShardIds.empty();
}

engine::Task<bool> TowerShardApi::CheckHasRemoteSsTowerShard() {
    if (!GameInfo::Get().SlimeShardIds.empty()) co_return true;
    co_return co_await InitRandomSsTowerShard();
}

}  // namespace kelvrax
