#include "ui/dialogs/UITip.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "engine/ui/Layout.h"
#include "net/Requests.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

namespace {

constexpr float ReadsASecond = 300;  // units of a line

// Where it is the player's own file that can't be written, a dialog says the same.
Task<> TellOfFullDisk() {
    co_await engine::Frames();
    if (!HasUIForm(EnumUIForm::Disconnect)) ShowTip("common.file.trouble");
}

}  // namespace

REGISTER_FORM(UITip);

void ShowTip(std::string content, float time) {
    OpenUIForm(EnumUIForm::UITip, UITipPro{std::move(content), time, true});
}
void ShowTipText(std::string text, float time) {
    OpenUIForm(EnumUIForm::UITip, UITipPro{.Content = std::move(text), .Time = time, .IsText = true});
}

// The server inside the game gives none when it can't store anything.
void ShowNoAnswer(std::string content) {
    if (!Requests::MetFullDisk()) return ShowTip(std::move(content));
    TellOfFullDisk().Start();
}

void UITip::OnOpen() {
    raised_ = 0;
    GetNode().SetTouchable(false);  // what it lies on stays within reach
    if (Param().IsText)
        _textTip.SetText(Param().Content);
    else
        _textTip.SetTerm((Param().IsNeedPrefix ? "Tip/" : "") + Param().Content);
    MakeRoom();
    if (Param().Time < 0) return;
    const float toRead = _textTip.PreferredSize().x / ReadsASecond;
    DoDelay(std::max(std::floor(Param().Time) + 1, toRead), [this] { Close(); }).SetRealTime();
}

// Earlier tips move up; one that says the same goes.
void UITip::MakeRoom() {
    constexpr float Gap = 16;
    engine::Layout::RebuildNow(GetNode());
    const float height = _textTip.GetNode().Parent()->Size().y + Gap;
    for (engine::UIForm* form : std::vector(engine::UIForms::All())) {
        auto* tip = dynamic_cast<UITip*>(form);
        if (!tip || tip == this || &tip->Row() != &Row()) continue;
        if (tip->Param().Content == Param().Content)
            tip->Close();
        else
            tip->MoveUp(height);
    }
}

void UITip::MoveUp(float way) {
    raised_ += way;
    engine::Tween::MoveAnchored(GetNode(), {0, raised_}, 0.15f).SetEase(engine::Ease::OutCubic).SetRealTime();
}

}  // namespace kelvrax
