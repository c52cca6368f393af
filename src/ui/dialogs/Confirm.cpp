/*
 * Turns a question into a form and holds the asking task until there is an answer. The public
 * functions differ in the texts and flags they put into a Question; AnswerTo waits until that
 * form's id is free, opens the form and awaits the Completion. The buttons complete it through
 * Answer, and closing in another way posts a no.
 */
#include "ui/dialogs/Confirm.h"

#include <algorithm>

#include "engine/app/Procedure.h"
#include "framework/AppMetricaUtility.h"
#include "net/Requests.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

constexpr const char* CantStore = "common.file.trouble";

struct UIDialogPro {
    std::string TextTitle, TextContent, TextConfirm, TextCancel;
    bool IsConnectionError = false, TakesKeys = true;
    // Links the two sides: the form completes it from its param, while AnswerTo awaits it in its
    // own Question.
    engine::Completion<bool> answer;
};

class UIDialog final : public Form<UIDialogPro> {
    UI_NODE(Button, _btnConfirm);
    UI_NODE(Button, _btnCancel);
    UI_NODE(Label, _textBtnConfirm);
    UI_NODE(Label, _textBtnCancel);
    UI_NODE(Label, _textTitle);
    UI_NODE(Label, _textContent);

    void OnInit() override {
        Click(_btnConfirm, [this] { Answer(true); });
        Click(_btnCancel, [this] { Answer(false); });
        // OnOpen overwrites the button's exit flag, so the layout's own setting has to be
        // remembered before.
        cancelExits_ = _btnCancel.IsExit();
    }
    void OnOpen() override {
        const UIDialogPro& pro = Param();
        const std::string content = "Popup/" + pro.TextContent;
        Texts::Has(content) ? _textContent.SetTerm(content) : _textContent.SetText(pro.TextContent);
        _textTitle.SetTerm("Popup/" + pro.TextTitle);
        _textBtnConfirm.SetTerm("Popup/" + pro.TextConfirm);
        _btnCancel.GetNode().SetActive(!pro.TextCancel.empty());
        _btnConfirm.SetExit(pro.TextCancel.empty());  // the key that closes gives the only answer
        _btnCancel.SetExit(cancelExits_ && pro.TakesKeys);
        if (!pro.TakesKeys) _btnCancel.Rest(1);  // these come by themselves, also under a finger that still fights
        if (!pro.TextCancel.empty()) _textBtnCancel.SetTerm("Popup/" + pro.TextCancel);
        if (Node* speaker = Find<Node>("speaker")) Markup::SetOn(*speaker, !pro.IsConnectionError);
    }
    void OnClose() override { Param().answer.Post(false); }  // too late where a button was tapped

    void Answer(bool yes) {
        // Taken out before Close, because the param goes with the form.
        const auto answer = Param().answer;
        Close();
        answer.Set(yes);
    }

    bool cancelExits_ = false;  // in this layout
};
REGISTER_FORM(UIDialog);

// The start asks before anybody has signed in.
void ReportLostConnection() {
    constexpr std::string_view Starts[] = {"ProcedureGetServerTime", "ProcedureCheckDataVersion"};
    const bool isStarting = std::ranges::count(Starts, engine::Procedure::CurrentName()) > 0;
    AppMetricaUtility::ReportEvent("connection_error", {}, !isStarting);
}

// A task that takes one ends with who awaits it: nobody is asked what nobody wants to know any more.
struct Question : engine::Trackable {
    explicit Question(UIDialogPro text, EnumUIForm by = EnumUIForm::Disconnect) : says(std::move(text)), form(by) {}
    UIDialogPro says;
    EnumUIForm form;
};

// Closes the form when AnswerTo ends in whatever way. If the asking task is dropped during the
// wait, its dialog disappears too; the Ref is tested because the form may be gone by then.
struct OpenDialog {
    engine::Ref<engine::UIForm> form;
    ~OpenDialog() {
        if (form) form->Close("");
    }
};

// The question is taken by value, so that it lives in the coroutine's frame across the waits; a
// reference to the callers' temporaries would dangle. The loop looks again after each wait, as
// another question may have taken the form meanwhile.
Task<bool> AnswerTo(Question question) {
    while (HasUIForm(question.form)) co_await engine::Frames();
    const OpenDialog dialog{OpenUIForm(question.form, question.says)};
    // A form that didn't open can't complete the answer, so waiting for it would never end.
    if (!dialog.form) co_return false;
    if (question.says.IsConnectionError) ReportLostConnection();
    co_return co_await question.says.answer;
}

// Drops the answer, for a caller that only needs to know when the player is done.
Task<> Await(Question question) {
    co_await AnswerTo(std::move(question));
}

}  // namespace

Task<bool> AskPlayer(std::string title, std::string text, std::string yes, std::string no, EnumUIForm form) {
    return AnswerTo(Question({std::move(title), std::move(text), std::move(yes), std::move(no)}, form));
}

Task<bool> AskForTap(std::string title, std::string text, std::string yes, std::string no, EnumUIForm form) {
    UIDialogPro says{std::move(title), std::move(text), std::move(yes), std::move(no)};
    says.TakesKeys = false;
    return AnswerTo(Question(std::move(says), form));
}

Task<> TellPlayer(std::string title, std::string text, std::string yes) {
    return Await(Question({std::move(title), std::move(text), std::move(yes)}));
}

// The server inside the game gives no answer when it can't store anything.
Task<bool> AskToRetry() {
    // Both questions here go through AskPlayer, which leaves IsConnectionError false, so neither
    // is reported.
    if (Requests::MetFullDisk()) return AskPlayer("Tips", CantStore, "Retry", "Back", EnumUIForm::GetTimeFailed);
    return AskPlayer("No Network", "Not connected to internet! Please connect and retry!", "Retry", "Back",
                     EnumUIForm::GetTimeFailed);
}

Task<bool> AskToRetry(std::string text, std::string no, std::string yes) {
    // AskForTap leaves IsConnectionError false as well, so a full disk isn't counted as a lost
    // connection.
    if (Requests::MetFullDisk())
        return AskForTap("Tips", CantStore, std::move(yes), std::move(no), EnumUIForm::Disconnect);
    // The two flags are IsConnectionError and TakesKeys: the question is reported once its form is
    // open, and its cancel button is no exit. With the default empty `no` that button is hidden,
    // and the confirm button becomes the exit.
    return AnswerTo(Question({"Tips", std::move(text), std::move(yes), std::move(no), true, false}));
}

}  // namespace kelvrax
