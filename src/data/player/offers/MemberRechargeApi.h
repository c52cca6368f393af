// Gifts for what a newcomer has paid in all: tiers, each of which is taken once.
#pragma once

#include "data/CommonConfig.h"
#include "net/Endpoint.h"

namespace kelvrax {

enum TopUpStatus { TopUpStatusNotDone = 10, TopUpStatusCanClaim = 20, TopUpStatusClaimed = 30 };

struct RechargeMemberPanelResp {
    double totalCharge = 0;  // yuan
    std::vector<RechargeActivityItemDto> itemList;
    FIELDS(totalCharge, itemList)
};

struct RechargeMemberClaimReqDto {
    std::vector<std::int64_t> configIdList;
    std::string chosen;  // where the rewards leave something open; the server only keeps it
    FIELDS(configIdList, chosen)
};
struct RechargeMemberClaimRespDto : RechargeMemberPanelResp {
    std::int32_t code = 0;  // another one: nothing is given
    std::vector<std::int64_t> configIdList;
    FIELDS_AFTER(RechargeMemberPanelResp, code, configIdList)
};

namespace MemberRechargeApi {

inline constexpr Endpoint<Nothing, RechargeMemberPanelResp> GetPanel{"/memberRecharge/panel"};
inline constexpr Endpoint<RechargeMemberClaimReqDto, RechargeMemberClaimRespDto> Claim{"/memberRecharge/claim",
                                                                                       Encrypted};

}  // namespace MemberRechargeApi
}  // namespace kelvrax
