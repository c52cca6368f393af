// Gifts for what a member pays within a cycle of some days.
#pragma once

#include "data/CommonConfig.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct RechargeActivityClaimAsk {
    std::int64_t cycleId = 0;
    std::int32_t configId = 0;  // the tier
    FIELDS(cycleId, configId)
};
struct RechargeActivityClaimResult {
    std::int64_t cycleId = 0;
    std::int32_t configId = 0;
    std::string rewards, uniqCode;
    FIELDS(cycleId, configId, rewards, uniqCode)
};

namespace RechargeActivityApi {

inline constexpr Endpoint<Nothing, RechargeActivityPanel> GetPanel{"/rechargeActivity/panel"};
inline constexpr Endpoint<RechargeActivityClaimAsk, RechargeActivityClaimResult> Claim{"/rechargeActivity/claim",
                                                                                       Encrypted};

}  // namespace RechargeActivityApi
}  // namespace kelvrax
