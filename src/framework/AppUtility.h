// Ends what the player is doing: back to the login, a new start of the game, or its end.
#pragma once

#include <functional>

#include "engine/app/Procedure.h"

namespace kelvrax {

// Base of the procedures from which a player can log out.
class IProcedureLoginBase {
public:
    virtual ~IProcedureLoginBase() = default;
    virtual void ToLogin() { engine::Procedure::Change("ProcedureLogin"); }
};

class AppUtility {
public:
    // With the next frame; nothing of this player is left for the next one. `then` runs before the login begins, and
    // not at all where the player can't leave.
    static void Logout(std::function<void()> then = {});
    static void StopAllTask(bool stopTween);
    static void CloseApp();
    static void RestartApp();
};

}  // namespace kelvrax
