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

    // When the player's file was last written before this sign-in, in s; 0: there was none.
    static std::int64_t FileWritten() { return fileWritten_; }

private:
    void OnEnter() override;
    void OnLeave() override;
    Task<> Work() override;
    Task<> WaitForPlayer();
    Task<> OpenFile(std::string name);
    static void TellChannel(const LoginParam& player);

    static inline std::int64_t fileWritten_ = 0;
    std::optional<LoginParam> player_;  // who has just signed in
};

}  // namespace kelvrax
