// What a bought pass has brought and nobody claimed in time comes once the player is home.
#include "data/player/ladders/BoughtPass.h"
#include "framework/PlayerWork.h"
#include "home/popups/HomePopups.h"
#include "ui/OpenUIForm.h"
#include "ui/params/RewardParams.h"

namespace kelvrax {
namespace {

Task<> GiveUnclaimed() {
    std::vector<RewardsDto> given = co_await BoughtPass::GiveUnclaimed();
    if (!given.empty())
        OpenUIForm(EnumUIForm::CongratulateCommon,
                   UICongratulateCommonParam{.RewardsDtos = std::move(given), .IsAni = true, .Info = "PassIsOver"});
}

// Whoever puts off a choice that belongs to it isn't asked again at once.
constexpr float PauseBetween = 600;  // s
const bool giving = PlayerWork::Add([waited = PauseBetween](engine::FrameTime frame) mutable {
    waited += frame.real;
    if (waited < PauseBetween || !HomePopups::IsFree()) return;
    waited = 0;
    if (BoughtPass::HasUnclaimed()) GiveUnclaimed().Start();
});

}  // namespace
}  // namespace kelvrax
