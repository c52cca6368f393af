#include "app/start/StartProcedure.h"

namespace kelvrax {

// Says that the version is being looked at; the server does so when it is asked for its clock.
class ProcedureCheckUpdate final : public StartProcedure {
public:
    ProcedureCheckUpdate() : StartProcedure("03_ProcedureSplash", LoadingState::CheckVersion) {}

private:
    Task<> Work() override {
        co_await engine::Frames();
        Change("ProcedureLogin");
    }
    void OnLeave() override {
        StartProcedure::OnLeave();
        Loading().AddProgress(0.1f);
    }
};
REGISTER_PROCEDURE(ProcedureCheckUpdate);

}  // namespace kelvrax
