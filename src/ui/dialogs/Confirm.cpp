#include "ui/dialogs/Confirm.h"

#include "engine/motion/Completion.h"
#include "engine/motion/Waits.h"
#include "engine/text/Texts.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"

namespace kelvrax {
namespace {

// A task that takes one ends with who awaits it: nobody is asked what nobody wants to know any more.
struct Question : engine::Trackable {
    UIDialogPro says;
    EnumUIForm form;

    Question(std::string title, std::string text, std::string yes, std::string no,
             EnumUIForm by = EnumUIForm::Disconnect)
        : form(by) {
        says.TextTitle = std::move(title);
        says.TextContent = std::move(text);
        says.TextConfirm = std::move(yes);
        says.TextCancel = std::move(no);
        says.IsConnectionError = false;
    }
};

struct OpenDialog {
    engine::Ref<engine::UIForm> form;
    ~OpenDialog() {
        if (form) form->Close("");
    }
};

engine::Task<bool> AnswerTo(Question question) {
    const engine::Completion<bool> answer;
    question.says.CallConfirm = [answer] { answer.Set(true); };
    if (!question.says.TextCancel.empty()) question.says.CallCancel = [answer] { answer.Set(false); };
    question.says.CallClose = [answer] { answer.Post(false); };  // too late where a button was tapped
    question.says.IsNoPrefix = !engine::Texts::Has("Popup/" + question.says.TextContent);
    while (HasUIForm(question.form)) co_await engine::Frames();
    const OpenDialog dialog{OpenUIForm(question.form, question.says)};
    if (!dialog.form) co_return false;
    co_return co_await answer;
}

engine::Task<> Await(Question question) {
    co_await AnswerTo(std::move(question));
}

}  // namespace

engine::Task<bool> AskPlayer(std::string title, std::string text, std::string yes, std::string no, EnumUIForm form) {
    return AnswerTo({std::move(title), std::move(text), std::move(yes), std::move(no), form});
}

engine::Task<> TellPlayer(std::string title, std::string text, std::string yes) {
    return Await({std::move(title), std::move(text), std::move(yes), ""});
}

engine::Task<bool> AskToRetry() {
    return AskPlayer("No Network", "Not connected to internet! Please connect and retry!", "Retry", "Back",
                     EnumUIForm::GetTimeFailed);
}

engine::Task<bool> AskToRetry(std::string text, std::string no, std::string yes) {
    Question question("Tips", std::move(text), std::move(yes), std::move(no));
    question.says.IsConnectionError = true;
    return AnswerTo(std::move(question));
}

}  // namespace kelvrax
