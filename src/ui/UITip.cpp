/*
 * ShowTip opens a message that closes itself after its time.
 */
#include "ui/UITip.h"

#include "ui/OpenUIForm.h"

namespace kelvrax {

REGISTER_FORM(UITip, "UITip", "UITipsLong", "UITipCenter", "UITipsHigher", "EmailErrorTips");

void ShowTip(std::string content, float time) {
    OpenUIForm(EnumUIForm::UITip, UITipPro{std::move(content), time, true});
}

void UITip::OnOpen() {
    _textTip.SetTerm((Param().IsNeedPrefix ? "Tip/" : "") + Param().Content);
    // 2.5 becomes a delay of 3, and 0 one of 1; a negative time starts none.
    if (Param().Time >= 0)
        DoDelay(
            std::floor(Param().Time) + 1, [this] { Close(); }, 0, {}, true);
}

}  // namespace kelvrax
