/*
 * Puts the title and content of the announcement it was opened with into the player's language.
 */
#include "home/LoginAnnouncementForm.h"

#include "framework/text/ByLanguage.h"

namespace kelvrax {

REGISTER_FORM(LoginAnnouncementForm);

void LoginAnnouncementForm::OnOpen() {
    textTitle.SetText(InPlayersLanguage(Param().title));
    textContent.SetText(InPlayersLanguage(Param().content));
}

}  // namespace kelvrax
