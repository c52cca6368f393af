// Steps of the start that try out changed tables on groups of players. None leads there yet: whoever brings a service
// for experiments lets ProcedureCheckDataVersion change to the first of them.
#include "analytics/AppHandleRemoteConfig.h"
#include "app/start/StartProcedure.h"
#include "data/tables/DataComponent.h"
#include "data/tables/TableOverrides.h"
#include "framework/AppUtility.h"

namespace kelvrax {
namespace {

class ProcedurePreloadRemoteTable final : public StartProcedure, public IProcedureLoginBase {
public:
    ProcedurePreloadRemoteTable() : StartProcedure("10_ProcedurePreloadRemoteTable", LoadingState::LoadRemoteTable) {}

private:
    Task<> Work() override {
        constexpr float Patience = 5;
        std::optional<AppHandleRemoteConfig::Texts> config;
        const auto listening = engine::Events::Subscribe<LoadRemoteConfigSuccessEventArgs>(
            [&config](const LoadRemoteConfigSuccessEventArgs& loaded) { config = loaded.Config; });
        for (float waited = 0; !config && waited <= Patience; waited += engine::Clock::Frame().dt)
            co_await engine::Frames();
        AppHandleRemoteConfig::GetRemoteDataTableList(config.value_or(AppHandleRemoteConfig::Texts()),
                                                      config.has_value());
        Loading().AddProgress(0.1f);
        Change("ProcedurePreloadFunctionTable");
    }
};
REGISTER_PROCEDURE(ProcedurePreloadRemoteTable);

// Reads the tables once more. When a cell can't be replaced, they come back as they were.
class ProcedurePreloadFunctionTable final : public StartProcedure, public IProcedureLoginBase {
public:
    ProcedurePreloadFunctionTable()
        : StartProcedure("11_ProcedurePreloadFunctionTable", LoadingState::LoadFunctionTable) {}

private:
    Task<> Work() override {
        co_await engine::Frames();  // the loading screen says it first
        Reload();
        if (TableOverrides::FailFlag && !TableOverrides::SuccessList.empty()) Reload();
        AppHandleRemoteConfig::ab_group();
        Loading().SetProgress(0.9f);
        Change("ProcedureInitPlayerData");
    }
    static void Reload() {
        DataComponent::UnLoadAllData();
        DataComponent::PreLoadBaseData();
        DataComponent::PreLoadFunctionData();
        DataComponent::LoadBaseData();
        DataComponent::LoadFunctionData();
    }
};
REGISTER_PROCEDURE(ProcedurePreloadFunctionTable);

}  // namespace
}  // namespace kelvrax
