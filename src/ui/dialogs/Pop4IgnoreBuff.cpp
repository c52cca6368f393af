/*
 * Passes the question about the fountain's buff to AskPlayer, with SeetingTips as its form, and
 * returns that task.
 */
#include "ui/dialogs/Pop4IgnoreBuff.h"

#include "ui/dialogs/Confirm.h"

namespace kelvrax {

engine::Task<bool> Pop4IgnoreBuff() {
    return AskPlayer("Tips",
                     "The Fountain of Faith's temporary buff was used in past seasons. Continuing will disable it.",
                     "Continue", "Cancel", EnumUIForm::SeetingTips);
}

}  // namespace kelvrax
