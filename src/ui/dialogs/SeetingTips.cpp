#include "ui/dialogs/SeetingTips.h"

namespace kelvrax {

REGISTER_FORM(SeetingTips, "SeetingTips", "PopupTips");

void SeetingTips::OnInit() {
    title_ = _ttTitle.Term();
    Click(_btnConfirm, [this] {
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

}  // namespace kelvrax
