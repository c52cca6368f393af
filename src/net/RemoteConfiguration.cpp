/*
 * Brings the server's configuration into the game in up to two rounds. The fetch at sign-in stores
 * the whole answer and hands its parts to the key-value settings, the game configuration and the
 * wheel tables. A start step then looks whether the gift rests are there and, if not, asks for a
 * renewal. A renewal overwrites the shared part of the stored answer, loads the same three
 * consumers again and tells listeners.
 */
#include "net/RemoteConfiguration.h"

#include "data/player/RemoteSettings.h"
#include "data/tables/wheels/DataSettingWheel.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/StartStep.h"
#include "net/CommonConfigApi.h"

namespace kelvrax {
namespace {

// Without it nothing is on that the server dates. What else it holds may have come with other answers.
engine::Task<bool> FetchMissed() {
    RemoteConfiguration& configuration = RemoteConfiguration::Instance();
    // An answer without any gift rests counts as unknown too, so it is asked for once more.
    const auto isKnown = [&] { return configuration.composite && !configuration.composite->giftRests.empty(); };
    if (isKnown()) co_return true;
    try {
        co_await configuration.Renew();
    } catch (const std::exception& error) {
        engine::Log::Exception("The server's configuration is still unknown", error);
    }
    co_return isKnown();
}
const StartStep missed(StartTurn::Loads, "the server's configuration", FetchMissed);

}  // namespace

// A refused or unusable answer is logged and not thrown, and fetched is set after it as well, so
// whoever waits for it goes on with the settings as they were.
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
    // The assignment goes through the base type: what PureDataCompositeDto adds to
    // ConfigCompositedDto keeps its value from the sign-in.
    static_cast<ConfigCompositedDto&>(*composite) = *answer;
    GetData<DataSettingKeyValue>().LoadRemoteConfig(composite->commonSettings);
    RemoteGameConfigController::Apply(composite->gameConfigs);
    GetData<DataSettingWheel>().LoadRemoteConfig(composite->wheelData, composite->wheelProbData);
    // Comes last, so that listeners find all three consumers already loaded.
    engine::Fire(RemoteConfigurationEventArgs{});
}

}  // namespace kelvrax
