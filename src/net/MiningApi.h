// What the game server knows of the mine: how deep everybody has dug, and which chests on the way were opened.
#pragma once

#include "framework/ColorTools.h"
#include "net/Endpoint.h"
#include "net/PlayerCard.h"

namespace kelvrax {

// A step down, and the payment that opened the way.
struct DeepRewardChangeDto {
    std::string assetCode, uniqueCode;
    std::int64_t deepBefore = 0, deepAfter = 0, createTime = 0;
    FIELDS(assetCode, uniqueCode, deepBefore, deepAfter, createTime)
};
struct DeepReqDto {
    std::int64_t deep = 0;
    std::optional<std::vector<DeepRewardChangeDto>> list;
    FIELDS(deep, list)
};
struct DeepRespDto {
    enum Result { Accepted, Claimed, Refused };  // Claimed: before
    static constexpr const char* Behind = "RANK_ERROR";

    std::int32_t result = Accepted;
    std::string errCode;  // Behind: the server knows of no such depth
    FIELDS(result, errCode)
};
inline constexpr Endpoint<DeepReqDto, DeepRespDto> ReportDeep{"/miningDeep/reportDeep", Encrypted, 5};
inline constexpr Endpoint<DeepReqDto, DeepRespDto> ReceiveDeepReward{"/miningDeep/receiveReward", Encrypted, 10};

struct MiningRankItemDto {
    std::int32_t RankId = -1;  // below 0: none
    std::string MemberId, Avatar, Country;
    std::int64_t ConditionLong = 0;  // metres
    std::string GuildName, GuildLogo, Name, Server;
    std::optional<std::int32_t> SlimeId, ArtifactId, SlimeSkin, CurrentAvatarFrameId, NickColor;
    std::optional<std::int64_t> CurrentAvatarFrameExpiredTime, NickExpiredTime;
    FIELDS(RankId, MemberId, Avatar, Country, ConditionLong, GuildName, GuildLogo, Name, Server, SlimeId, ArtifactId,
           SlimeSkin, CurrentAvatarFrameId, NickColor, CurrentAvatarFrameExpiredTime, NickExpiredTime)

    PlayerCard ToPlayerCard() const {
        return {.memberId = std::atoll(MemberId.c_str()),
                .name = Name,
                .countryCode = Country,
                .guildName = GuildName,
                .guildLogo = GuildLogo,
                .head = HeadOf(Avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime),
                .nickColor = ColorTools::NickColorNow(NickColor, NickExpiredTime)};
    }
};
struct MiningRankDto {
    std::vector<MiningRankItemDto> MiningDeep;
    std::optional<MiningRankItemDto> MiningDeepOwn;
    FIELDS(MiningDeep, MiningDeepOwn)
};
struct MiningRankAsk {
    std::string channel;
    FIELDS(channel)
};
inline constexpr Endpoint<MiningRankAsk, MiningRankDto> GetMiningRank{"/miningDeepRank/getRank", AsForm, 5};

}  // namespace kelvrax
