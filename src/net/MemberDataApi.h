// What the game tells the server about the player, for rankings and for the profiles that others see.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct UpdateFightingCapacityDto {
    double FightingCapacity = 0;
    std::string GoogleUserId, Channel;
    FIELDS(FightingCapacity, GoogleUserId, Channel)
};

struct DeleteMemberAsk {
    std::string googleId, token, channel;
    FIELDS(googleId, token, channel)
};

struct ExceptionReportAsk {
    std::string googleUserId, channel, type, content;
    FIELDS(googleUserId, channel, type, content)
};

// Of all that ToData sends: how far the player has come in the dragon's lair and in the mine
struct PlayerFbmRecord {
    std::int64_t FbmDifficulty = 0;
    FIELDS(FbmDifficulty)
};
struct PlayerDeepRecord {
    std::int64_t MiningDeep = 0;
    FIELDS(MiningDeep)
};

namespace MemberDataApi {

inline constexpr Route ToData{"/conver/convermemberdataV3", Packed, 10, "/api"};  // takes a MemberConverData
inline constexpr Endpoint<UpdateFightingCapacityDto> ReportFightingCapacity{"/conver/converFightingCapacity", Encrypted,
                                                                            5, "/api"};
inline constexpr Endpoint<DeleteMemberAsk> DeleteAccount{"/conver/deletemember"};
inline constexpr Endpoint<ExceptionReportAsk> ExceptionReport{"/abnormal/report", AsForm, 10, "/api"};

}  // namespace MemberDataApi

}  // namespace kelvrax
