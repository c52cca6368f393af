/*
 * Tells from the stored expiry dates which tiers of the card run. Each question goes through
 * ExpiryOf, which reads the stored info anew, and compares with the server's date, so a tier ends
 * without anything being cleared.
 */
#include "data/player/boosts/AdventurePrivilege.h"

#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

constexpr std::string_view ForGood = "9999-12-31";

std::string ExpiryOf(EnumAdventurePrivilege tier) {
    const AdventurePrivilegeInfo info = AdventurePrivilege.Get();
    switch (tier) {
        case EnumAdventurePrivilege::Nomal:
            return info.NomalExpiryDate;
        case EnumAdventurePrivilege::Medium:
            return info.MediumExpiryDate;
        case EnumAdventurePrivilege::Super:
            return info.SuperExpiryDate;
        default:
            return "";
    }
}

}  // namespace

bool RunsAdventurePrivilege(EnumAdventurePrivilege tier) {
    const std::string expiry = ExpiryOf(tier);
    // The end day itself no longer counts: a tier ending on 2026-12-16 runs for the last time on
    // the 15th. A date that can't be parsed doesn't run.
    DateTime end;
    return expiry == ForGood ||
           (!expiry.empty() && DateTimeUtility::TryParse(expiry, end) && ServerTimeComponent::GetServerDate() < end);
}

std::optional<DateTime> GetAdventurePrivilegeEnd(EnumAdventurePrivilege tier) {
    const std::string expiry = ExpiryOf(tier);
    if (expiry == ForGood || !RunsAdventurePrivilege(tier)) return std::nullopt;
    return DateTimeUtility::Parse(expiry);
}

EnumAdventurePrivilege GetEnumAdventurePrivilege() {
    using enum EnumAdventurePrivilege;
    // Highest first, since several tiers may run at once.
    for (const EnumAdventurePrivilege tier : {Super, Medium, Nomal})
        if (RunsAdventurePrivilege(tier)) return tier;
    return None;
}

}  // namespace kelvrax
