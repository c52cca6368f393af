// Small forms around the settings: the player's e-mail address, and how to reach the makers.
#include "data/player/MemberInfo.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "engine/device/Device.h"
#include "engine/ui/TextInput.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

// Letters, digits and some signs, an @, a name, and at least one more behind a dot.
bool IsEmail(std::string_view text) {
    // Plain ranges instead of isalnum keep the answer independent of the locale, and letters such
    // as é are refused. An empty part fails too, which all_of alone would let through.
    const auto consistsOf = [](std::string_view part, std::string_view signs) {
        return !part.empty() && std::ranges::all_of(part, [signs](char c) {
            return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
                   signs.find(c) != std::string_view::npos;
        });
    };
    const std::size_t at = text.find('@'), dot = text.find('.', at == std::string_view::npos ? text.size() : at);
    return dot != std::string_view::npos && consistsOf(text.substr(0, at), "_.+-") &&
           consistsOf(text.substr(at + 1, dot - at - 1), "-") && consistsOf(text.substr(dot + 1), "-.");
}

// Opens with the stored address, and stores a new one only after it is trimmed and passes IsEmail.
// A wrong one leaves the form open, so that the player can correct it.
class EditEmail final : public Form<std::optional<EditEmailUIOpenParam>> {
    UI_NODE(engine::TextInput, emailText);
    UI_NODE(Button, _btnSubmit);

    void OnInit() override {
        Click(_btnSubmit, [this] {
            const std::string email(engine::Trimmed(emailText.Text()));
            if (!IsEmail(email)) {
                OpenUIForm(EnumUIForm::EmailErrorTips, UITipPro{"Invalid email format", 1, true});
                return;
            }
            MemberInfo::Change([&](MemberInfoDto& member) { member.Email = email; });
            Close();
        });
    }
    void OnOpen() override { emailText.Set(MemberInfo::Get().Email); }
};
REGISTER_FORM(EditEmail);

class HomeContact final : public Form<> {
    UI_NODE(Button, _btnSend);
    void OnInit() override {
        Click(_btnSend, [this] { Close(); });
    }
};
REGISTER_FORM(HomeContact);

// Over the loading screen, for who doesn't get any further.
class UISupport final : public Form<> {
    UI_NODE(Label, _ttId);
    UI_NODE(Button, _btnCopy);

    void OnInit() override {
        Click(_btnCopy, [] {
            engine::Device::SetClipboardText(Contact());
            // The text is read back to learn whether the copying worked; the player sees "Copied"
            // only then.
            if (engine::Device::ClipboardText() != Contact())
                engine::Log::Warning("Failed to copy text to clipboard.");
            else
                ShowTip("Copied", 0.5f);
        });
    }
    void OnOpen() override { _ttId.SetPlain(Contact()); }
    static std::string Contact() { return engine::Deployment::Text("SupportContact"); }
};
REGISTER_FORM(UISupport);

}  // namespace
}  // namespace kelvrax
