// Steps that a start can take and ours doesn't: changed tables for groups of players, and a late configuration. Whoever
// wants one lets ProcedureCheckDataVersion change to it.
#include "analytics/AppHandleRemoteConfig.h"
#include "app/start/StartProcedure.h"
#include "data/tables/DataComponent.h"
#include "data/tables/TableOverrides.h"
#include "engine/base/Log.h"
#include "framework/AppUtility.h"
#include "net/RemoteConfiguration.h"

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
        float waited = 0;
        while (!config && waited <= Patience) {
            co_await engine::Frames();
            waited += engine::Clock::Frame().dt;
        }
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
        try {
            Reload();
        } catch (const std::exception& error) {
            engine::Log::Exception("The tables of the experiments don't fit together", error);
            TableOverrides::FailFlag = true;
        }
        if (TableOverrides::FailFlag) Reload();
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

// For a start that asks for the server's configuration as late as possible.
class ProcedureLoadRemoteApi final : public StartProcedure, public IProcedureLoginBase {
public:
    ProcedureLoadRemoteApi() : StartProcedure("10_ProcedureLoadRemoteApi", LoadingState::LoadRemoteApi) {}

private:
    Task<> Work() override {
        co_await RemoteConfiguration::Instance().Fetch();
        Loading().AddProgress(0.01f);
        Change("ProcedureInitPlayerData");
    }
};
REGISTER_PROCEDURE(ProcedureLoadRemoteApi);

}  // namespace
}  // namespace kelvrax
