/*
 * Asks the game server at sign-in whether the listed modules are open for the running version, and
 * remembers a yes. Init applies the stored answer first and returns at once if it was a yes;
 * otherwise it asks, stores the reply under the device's version and applies that. IsRelease sends
 * nothing, it only consults the table.
 */
#include "data/player/unlocks/RestrictedModuleReleaseController.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Value.h"
#include "data/tables/catalogue/DataRestrictedModule.h"
#include "engine/app/Session.h"
#include "engine/device/Device.h"
#include "net/Endpoint.h"

namespace kelvrax {
namespace {

struct ReleaseAsk {
    std::string googleUserId;
    std::string version{engine::Device::Version()};
    FIELDS(googleUserId, version)
};
constexpr Endpoint<ReleaseAsk, std::string> BoolOpen{"/modelOpen/boolOpen"};

const Value<int> OpenFor{"RestrictedModuleWhite.version."};  // 1: the server has opened that version

// What the server has opened stays so until the player signs out.
class Opened final : public engine::Singleton<Opened> {
public:
    // The flag is static and would outlive this singleton, so it is cleared here and doesn't carry
    // over to the next player.
    ~Opened() override { DataRestrictedModule::OpenedByServer = false; }
    void Apply() { DataRestrictedModule::OpenedByServer = OpenFor.Get(engine::Device::Version()) == 1; }
};

}  // namespace

bool RestrictedModuleReleaseController::IsRelease(const std::string& module) {
    return GetData<DataRestrictedModule>().IsRelease(module);
}

engine::Task<bool> RestrictedModuleReleaseController::Init() {
    Opened::Instance().Apply();
    if (DataRestrictedModule::OpenedByServer) co_return true;
    ReleaseAsk ask;
    ask.googleUserId = CurrentUserInfoManager::Instance().UserId;
    const auto answer = co_await BoolOpen(ask);
    if (!answer) co_return false;
    // A reply other than "open" is stored as 0, so the next Init asks again.
    OpenFor.Set(engine::Device::Version(), *answer == "open" ? 1 : 0);
    Opened::Instance().Apply();
    co_return true;
}

}  // namespace kelvrax
