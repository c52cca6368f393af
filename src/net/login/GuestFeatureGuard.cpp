/*
 * Decides whether the current account is a guest's and, if so, stops a feature with a dialog that
 * can lead to the settings. TryBlock joins the two: it asks IsCurrentGuest, starts OfferSettings
 * and returns without waiting for the player's answer.
 */
#include "net/login/GuestFeatureGuard.h"

#include "data/player/AccountDataManager.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
namespace {

const char* Prompt(GuestRestrictedFeature feature) {
    switch (feature) {
        case GuestRestrictedFeature::WorldChat:
            return "Guests cannot chat in World Chat. Please log in from Settings first.";
        case GuestRestrictedFeature::Guild:
            return "Guests cannot join a guild. Please log in from Settings first.";
        case GuestRestrictedFeature::Championship:
            return "Guests cannot join the Championship. Please log in from Settings first.";
        case GuestRestrictedFeature::Pvp:
            return "Guests cannot join PVP. Please log in from Settings first.";
    }
    return "Guests cannot use this feature. Please log in from Settings first.";
}

// Takes the text by value, because the dialog outlasts the call in TryBlock.
engine::Task<> OfferSettings(std::string why) {
    const bool goes = co_await AskPlayer("Tips", std::move(why), "OK", "Cancel", EnumUIForm::SeetingTips);
    if (goes) OpenUIForm(EnumUIForm::HomeSetting);
}

}  // namespace

bool GuestFeatureGuard::IsGuest(const MemberAccountDto* account) {
    // A guest's GuestId also stands as the GoogleUserId. No account or an empty GuestId means no
    // guest, so nothing is blocked then.
    return account && !account->GuestId.empty() && account->GuestId == account->GoogleUserId;
}

bool GuestFeatureGuard::IsCurrentGuest() {
    return IsGuest(AccountDataManager::Get());
}

bool GuestFeatureGuard::TryBlock(GuestRestrictedFeature feature) {
    if (!IsCurrentGuest()) return false;
    OfferSettings(Prompt(feature)).Start();
    return true;
}

}  // namespace kelvrax
