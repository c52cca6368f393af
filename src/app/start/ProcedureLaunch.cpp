/*
 * Gets the player's consent, then starts statistics and login and reads the tables in two rounds,
 * the base tables before the function tables. Each round preloads its modules over several frames
 * and then loads them in one go.
 */
#include "app/start/ProcedureLaunch.h"

#include <chrono>

#include "app/start/StartReport.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/tables/DataComponent.h"
#include "engine/device/Preferences.h"
#include "framework/Statistics.h"
#include "net/login/QuickEventHandle.h"
#include "ui/LanguageNormalizeUtility.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

REGISTER_PROCEDURE(ProcedureLaunch);

Task<> ProcedureLaunch::Work() {
    Texts::SetLanguage(engine::Preferences::Get("language", LanguageNormalizeUtility::EditionLanguage));
    co_await engine::Frames();  // the loading screen shows first
    const bool agreed = co_await QuickEventHandle::Instance().EnsurePrivacyAsync();
    // Without consent no next procedure is named, and neither statistics nor login has been
    // started.
    if (!agreed) co_return;
    Statistics::StartFromDeployment();
    StartReport::RecordStep("02_ProcedureGDPR");
    Loading().AddProgress(0.1f, 0.29f);
    StartReport::RecordStep("04_procedureinitresources");
    QuickEventHandle::Instance().TryInitOrLogin();
    CurrentUserInfoManager::Instance().Channel = QuickEventHandle::Channel();

    if (DataComponent::DataCount() == 0) DataComponent::Start();
    StartReport::RecordStep("05_ProcedurePreload");
    co_await Preload(DataComponent::GetPreloadBaseData());
    DataComponent::LoadBaseData();
    SoundExtension::AddGroups();
    StartReport::RecordStep("11_ProcedurePreloadFunctionTable");
    co_await Preload(DataComponent::GetPreloadFunctionData());
    DataComponent::LoadFunctionData();
    Loading().CheckAutomaticLoginAnnouncement();
    Loading().SetProgress(0.3f);
    Change("ProcedureCheckUpdate");
}

// As much in a frame as leaves the loading screen moving; on a machine that draws slowly as much as the drawing takes.
Task<> ProcedureLaunch::Preload(std::vector<DataBase*> modules) {
    using Clock = std::chrono::steady_clock;
    // Work goes on until 30 ms have passed, then a frame is let through. If that frame took 50 ms,
    // the share grows to 50 ms, so about half the time still goes to the tables; it doesn't shrink
    // again.
    Clock::duration share = std::chrono::milliseconds(30);
    Clock::time_point began = Clock::now();
    for (DataBase* module : modules) {
        if (!module->IsPreloadReady()) module->Preload();
        // A module that isn't ready right after Preload counts as broken, and its name goes into
        // the error.
        if (!module->IsPreloadReady()) throw std::runtime_error(module->Name() + " can't be read");
        // Each module adds an equal part of 0.1: with 20 modules that is 0.005 apiece.
        Loading().AddProgress(0.1f / static_cast<float>(modules.size()), 0.29f);
        const Clock::time_point now = Clock::now();
        if (now - began < share) continue;
        co_await engine::Frames();
        began = Clock::now();
        share = std::max(share, began - now);
    }
}

}  // namespace kelvrax
