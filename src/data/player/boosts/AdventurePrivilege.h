// The adventure privilege card in its three tiers. It makes battles faster; the lowest brings tickets that skip adverts
// each day, and the upper two take the adverts away.
#pragma once

#include "data/player/Value.h"
#include "framework/text/DateTimeUtility.h"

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
bool RunsAdventurePrivilege(EnumAdventurePrivilege tier);
std::optional<DateTime> GetAdventurePrivilegeEnd(EnumAdventurePrivilege tier);  // none: it doesn't run, or for good

}  // namespace kelvrax
