// Rankings of the players.
#include "net/RankApi.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

std::optional<LeaderBoardDataItemDto> CapabilitiesRank(Caller& caller, const RankAsk&) {
    if (!caller.Has("fightingCapacity")) return std::nullopt;
    const auto own = caller.Load<double>("fightingCapacity");
    LeaderBoardDataItemDto place{.rankId = 1};
    for (const auto& [member, capacity] : caller.AllState().OfEverybody<double>("fightingCapacity"))
        if (capacity > own) ++place.rankId;
    place.memberId = std::to_string(caller.Member().id);
    place.name = caller.Member().nickName;
    place.condition = own;
    return place;
}

// Dungeons are ranked by the players' snapshots, and the next one brings the capped difficulty.
Nothing ResetDungeonRank(Caller&, const DungeonRankAsk&) {
    return {};
}

const Serve resetDungeonRank(ResetErrorDungeonsRankData, ResetDungeonRank);
const Serve capabilitiesRank(GetCapabilitiesRank, CapabilitiesRank);

}  // namespace
}  // namespace kelvrax::server
