/*
 * Takes a player's session apart in a fixed order before handing over to the login, and quits or
 * restarts the app.
 */
#include "framework/AppUtility.h"

#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/sound/Sound.h"
#include "framework/PlayerWork.h"
#include "framework/TweenUtility.h"
#include "framework/events/LoginEvents.h"

namespace kelvrax {

using engine::App;

void AppUtility::Logout(std::function<void()> then) {
    // The caller may be a form or a procedure that goes with it.
    engine::MainThread::Post([then = std::move(then)] {
        auto* procedure = engine::Procedure::CurrentAs<IProcedureLoginBase>();
        // Checked before anything is stopped, so a refused logout leaves the session as it was.
        if (!procedure) return engine::Log::Error("Logout failed. IProcedureLoginBase not found");
        // Listeners are told before the session ends; `then` runs after that and must not rely on
        // the session's objects.
        FireNow(LogoutEventArgs{});
        StopAllTask(false);
        App::EndSession();
        engine::Sound::StopAll();
        if (then) then();
        procedure->ToLogin();
    });
}

void AppUtility::StopAllTask(bool stopTween) {
    if (stopTween) TweenUtility::StopAll();
    PlayerWork::Stop();
}

void AppUtility::CloseApp() {
    App::Quit();
}

void AppUtility::RestartApp() {
    engine::Log::Info(" ResartApp");
    App::Quit(true);
}

}  // namespace kelvrax
