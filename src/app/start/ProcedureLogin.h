// Waits until the store channel and the game server know who plays, and opens that player's file. A logout comes back
// here, also one during the login itself.
#pragma once

#include "app/start/StartProcedure.h"
#include "framework/AppUtility.h"
#include "framework/events/LoginEvents.h"

namespace kelvrax {

class ProcedureLogin final : public StartProcedure, public IProcedureLoginBase {
public:
    ProcedureLogin() : StartProcedure("06_ProcedureLogin", LoadingState::Login) {}

private:
    void OnEnter() override;
    void OnLeave() override;
    Task<> Work() override;
    Task<> WaitForPlayer();
    Task<> OpenFile(std::string name);
    static void TellChannel(const LoginParam& player);

    std::optional<LoginParam> player_;  // who has just signed in
};

}  // namespace kelvrax
