// Materials that the game server gives by itself: the tickets of each day, and what replaces goods that the game no
// longer has.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct GrantDailyAutoReq {
    bool grantFree = false;
    bool grantLifetimeRegular = false;
    std::int32_t lifetimeProductId = 0;
    std::int64_t lifetimeSince = 0;  // s; a card that was bought anew brings today's once more
    FIELDS(grantFree, grantLifetimeRegular, lifetimeProductId, lifetimeSince)
};

struct GrantAdTiacketDailyAutoReq {
    std::int32_t count = 0;
    std::string transactionId;  // of the card that gives them
    FIELDS(count, transactionId)
};

struct MiningRewardTransferReqDto {
    std::int32_t haveMining3xSpeed = 0, haveMining2xSpeed = 0;  // 1 or 0
    std::int32_t miningPickaxe = 0;
    FIELDS(haveMining3xSpeed, haveMining2xSpeed, miningPickaxe)
};

namespace MaterialRemoteApi {

// Both answer the whole balance, also when today's tickets were given already.
inline constexpr Endpoint<GrantDailyAutoReq, AssetInfoDto> GetDailyTickets{"/autoBattle/grantDaily", AsJson};
inline constexpr Endpoint<GrantAdTiacketDailyAutoReq, AssetInfoDto> GetAdventurePrivilegeDailyTickets{"/autoRefresh/ad",
                                                                                                      Encrypted, 5};

// Once for each player.
inline constexpr Endpoint<MiningRewardTransferReqDto> MiningRewardTransfer{"/transfer/miningRewardTransfer", Encrypted};
inline constexpr Endpoint<Nothing> MagicCrystalRemovalCompensation{"/transfer/magicCrystalRemovalCompensation"};
inline constexpr Endpoint<Nothing> LegacyMonthlyCardRemovalCompensation{
    "/transfer/legacyMonthlyCardRemovalCompensation"};

}  // namespace MaterialRemoteApi

}  // namespace kelvrax
