// What the server tells of the mini-games, and the way into them and home again.
#pragma once

#include "minigames/hall/MiniGame.h"

namespace kelvrax {

// What a game settles before the player comes in; false: it can't, and the player knows why.
//   const bool known = engine::Registry<MiniGameEntry>::Add("dragon", {SendPoints});
struct MiniGameEntry {
    engine::Task<bool> (*prepare)();
};

namespace MiniGameController {

// Both: whether there was an answer. Without one what the server told last stays.
engine::Task<bool> InitMiniGameBaseInfo();      // the runs of all games
engine::Task<bool> Load(const MiniGame& game);  // how the player stands in it, and its materials
engine::Task<bool> Enter(std::string run);      // its scene; false: something speaks against it, and is told

void SetPoints(const MiniGame& game, std::int64_t points);  // as another answer has them

bool CheckInCycleAndVip(const MiniGame& game);  // it can be played, also by this player
bool CheckInDelayClose(const MiniGame& game);   // it is over, though coins may still buy

inline constexpr const char* CycleEnded = "Event cycle ended! Click button to return to the homepage and refresh!";
// Tells why the server refuses:
//   co_await Ask(request, [&game](int code) { MiniGameController::TellRefusal(game, code); });
void TellRefusal(const MiniGame& game, int code);
void DoBackHome();                   // it is over: shows the way
void TellEnd(const MiniGame& game);  // the same by itself; while it closes late, who would rather stay is asked once
void GoHome();

}  // namespace MiniGameController
}  // namespace kelvrax
