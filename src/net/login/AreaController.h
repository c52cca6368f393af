// The sign-in by area, for channels that only say who the player is: the game server finds or makes the member by the
// records of their file.
#pragma once

#include "data/player/MemberAccountDto.h"
#include "data/player/MemberInfo.h"
#include "engine/motion/Task.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct MemberLoginAreaDto {
    std::string originalUserId;
    MemberAccountDto memberAccountDto;
    MemberInfoDto memberInfoDtos;
    FIELDS(originalUserId, memberAccountDto, memberInfoDtos)
};

struct MemberAreaRespDto {
    std::int64_t memberId = 0;
    std::string areaCode, areaName, accessToken;
    std::string groupNameInterstitial;  // whom to show advertisements between battles, and whether at all
    bool showInterstitialAd = false;
    std::optional<std::int64_t> gameZoneId;
    std::string gameZoneName;
    FIELDS(memberId, areaCode, areaName, accessToken, groupNameInterstitial, showInterstitialAd, gameZoneId,
           gameZoneName)
};

struct AreaSignInEventArgs {
    MemberAreaRespDto member;
};

class AreaController {
public:
    static constexpr Endpoint<MemberLoginAreaDto, MemberAreaRespDto> QueryAndSaveMemberInfo{
        "/login/queryAndSaveMemberInfo2", Encrypted, 15};

    static engine::Task<Reply<MemberAreaRespDto>> LoginAndUpdateAreaInfo();
    static void Enter(const std::string& areaCode);  // its prices count now, and its server knows the player
};

}  // namespace kelvrax
