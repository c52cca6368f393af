// Tells the player when their file can't be written. What they have earned in a battle waits; what they wanted to buy
// or to claim hasn't happened.
#include "engine/app/Session.h"
#include "framework/StartStep.h"
#include "framework/events/FileEvents.h"
#include "framework/storage/DBComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
namespace {

Task<> OfferRetry() {
    const bool again = co_await AskPlayer("Tips", "common.file.trouble", "Retry", "");
    if (!again) co_return;
    const bool works = DBComponent::DoSaveInTrans([] { DBComponent::SetDataVersion(DBComponent::GetDataVersion()); });
    if (works) StoreNowOrLater([] {});  // with it all that waits
}

class FileTrouble final : public engine::Singleton<FileTrouble> {
    void InitData() override {
        trouble_ = engine::Events::Subscribe<FileTroubleEventArgs>([this](const FileTroubleEventArgs&) {
            if (!told_) told_ = OfferRetry().Start();
        });
    }
    engine::Subscription trouble_;
    engine::Ref<engine::Routine> told_;
};

const StartStep hearOfTrouble(StartTurn::Migrations, "0 trouble with the player's file",
                              [] { FileTrouble::Instance(); });

}  // namespace
}  // namespace kelvrax
