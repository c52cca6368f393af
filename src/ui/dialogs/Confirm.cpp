#include "ui/dialogs/Confirm.h"

#include <memory>
#include <optional>

#include "engine/text/Texts.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"

namespace kelvrax {
namespace {

struct OpenDialog {  // goes with the task that asks
    engine::Ref<engine::UIForm> form;
    ~OpenDialog() {
        if (form) form->Close("");
    }
};

engine::Task<bool> AnswerTo(UIDialogPro question) {
    const auto answer = std::make_shared<std::optional<bool>>();
    question.CallConfirm = [answer] { *answer = true; };
    if (!question.TextCancel.empty()) question.CallCancel = [answer] { *answer = false; };
    question.IsNoPrefix = !engine::Texts::Has("Popup/" + question.TextContent);
    OpenDialog dialog;
    while (!dialog.form) {
        if (HasUIForm(EnumUIForm::Disconnect))
            co_await engine::Frames();
        else
            dialog.form = OpenUIForm(EnumUIForm::Disconnect, question);
    }
    while (dialog.form) co_await engine::Frames();
    co_return answer->value_or(false);
}

}  // namespace

engine::Task<bool> AskPlayer(std::string title, std::string text, std::string yes, std::string no) {
    UIDialogPro question{.TextConfirm = std::move(yes), .TextCancel = std::move(no), .IsConnectionError = false};
    question.TextTitle = std::move(title);
    question.TextContent = std::move(text);
    co_return co_await AnswerTo(std::move(question));
}

engine::Task<> TellPlayer(std::string title, std::string text, std::string yes) {
    co_await AskPlayer(std::move(title), std::move(text), std::move(yes), "");
}

engine::Task<bool> AskToRetry(std::string no) {
    UIDialogPro question{.TextConfirm = "Retry", .TextCancel = std::move(no), .TextTitle = "No Network"};
    question.TextContent = "Not connected to internet! Please connect and retry!";
    co_return co_await AnswerTo(std::move(question));
}

}  // namespace kelvrax
