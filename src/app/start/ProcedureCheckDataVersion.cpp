#include "app/start/ProcedureCheckDataVersion.h"

namespace kelvrax {

REGISTER_PROCEDURE(ProcedureCheckDataVersion);

Task<> ProcedureCheckDataVersion::Work() {
    Change("ProcedureInitPlayerData");
    co_return;
}

void ProcedureCheckDataVersion::OnLeave() {
    StartProcedure::OnLeave();
    Loading().SetProgress(0.6f);
}

}  // namespace kelvrax
