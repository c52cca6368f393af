// Ends what the player is doing: back to the login, a new start of the game, or its end.
#pragma once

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
    static void Logout();  // with the next frame; nothing of this player is left for the next one
    static void StopAllTask(bool stopTween);
    static void CloseApp();
    static void RestartApp();
};

}  // namespace kelvrax
