// The announcement of the makers, over the loading screen.
#pragma once

#include "home/AnnouncementController.h"
#include "ui/Form.h"

namespace kelvrax {

class LoginAnnouncementForm final : public Form<LoginAnnouncement> {
    UI_NODE(Label, textTitle);
    UI_NODE(Label, textContent);
    UI_NODE(Button, btnOk);

    void OnInit() override {
        Click(btnOk, [this] { Close(); });
    }
    void OnOpen() override;
};

}  // namespace kelvrax
