// Asks the game server for its clock, by which everything else goes, and for the configuration that can change without
// a new version of the game. A version that the server refuses ends here.
#pragma once

#include "app/start/StartProcedure.h"
#include "framework/AppUtility.h"

namespace kelvrax {

class ProcedureGetServerTime final : public StartProcedure, public IProcedureLoginBase {
public:
    ProcedureGetServerTime() : StartProcedure("07_ProcedureGetServerTime", LoadingState::GetServerTime) {}

private:
    Task<> Work() override;
    void OnLeave() override;
    Task<std::string> GetServerTime();  // empty, or why there is none
};

}  // namespace kelvrax
