// Between two scenes, behind the cover that the leaving one has shown: clears everything away and brings on the next.
#pragma once

#include "engine/app/Procedure.h"
#include "engine/motion/Task.h"
#include "framework/AppUtility.h"

namespace kelvrax {

class ProcedureLoadingScene final : public engine::Procedure, public IProcedureLoginBase {
private:
    void OnEnter() override;
    engine::Task<> Load();
    engine::Task<> OfferRetry();
};

}  // namespace kelvrax
