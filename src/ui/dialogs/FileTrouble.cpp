// Tells the player when their file can't be written. What they have earned in a battle waits; what they wanted to buy
// or to claim hasn't happened.
#include "data/player/rewards/Trade.h"
#include "engine/app/Session.h"
#include "framework/PlayerWork.h"
#include "framework/StartStep.h"
#include "framework/events/FileEvents.h"
#include "framework/storage/DBComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
namespace {

class FileTrouble final : public engine::Singleton<FileTrouble> {
    void InitData() override {
        trouble_ = engine::Events::Subscribe<FileTroubleEventArgs>([this](const FileTroubleEventArgs& trouble) {
            const bool isKnown = trouble.isTriedAgain && engine::Clock::RealNow() < quietUntil_;
            if (!told_ && !isKnown) told_ = OfferRetry().Start();
        });
    }
    Task<> OfferRetry() {
        constexpr double Quiet = 60;  // seconds, in which the player can go on with a battle, or leave it
        const bool again = co_await AskPlayer("Tips", "common.file.trouble", "Retry", "");
        quietUntil_ = engine::Clock::RealNow() + Quiet;
        if (!again) co_return;
        StoreNowOrLater([] {
            DBComponent::SetDataVersion(DBComponent::GetDataVersion());
            DBComponent::AfterCommit([] {  // what was paid for meanwhile; while the game starts, that has to wait
                if (PlayerWork::Running()) OpenTrades::SendAgain();
            });
        });
    }

    engine::Subscription trouble_;
    engine::Ref<engine::Routine> told_;
    double quietUntil_ = 0;
};

const StartStep hearOfTrouble(StartTurn::Migrations, "0 trouble with the player's file",
                              [] { FileTrouble::Instance(); });

}  // namespace
}  // namespace kelvrax
