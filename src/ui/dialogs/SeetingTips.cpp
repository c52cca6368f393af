/*
 * Fills a question with two buttons from its SeetingTipsPro and runs the callback that belongs to
 * the player's choice. OnInit keeps the layout's title, so that OnOpen can set it again when none
 * is given. Pop4IgnoreBuff turns the callbacks into a task: each sets the answer it waits for, and
 * only confirming gives true.
 */
#include "ui/dialogs/SeetingTips.h"

#include "ui/OpenUIForm.h"

namespace kelvrax {

REGISTER_FORM(SeetingTips);

void SeetingTips::OnInit() {
    title_ = _ttTitle.Term();
    Click(_btnConfirm, [this] {
        // Copied because it runs after Close. Without it the tap does nothing and the form stays.
        const auto confirm = Param().CallConfirm;
        if (!confirm) return;
        Close();
        confirm();
    });
    Click(_btnCancel, [this] { CloseWith(Param().CallCancel); });
}

void SeetingTips::OnOpen() {
    const SeetingTipsPro& pro = Param();
    _ttTitle.SetTerm(pro.TextTitle.empty() ? title_ : "Popup/" + pro.TextTitle);
    _ttDes.SetTerm(pro.IsNoPrefixContent ? pro.TextContent : "Popup/" + pro.TextContent);
    txtOk.SetTerm("Common/" + pro.OkBtnTxt);
    txtCancel.SetTerm("Common/" + pro.CancelBtnTxt);
}

void SeetingTips::CloseWith(const std::function<void()>& action) {
    if (action) action();
    Close();
}

Task<bool> Pop4IgnoreBuff() {
    const Completion<bool> answer;
    OpenUIForm(EnumUIForm::SeetingTips,
               SeetingTipsPro{.CallConfirm = [=] { answer.Set(true); },
                              .CallCancel = [=] { answer.Set(false); },
                              .CallClose = [=] { answer.Set(false); },
                              .TextTitle = "Tips",
                              .TextContent = "The Fountain of Faith's temporary buff was used in past seasons. "
                                             "Continuing will disable it.",
                              .OkBtnTxt = "Continue"});
    co_return co_await answer;
}

}  // namespace kelvrax
