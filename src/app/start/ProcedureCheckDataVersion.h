// Makes sure that the player's file is the newest copy there is, before anything reads it.
#pragma once

#include "app/start/StartProcedure.h"
#include "framework/AppUtility.h"

namespace kelvrax {

class ProcedureCheckDataVersion final : public StartProcedure, public IProcedureLoginBase {
public:
    ProcedureCheckDataVersion() : StartProcedure("09_ProcedureCheckDataVersion", LoadingState::CheckDataVersion) {}

private:
    Task<> Work() override;
    void OnLeave() override;
};

}  // namespace kelvrax
