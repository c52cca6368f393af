// The player's teams for the arena. Who attacks is as they are now. The defence keeps its slimes and its plans of gear;
// all else grows with the player: whatever the server has differently is sent to it every three seconds, so nobody who
// changes something has to think of the arena.
#pragma once

#include "engine/motion/Task.h"
#include "net/DuelRecords.h"
#include "net/PresetRecords.h"

namespace kelvrax::ArenaTeams {

PresetDataDto Attack(const std::vector<int>& slimes);
FightPlayerInfoDto Attacker(std::int64_t power);  // who the player is, as duels show them
// The slimes, plans and way of casting that it names, with the strength that the player gives them today.
PresetDataDto AsOfToday(const PresetDataDto& defence);
PresetDataDto FirstDefence();  // of who has none: the chosen slime with what is worn

engine::Task<int> Save(PresetDataDto defence);  // 0, the server's code, or Reply::NoAnswer
engine::Task<> Prepare();                       // who enters the arena for the first time leaves somebody at home

}  // namespace kelvrax::ArenaTeams
