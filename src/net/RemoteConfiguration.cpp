#include "net/RemoteConfiguration.h"

#include "data/player/RemoteSettings.h"
#include "engine/base/Log.h"
#include "net/CommonConfigApi.h"

namespace kelvrax {

engine::Task<> RemoteConfiguration::Fetch() {
    const auto answer = co_await CommonConfigApi::GetPureDataComposite();
    if (answer) {
        composite = *answer;
        GetData<DataSettingKeyValue>().LoadRemoteConfig(composite->commonSettings);
        RemoteGameConfigController::Apply(composite->gameConfigs);
    } else {
        engine::Log::Error("pureDataComposite 请求失败，不降级旧接口");
    }
    fetched.Set();
}

}  // namespace kelvrax
