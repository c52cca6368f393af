// The last step before the player sees a scene: loads it while everything that the player owns is made ready.
#pragma once

#include "app/start/StartProcedure.h"
#include "framework/AppUtility.h"

namespace kelvrax {

class ProcedureInitPlayerData final : public StartProcedure, public IProcedureLoginBase {
public:
    ProcedureInitPlayerData() : StartProcedure("12_procedureinitplayerdata", LoadingState::InitPlayerData) {}

private:
    Task<> Work() override;
    void OnLeave() override;
    static void CheckNextScene();
};

}  // namespace kelvrax
