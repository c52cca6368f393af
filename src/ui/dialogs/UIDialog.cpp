/*
 * Fills the dialog's lines and buttons from its UIDialogPro and, after closing, runs the callback
 * of the button tapped. OnInit keeps the layout's button labels, which OnOpen sets again where no
 * term is given.
 */
#include "ui/dialogs/UIDialog.h"

namespace kelvrax {
namespace {

void ShowLine(Label& line, const std::string& term) {
    line.GetNode().SetActive(!term.empty());
    if (!term.empty()) line.SetTerm("Popup/" + term);
}

void ShowButton(Button& button, Label& label, bool shown, const std::string& term, const std::string& otherwise) {
    button.GetNode().SetActive(shown);
    label.SetTerm(term.empty() ? otherwise : "Popup/" + term);
}

}  // namespace

REGISTER_FORM(UIDialog);

void UIDialog::OnInit() {
    confirmTerm_ = _textBtnConfirm.Term();
    cancelTerm_ = _textBtnCancel.Term();
    Click(_btnConfirm, [this] { Answer(Param().CallConfirm); });
    Click(_btnCancel, [this] { Answer(Param().CallCancel); });
}

void UIDialog::OnOpen() {
    const UIDialogPro& pro = Param();
    ShowLine(_textTitle, pro.TextTitle.empty() ? "Tips" : pro.TextTitle);
    ShowLine(_textContent, pro.TextContent);
    // ShowLine has already settled whether the line is visible; this only replaces its term with
    // the plain text.
    if (pro.IsNoPrefix) _textContent.SetText(pro.TextContent);
    ShowLine(_textTip, pro.TextTip);
    ShowButton(_btnConfirm, _textBtnConfirm, pro.CallConfirm != nullptr, pro.TextConfirm, confirmTerm_);
    ShowButton(_btnCancel, _textBtnCancel, pro.CallCancel != nullptr, pro.TextCancel, cancelTerm_);
    if (Node* speaker = Find<Node>("speaker")) Markup::SetOn(*speaker, !pro.IsConnectionError);
}

void UIDialog::Answer(std::function<void()> action) {
    // The action is a copy, so it doesn't depend on the closed form's parameter. It isn't empty,
    // as OnOpen hides a button without a callback.
    Close();
    action();
}

}  // namespace kelvrax
