// The end of a round: everything is given before it is shown, one thing after the other.
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "framework/storage/StoreNowOrLater.h"
#include "minigames/hall/SlotMachine.h"
#include "minigames/pinball/PinballLaunchMultiplier.h"
#include "minigames/pinball/PinballMachineView.h"
#include "minigames/pinball/PinballReports.h"
#include "minigames/pinball/PinballRewards.h"
#include "minigames/pinball/SlotMachineRewardUtility.h"
#include "ui/OpenUIForm.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {
namespace {

// Holds its own copy of the Ref and polls it, so it ends as soon as the form no longer exists,
// however the form was closed.
Task<> Seen(Ref<engine::UIForm> form) {
    const auto isClosed = [form] { return !form; };
    co_await engine::Until(isClosed);
}

}  // namespace

// The round's sum for the report: the chest rewards as given, then the counted balls and points. A
// count of zero adds no entry.
std::vector<RewardsDto> PinballSessionState::All() const {
    std::vector<RewardsDto> all = chests;
    for (const auto& [material, count] :
         {std::pair(EnumMaterial::DragonBalls, DragonBallCount), {EnumMaterial::DragonNestPoints, DragonScaleCount}})
        if (count > 0) all.push_back(RewardUtil::GetMaterialReward(material, count));
    return all;
}

Task<> PinballMachineView::SettleRound() {
    settling_ = true;
    Changed();
    // The chests have a try of their own, so that a failure there still lets the slot machine play
    // and the round end.
    try {
        co_await OpenChests();
    } catch (const std::exception& error) {  // they wait for the next round
        engine::Log::Exception("The chests of a pinball round", error);
    }
    try {
        co_await PlaySlotMachine();
        PinballReports::dragon_orb_action("pinball", session_.All(), PinballLaunchMultiplier::Current());
    } catch (const std::exception& error) {
        engine::Log::Exception("The end of a pinball round", error);
    }
    // Cleared only now: the slot machine needs TigerHoleCount and slotLaunchSeq from the session,
    // and the report needs all that it has gathered.
    session_ = {};
    launched_ = 0;
    isShort_ = hasLanded_ = settling_ = false;
    PrepareNextChargeBall();
    Changed();
}

Task<> PinballMachineView::OpenChests() {
    for (PinballRewardBox* box : Boxes())
        if (box->IsCompleted()) co_await OpenChest(*box);
}

Task<> PinballMachineView::OpenChest(PinballRewardBox& box) {
    const PinballChests::Tier chest = box.Data();
    // The key is made of the dragon nest's run, the launch that completed the box and the tier:
    // run 7, launch 12 and tier 2 give "PinballChest.7.12.2".
    Grant grant(
        PinballReports::Metrica("pinball_chest"),
        fmt::format("PinballChest.{}.{}.{}", PinballRewards::CycleId(), box.CompletedByLaunchSeq(), int{chest}));
    grant.Add(PinballChests::RollChestRewards(chest));
    grant.With([chest] { PinballChests::Set(chest, {}); });
    const std::vector<RewardsDto> won = grant.Commit();
    // Noted before the first wait, so the report has these rewards even if the animation or the
    // window fails.
    std::ranges::copy(won, std::back_inserter(session_.chests));
    const Unseen unseen(won);
    co_await box.PlayRoundOpenAnimation();
    co_await Seen(OpenUIForm(EnumUIForm::DragonCongratulations, won));
    box.ResetProgressAfterClaim();
}

// With 2 balls in the tiger's mouth and a launch multiplier of 5, times is 10. A drawn scale of 30
// is then shown as 300, and a dial of 3 makes 900 of it. Without such a ball or without a machine
// nothing is drawn.
Task<> PinballMachineView::PlaySlotMachine() {
    const auto machine = SlotMachineRewardUtility::GetRemote();
    if (session_.TigerHoleCount == 0 || !machine) co_return;
    const int times = session_.TigerHoleCount * PinballLaunchMultiplier::Current();
    SlotMachineParam show{.drawn = SlotMachineRewardUtility::Roll(machine->scales)};
    for (const SlotMachineRewardUtility::Cell& scale : machine->scales)
        show.points.push_back(std::int64_t{scale.value} * times);
    const int dial = SlotMachineRewardUtility::Roll(machine->multipliers);
    show.multiplier = machine->multipliers[static_cast<std::size_t>(dial)].value;
    const std::int64_t won = show.points[static_cast<std::size_t>(show.drawn)] * show.multiplier;
    // Captures the launch number and the sum by value, since this may run later, when SettleRound
    // has already emptied the session.
    StoreNowOrLater([launch = session_.slotLaunchSeq, won] {
        PinballRewards::GrantPoints(launch, PinballRewards::Kind::Slot, won);
        PinballRewards::Count(won);
    });
    // Added outside the stored step, so that the report counts the points whenever they are
    // stored.
    session_.DragonScaleCount += won;

    const RewardsDto scales = RewardUtil::GetMaterialReward(EnumMaterial::DragonNestPoints, won);
    const std::vector<RewardsDto> summary(1, scales);
    // Optional, so that it can be ended by hand after both windows and before the reward flies. At
    // the end of the scope would be too late for that.
    std::optional<Unseen> unseen(summary);
    co_await Seen(OpenUIForm(EnumUIForm::DragonSlotMachine, show));
    co_await Seen(OpenUIForm(EnumUIForm::DragonCongratulations, summary));
    unseen.reset();
    FlyReward(scales, engine::Screen::Pixels() * 0.5f);
}

}  // namespace kelvrax
