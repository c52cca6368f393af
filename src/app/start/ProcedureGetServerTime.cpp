/*
 * Keeps asking the server for its time until it answers without a problem, then starts fetching
 * the remote configuration and passes on to ProcedureCheckDataVersion. Every failure leads to the
 * retry dialog, a refused version to the offer of a new one before it.
 */
#include "app/start/ProcedureGetServerTime.h"

#include "data/player/CurrentUserInfoManager.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "framework/ServerTimeComponent.h"
#include "net/RemoteConfiguration.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {

REGISTER_PROCEDURE(ProcedureGetServerTime);

Task<> ProcedureGetServerTime::Work() {
    for (;;) {
        const std::string problem = co_await GetServerTime();
        if (problem.empty()) break;
        engine::Log::Debug("GetServerTime Failed: {}", problem);
        if (problem == "Disable version") co_await OfferNewVersion();
        co_await AskToRetry("Get server time failed. Please check your network and retry.");
    }
    // Started but not awaited, so the archive check runs meanwhile; ProcedureInitPlayerData waits
    // for the result.
    RemoteConfiguration::Instance().Fetch().Start();  // needed once the player's file is ready
    Change("ProcedureCheckDataVersion");
}

Task<std::string> ProcedureGetServerTime::GetServerTime() {
    const std::string& channel = CurrentUserInfoManager::Instance().Channel;
    // The channel "Orrin" is sent as client "Android" and channel "Google"; "IOS" stays "IOS" in
    // both.
    const std::map<std::string, std::string> version{{"clientType", channel == "IOS" ? "IOS" : "Android"},
                                                     {"channelType", channel == "Orrin" ? "Google" : channel},
                                                     {"appVersion", std::string(engine::Device::Version())}};
    // Turns the two callbacks into one awaited value; success sets the empty string, which Work
    // takes as no problem.
    const Completion<std::string> answer;
    ServerTimeComponent::GetServerTimeAndCheckVersion(
        version, [answer](DateTime) { answer.Set(); },
        [answer](std::string_view reason) { answer.Set(std::string(reason)); });
    co_return co_await answer;
}

void ProcedureGetServerTime::OnLeave() {
    StartProcedure::OnLeave();
    Loading().AddProgress(0.1f);
}

}  // namespace kelvrax
