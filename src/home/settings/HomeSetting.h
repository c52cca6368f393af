// The settings: what the player hears and sees in battles, how much is drawn, the language, and the account.
#pragma once

#include "ui/SettingsForm.h"

namespace kelvrax {

class HomeSetting final : public SettingsForm {
    UI_NODE(Button, _btnLanguage);
    UI_NODE(Label, txtLanguage);
    UI_NODE(Label, _ttId);
    UI_NODE(Button, copyButton);
    UI_NODE(Button, _btnCloud);
    UI_NODE(Button, recoverButton);
    UI_NODE(Button, _btnDetele);
    UI_NODE(Label, versionText);

    void OnInit() override;
    void OnOpen() override;
    void LinkTo(const char* button, const char* page);
    Task<> FindCopy();
    static Task<> OpenForTesters();
    Task<> SaveToCloud();
    static Task<> AskToDelete();

    std::string copy_;  // of the account on the server, from which it can be recovered
};

}  // namespace kelvrax
