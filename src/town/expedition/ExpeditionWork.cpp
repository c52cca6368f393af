// Expeditions go on while nobody looks: slimes come back, days begin, and the page of daily events tells of it.
#include "data/player/Dots.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/Events.h"
#include "framework/AppMetricaUtility.h"
#include "framework/events/ModeEvents.h"
#include "framework/events/NavigationEvents.h"
#include "town/errands/ErrandWork.h"
#include "town/expedition/SlimeExpeditionController.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/home/Entrance.h"
#include "ui/home/HomeLink.h"

namespace kelvrax {
namespace {

const Dot dot("expedition", SlimeExpeditionController::HasRedPoint);

// The reset goes first, as it can bring slimes back and add tasks. The event goes last, so that
// listeners look at the state after all of this.
void Look() {
    if (!SlimeExpeditionController::IsOpen()) return;
    SlimeExpeditionController::CheckAndResetSlimeExpedition();
    if (!HasUIForm(EnumUIForm::SlimeExpeditionSceneView))  // there the guide may be about to pay
        SlimeExpeditionController::CheckGuideRewards();
    engine::Fire(SlimeExpeditionRedPointChangeArgs{});
}

// The first condition holds from the start of a day until the reset in Look has made that day's
// record. After that the answer rests with AreUp alone.
const ErrandWork looking("expeditions", Look, [] {
    const bool isNew = SlimeExpeditionController::IsOpen() && !SlimeExpeditionDays::Has(ErrandDay());
    return isNew || Expeditions::AreUp();
});

// The amounts are zero because these entries tell which kinds of reward to expect, not how much.
std::vector<RewardsDto> KnownFor() {
    std::vector<RewardsDto> rewards;
    for (const int material : {50300, 1005, 84012})  // maps, coins, hearts
        rewards.push_back(RewardUtil::GetMaterialReward(material, 0));
    return rewards;
}

// Shared by the home link and the entrance, so both report the same window. The scene change is
// fired from the callback of the transition, not directly.
void Enter() {
    ReportEvent("open_window", {{"window_id", "slime_expedition"}});
    constexpr int Scene = 820;
    CATransition::ShowSlimeExpedition([] { engine::Fire(ChangeSceneEventArgs{.SceneId = Scene}); });
}

REGISTER_HOME_LINK(SlimeExpedition, "Expedition", Enter);
REGISTER_ENTRANCE(SlimeExpedition, {.module = "SlimeExpedition",
                                    .dot = "expedition",
                                    .scene = "bg.expedition",
                                    .isDaily = true,
                                    .rewards = KnownFor,
                                    .open = Enter});

}  // namespace
}  // namespace kelvrax
