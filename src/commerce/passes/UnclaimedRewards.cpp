// What a bought pass has brought and nobody claimed in time comes once the player is home.
#include "data/player/ladders/BoughtPass.h"
#include "engine/text/Texts.h"
#include "framework/PlayerWork.h"
#include "home/popups/HomePopups.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/RewardParams.h"

namespace kelvrax {
namespace {

Task<> GiveUnclaimed() {
    std::vector<RewardsDto> given = co_await BoughtPass::GiveUnclaimed();
    if (!given.empty())
        OpenUIForm(EnumUIForm::CongratulateCommon,
                   UICongratulateCommonParam{.RewardsDtos = std::move(given), .IsAni = true, .Info = "PassIsOver"});
    else if (BoughtPass::HasUnclaimed())  // a choice was put off
        ShowTipText(engine::Texts::Get("tip.pass.waits"));
}

const bool giving = PlayerWork::Add([pause = 0.0f](engine::FrameTime frame) mutable {
    constexpr float BetweenLooks = 1, AfterGiving = 600;  // s; whoever puts off a choice isn't asked again at once
    if ((pause -= frame.real) > 0 || !HomePopups::IsFree()) return;
    pause = BetweenLooks;
    if (!BoughtPass::HasUnclaimed()) return;
    pause = AfterGiving;
    HomePopups::WaitFor(GiveUnclaimed().Start());
});

}  // namespace
}  // namespace kelvrax
