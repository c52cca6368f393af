// The general dialog: a message with up to two answers. It closes first and then does what the player chose.
//   OpenUIForm(EnumUIForm::Disconnect, UIDialogPro{.CallConfirm = [] { Retry(); }, .TextConfirm = "Retry",
//                                                  .TextContent = "No internet connection. Please connect and
//                                                  retry!"});
#pragma once

#include <functional>
#include <string>

#include "ui/Form.h"

namespace kelvrax {

struct UIDialogPro {  // texts are terms behind "Popup/"; an empty one hides its line or leaves the layout's label
    std::function<void()> CallConfirm;  // without it the button isn't there
    std::function<void()> CallCancel;
    std::function<void()> CallClose;  // in any case
    std::string TextConfirm;
    std::string DialogFrom;  // who asks, for the statistics
    std::string TextCancel;
    std::string TextTitle;  // empty: "Tips"
    std::string TextContent;
    std::string TextTip;
    bool IsNoPrefix = false;        // TextContent is shown as it stands
    bool IsConnectionError = true;  // the statistics count it as one
};

class UIDialog final : public Form<UIDialogPro> {
    UI_NODE(Button, _btnConfirm);
    UI_NODE(Button, _btnCancel);
    UI_NODE(Label, _textBtnConfirm);
    UI_NODE(Label, _textBtnCancel);
    UI_NODE(Label, _textTitle);
    UI_NODE(Label, _textContent);
    UI_NODE(Label, _textTip);

    void OnInit() override;
    void OnOpen() override;
    void OnClose() override {
        if (Param().CallClose) Param().CallClose();
    }
    void Answer(std::function<void()> action);

    std::string confirmTerm_, cancelTerm_;  // the layout's own
};

}  // namespace kelvrax
