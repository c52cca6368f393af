// What the statistics hear of battles in dungeons. What is still to be told of a running one stands in the player's
// file: when the game is closed, the next start tells it.
#pragma once

namespace kelvrax::DungeonReports {

void OpenWindow(int dungeonId);
void Begin(int dungeonId, int difficulty);
void RoundBegins(int round);  // from 1
void RoundWon();
void End(const char* result);  // "win", "lose", "leave"
void Swept(int dungeonId, int difficulty);

}  // namespace kelvrax::DungeonReports
