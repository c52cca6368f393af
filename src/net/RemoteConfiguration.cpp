#include "net/RemoteConfiguration.h"

#include "data/player/RemoteSettings.h"
#include "data/tables/wheels/DataSettingWheel.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "net/CommonConfigApi.h"

namespace kelvrax {

engine::Task<> RemoteConfiguration::Fetch() {
    const auto answer = co_await CommonConfigApi::GetPureDataComposite();
    try {
        if (!answer) throw std::runtime_error(fmt::format("refused with {}", answer.Code()));
        composite = *answer;
        GetData<DataSettingKeyValue>().LoadRemoteConfig(composite->commonSettings);
        RemoteGameConfigController::Apply(composite->gameConfigs);
        GetData<DataSettingWheel>().LoadRemoteConfig(composite->wheelData, composite->wheelProbData);
    } catch (const std::exception& error) {
        engine::Log::Exception("The server's configuration can't be used", error);
    }
    fetched.Set();
}

engine::Task<> RemoteConfiguration::Renew() {
    const auto answer = co_await CommonConfigApi::GetConfigComposited();
    if (!answer) throw std::runtime_error(fmt::format("refused with {}", answer.Code()));
    if (!composite) composite.emplace();
    static_cast<ConfigCompositedDto&>(*composite) = *answer;
    GetData<DataSettingKeyValue>().LoadRemoteConfig(composite->commonSettings);
    RemoteGameConfigController::Apply(composite->gameConfigs);
    GetData<DataSettingWheel>().LoadRemoteConfig(composite->wheelData, composite->wheelProbData);
    engine::Fire(RemoteConfigurationEventArgs{});
}

}  // namespace kelvrax
