#include "app/start/StartProcedure.h"

#include "app/start/StartReport.h"
#include "engine/base/Log.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"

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
    if (!step_.empty()) StartReport::RecordStep(step_);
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
        co_await AskToRetry(WhyItFailed());
    }
}

Task<> StartProcedure::Ask(Completion<> answered, std::function<Ref<engine::UIForm>()> open) {
    Dialog dialog;
    while (!answered.Done()) {
        if (!dialog.form) dialog.form = open();
        co_await engine::Frames();
    }
}

Task<> StartProcedure::AskToRetry(const char* content, const char* from) {
    const Completion<> retry;
    const UIDialogPro question{.CallConfirm = [retry] { retry.Set(); },
                               .TextConfirm = "Retry",
                               .DialogFrom = from,
                               .TextTitle = "TIPS",
                               .TextContent = content};
    const std::function<Ref<engine::UIForm>()> open = [question] {
        return OpenUIForm(EnumUIForm::Disconnect, question);
    };
    co_await Ask(retry, open);
}

}  // namespace kelvrax
