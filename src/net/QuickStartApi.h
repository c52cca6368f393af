// The sign-in at the game server, after the channel has signed the player in.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct CheckUserInfoReqDto {
    std::string uid, userName, token;  // as the channel gave them
    std::int32_t channel = 0;
    std::string channelName;
    FIELDS(uid, userName, token, channel, channelName)
};

struct CheckUserInfoRespDto {
    std::int64_t memberId = 0;
    std::string memberNo, accessToken, nickName;
    std::int32_t newFlag = 0;  // 1: this sign-in made the member
    std::string areaCode, areaName;
    std::optional<std::int64_t> endTime;  // ms; of a restriction
    std::optional<std::int64_t> gameZoneId;
    std::string gameZoneName;
    FIELDS(memberId, memberNo, accessToken, nickName, newFlag, areaCode, areaName, endTime, gameZoneId, gameZoneName)
};

inline constexpr Endpoint<CheckUserInfoReqDto, CheckUserInfoRespDto> CheckUserInfo{"/quickGame/checkUserInfo"};

}  // namespace kelvrax
