#include "home/LoginAnnouncementForm.h"

namespace kelvrax {

REGISTER_FORM(LoginAnnouncementForm);

void LoginAnnouncementForm::OnOpen() {
    textTitle.SetText(Param().title);
    textContent.SetText(Param().content);
}

}  // namespace kelvrax
