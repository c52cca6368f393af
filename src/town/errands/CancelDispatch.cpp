/*
 * Asks in a dialog with two buttons before a dispatch is called off, and leaves the calling off to
 * the caller's function.
 */
#include "town/errands/CancelDispatch.h"

#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"

namespace kelvrax {

void AskToCancelDispatch(std::function<void()> cancel, const std::string& expired) {
    constexpr const char* Usual = "Cancel dispatch for this quest? Canceling will reset the quest timer.";
    // The caller's function is moved into the dialog as its confirm action. "No" gets a function
    // that does nothing, so declining changes nothing.
    OpenUIForm(EnumUIForm::Disconnect, UIDialogPro{.CallConfirm = std::move(cancel),
                                                   .CallCancel = [] {},
                                                   .TextConfirm = "Yes",
                                                   .TextCancel = "No",
                                                   .TextTitle = "Cancel Dispatch",
                                                   .TextContent = expired.empty() ? Usual : expired,
                                                   .IsConnectionError = false});
}

}  // namespace kelvrax
