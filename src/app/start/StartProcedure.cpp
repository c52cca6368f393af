#include "app/start/StartProcedure.h"

#include "app/start/StartReport.h"
#include "engine/base/Log.h"
#include "ui/OpenUIForm.h"
#include "ui/UIDialog.h"

namespace kelvrax {
namespace {

struct Dialog {  // goes with the task that asks
    Ref<engine::UIForm> form;
    ~Dialog() {
        if (form) form->Close();
    }
};

}  // namespace

void StartProcedure::OnEnter() {
    StartReport::RecordStep(step_);
    Loading().Open();
    Loading().ShowDes(shown_);
    Run(WorkUntilDone());
}

void StartProcedure::OnLeave() {
    StartReport::RecordStepTime();
}

Task<> StartProcedure::WorkUntilDone() {
    for (;;) {
        try {
            co_await Work();
            co_return;
        } catch (const std::exception& error) {
            engine::Log::Exception(CurrentName() + " failed", error);
        }
        co_await AskToRetry("Please check your network and retry.");
    }
}

Task<> StartProcedure::AskToRetry(std::string content, std::string from) {
    const Completion<> retry;
    Dialog dialog;
    while (!retry.Done()) {
        if (!dialog.form) {
            UIDialogPro question{.CallConfirm = [retry] { retry.Set(); }, .TextConfirm = "Retry", .DialogFrom = from};
            question.TextTitle = "TIPS";
            question.TextContent = content;
            dialog.form = OpenUIForm(EnumUIForm::Disconnect, std::move(question));
        }
        co_await engine::Frames();
    }
}

}  // namespace kelvrax
