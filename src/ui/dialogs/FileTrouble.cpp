// Tells the player when their file can't be written. What they have earned in a battle waits; what they wanted to buy
// or to claim hasn't happened.
#include "engine/app/Session.h"
#include "framework/StartStep.h"
#include "framework/events/FileEvents.h"
#include "framework/storage/DBComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"

namespace kelvrax {
namespace {

class FileTrouble final : public engine::Singleton<FileTrouble> {
    void InitData() override {
        trouble_ = engine::Events::Subscribe<FileTroubleEventArgs>([this](const FileTroubleEventArgs&) { Tell(); });
    }
    void Tell() {
        if (dialog_) return;
        const auto retry = [] {
            const bool works =
                DBComponent::DoSaveInTrans([] { DBComponent::SetDataVersion(DBComponent::GetDataVersion()); });
            if (works) StoreNowOrLater([] {});  // with it all that waits
        };
        dialog_ = OpenUIForm(EnumUIForm::Disconnect, UIDialogPro{.CallConfirm = retry,
                                                                 .TextConfirm = "Retry",
                                                                 .DialogFrom = "File",
                                                                 .TextContent = "common.file.trouble",
                                                                 .IsConnectionError = false});
    }
    engine::Subscription trouble_;
    engine::Ref<engine::UIForm> dialog_;
};

const StartStep hearOfTrouble(StartTurn::Migrations, "0 trouble with the player's file",
                              [] { FileTrouble::Instance(); });

}  // namespace
}  // namespace kelvrax
