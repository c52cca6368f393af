/*
 * Takes the player to the blacksmith and remembers where the trip began, so that leaving can lead
 * back. The state between the calls is entrySource_: the trip from the equipment page sets it,
 * OpenBlacksmith keeps or replaces it, and HandleReturn uses it up. Both trips change the scene
 * through TravelTo.
 */
#include "heroes/equipment/BlacksmithNavigationController.h"

#include <utility>

#include "data/player/MemberInfoUtil.h"
#include "data/player/equipment/EquipForgeController.h"
#include "data/player/town/SlimeTownService.h"
#include "engine/app/Procedure.h"
#include "framework/ConfigComponent.h"
#include "framework/events/NavigationEvents.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

void TravelTo(int scene, std::string page) {
    CATransition::ShowSlimeTown([scene, page = std::move(page)] {
        engine::Fire(ChangeSceneEventArgs{.SceneId = scene, .GoToPage = page, .CurrentWorldId = 1});
    });
}

}  // namespace

void BlacksmithNavigationController::GoToSlimeTownBlacksmithFromHomeEquip() {
    constexpr int Town = 601;
    // Both refusals come before entrySource_ is set, so a trip that doesn't happen leaves no way
    // back behind.
    if (!SlimeTownService::IsBuilt(SlimeTownId::Blacksmith))
        return ShowTip("Please Unlock Blacksmith in Slime Village First.");
    if (SlimeTownService::HomeNeedGetServerTime()) return ShowTip("The construction queue is full!");
    entrySource_ = BlacksmithEntrySource::HomeEquipment;
    TravelTo(Town, "Blacksmith");
}

void BlacksmithNavigationController::OpenBlacksmith(bool byDoor) {
    // A trip from the equipment page keeps its source, unless the player came in by the door.
    if (byDoor || entrySource_ == BlacksmithEntrySource::None) entrySource_ = BlacksmithEntrySource::SlimeTown;
    if (SlimeTownService::IsBuilt(SlimeTownId::Blacksmith)) EquipForgeController::EnableForge();
    OpenUIForm(EnumUIForm::BlacksmithInfo);
}

bool BlacksmithNavigationController::HandleReturn() {
    // Cleared even when the answer is false, so one trip gives at most one return.
    const auto from = std::exchange(entrySource_, BlacksmithEntrySource::None);
    if (from != BlacksmithEntrySource::HomeEquipment || engine::Procedure::CurrentName() != "ProcedureSlimeTown")
        return false;
    TravelTo(ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene()), "Equip");
    return true;
}

}  // namespace kelvrax
