// A question with two answers and a way to leave it open. Confirming closes it first; the others act and then close.
//   OpenUIForm(EnumUIForm::SeetingTips, SeetingTipsPro{.CallConfirm = [] { Leave(); }, .TextTitle = "Tips",
//                                                      .TextContent = "Do you want to leave?"});
#pragma once

#include <functional>
#include <string>

#include "ui/Form.h"

namespace kelvrax {

struct SeetingTipsPro {
    std::function<void()> CallConfirm, CallCancel;
    std::function<void()> CallClose;                       // the close button, or a tap beside the window
    std::string TextTitle;                                 // a term behind "Popup/"; empty: the layout's
    std::string TextContent;                               // the same
    std::string OkBtnTxt = "OK", CancelBtnTxt = "Cancel";  // terms behind "Common/"
    bool IsNoPrefixContent = false;                        // TextContent is a term as it stands
};

class SeetingTips final : public Form<SeetingTipsPro> {
    UI_NODE(Button, _btnConfirm);
    UI_NODE(Button, _btnCancel);
    UI_NODE(Label, _ttTitle);
    UI_NODE(Label, _ttDes);
    UI_NODE(Label, txtOk);
    UI_NODE(Label, txtCancel);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override { CloseWith(Param().CallClose); }
    void CloseWith(const std::function<void()>& action);

    std::string title_;  // the layout's own
};

// The fountain's blessings have helped in an earlier season. True: the player goes on without them.
Task<bool> Pop4IgnoreBuff();

}  // namespace kelvrax
