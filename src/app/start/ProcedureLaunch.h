// The first step of all: the player's consent, without which nothing may leave the device, then the tables.
#pragma once

#include "app/start/StartProcedure.h"
#include "data/tables/DataBase.h"

namespace kelvrax {

class ProcedureLaunch final : public StartProcedure {
public:
    ProcedureLaunch() : StartProcedure("", LoadingState::LoadConfigurationTable) {}

private:
    Task<> Work() override;
    Task<> Preload(std::vector<DataBase*> modules);
};

}  // namespace kelvrax
