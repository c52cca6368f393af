/*
 * Serves the team form for one scene in one mode. The team is read and stored by mode, so the
 * chapters of a mode share it, while the effects come from the scene's world. A start goes out as
 * a scene change through a transition.
 */
#include "heroes/team/SlimeChoiceMultiModeHandler.h"

#include "battle/worldeffects/WorldEffectBase.h"
#include "data/tables/assets/DataScene.h"
#include "engine/app/Events.h"
#include "framework/events/NavigationEvents.h"
#include "heroes/team/ChapterStart.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

int WorldOf(int sceneId) {
    const SceneData* scene = GetData<DataScene>().GetSceneData(sceneId);
    // An unknown scene gives world 0, which the callers pass on like any other.
    return scene ? scene->WorldId : 0;
}

}  // namespace

std::vector<MultiTowerSelectDataDto> SlimeChoiceMultiModeHandler::GetSelectedTower() const {
    return MemberDataManager::GetMultiTowerSelectData(mode_);
}

void SlimeChoiceMultiModeHandler::SaveSelectedTower(int towerId, int place) {
    MemberDataManager::SetMultiTowerSelectData({{}, towerId, place, std::string(rec::NameOf(mode_))});
}

// The form stays until the scene has changed.
bool SlimeChoiceMultiModeHandler::StartBattle(const std::vector<int>& towerIds) {
    if (!MayStartChapter()) return false;
    // The values are copied in, so the callback needs neither this handler nor the caller's list
    // when it runs.
    CATransition::Show([scene = sceneId_, towerIds, mode = mode_] {
        engine::Events::Fire(ChangeSceneEventArgs{
            .SceneId = scene, .CurrentWorldId = 1, .FightTowerIdList = towerIds, .gameMode = mode});
    });
    return false;
}

bool SlimeChoiceMultiModeHandler::HasWorldEffects() const {
    return !WorldEffectFactory::Describe(WorldOf(sceneId_)).All().empty();
}

void SlimeChoiceMultiModeHandler::ShowWorldEffectsDetail() {
    OpenUIForm(mode_ == GameMode::Hell ? EnumUIForm::HellWorldEffect : EnumUIForm::MultiWorldEffect, WorldOf(sceneId_));
}

}  // namespace kelvrax
