// How a scene of the table comes on: its place, its pictures, its procedure. Throws when one of them doesn't exist.
#pragma once

#include "data/tables/assets/DataScene.h"
#include "engine/app/Procedure.h"
#include "engine/motion/Task.h"

namespace kelvrax::SceneLoading {

const SceneData& Begin(int sceneId);  // the place is there; its pictures are still being drawn
engine::Task<> Finish(engine::Procedure& during,
                      float patience);  // waits for them, and for what said that it is loading, so many seconds
void Enter(const SceneData& scene);
bool IsHome(const SceneData& scene);

}  // namespace kelvrax::SceneLoading
