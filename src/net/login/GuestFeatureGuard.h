// Guests play without an account, and not with others: who tries is shown the way to the settings, where they can log
// in.
//   if (GuestFeatureGuard::TryBlock(GuestRestrictedFeature::Guild)) return;
#pragma once

namespace kelvrax {

struct MemberAccountDto;

enum class GuestRestrictedFeature { WorldChat, Guild, Championship, Pvp };

class GuestFeatureGuard {
public:
    static bool IsGuest(const MemberAccountDto* account);
    static bool IsCurrentGuest();
    static bool TryBlock(GuestRestrictedFeature feature);  // true: the caller must not go on
};

}  // namespace kelvrax
