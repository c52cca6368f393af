#include "data/player/boosts/AdventurePrivilege.h"

#include "framework/ServerTimeComponent.h"

namespace kelvrax {

EnumAdventurePrivilege GetEnumAdventurePrivilege() {
    const AdventurePrivilegeInfo info = AdventurePrivilege.Get();
    const auto runs = [today = ServerTimeComponent::GetServerDate()](const std::string& expiry) {
        DateTime end;
        return !expiry.empty() && DateTimeUtility::TryParse(expiry, end) && today < end;
    };
    if (runs(info.SuperExpiryDate)) return EnumAdventurePrivilege::Super;
    if (runs(info.MediumExpiryDate)) return EnumAdventurePrivilege::Medium;
    return runs(info.NomalExpiryDate) ? EnumAdventurePrivilege::Nomal : EnumAdventurePrivilege::None;
}

}  // namespace kelvrax
