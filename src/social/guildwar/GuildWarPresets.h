// The two slimes that defend a player in the guild war. The defence keeps its slimes and its plans of gear; all else
// grows with the player: every three seconds what has changed goes to the server.
#pragma once

#include "battle/duel/Preset.h"
#include "engine/motion/Task.h"

namespace kelvrax::GuildWarPresetController {

Preset InBattle(const PresetDataDto& team);                        // with what the guild's tree gives it
PresetDataDto TryGetPresetForEdit();                               // what is saved, else a first proposal
engine::Task<bool> ReqGetPresetDefender();                         // learns what the server has
engine::Task<int> ReqUpdatePresetDefender(PresetDataDto defence);  // 0, the server's code, or Reply::NoAnswer
engine::Task<> Prepare();  // whoever takes part and has no defence yet leaves the proposal there

}  // namespace kelvrax::GuildWarPresetController
