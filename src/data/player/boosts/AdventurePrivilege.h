// The adventure privilege card in its three tiers. It makes battles faster, and the upper two take the ads away.
#pragma once

#include "data/player/Value.h"

namespace kelvrax {

struct AdventurePrivilegeInfo {
    // Days that the tiers end on, "9999-12-31" for good; empty: not bought
    std::string NomalExpiryDate, MediumExpiryDate, SuperExpiryDate;
    std::string NomalLastClaimDate, MediumLastClaimDate, SuperLastClaimDate;
    std::string NomalOrderId, MediumOrderId, SuperOrderId;
    FIELDS(NomalExpiryDate, MediumExpiryDate, SuperExpiryDate, NomalLastClaimDate, MediumLastClaimDate,
           SuperLastClaimDate, NomalOrderId, MediumOrderId, SuperOrderId)
};
inline const Value<AdventurePrivilegeInfo> AdventurePrivilege{"bosster.adventurePrivilege.info"};

enum class EnumAdventurePrivilege { None, Nomal, Medium, Super };

EnumAdventurePrivilege GetEnumAdventurePrivilege();  // the highest one that runs

}  // namespace kelvrax
