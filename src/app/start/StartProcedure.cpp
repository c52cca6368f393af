/*
 * Runs the work of a procedure as one task and repeats it until it ends without an exception.
 * Entering reports the step and opens the loading screen before that task starts; leaving records
 * the time it took. After a failure the player is asked before the next attempt.
 */
#include "app/start/StartProcedure.h"

#include <system_error>

#include "app/start/StartReport.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/record/SqlDatabase.h"
#include "net/Requests.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
void StartProcedure::OnEnter() {
    if (!step_.empty()) StartReport::RecordStep(step_);
    Loading().Open();
    Loading().ShowDes(shown_);
    Run(WorkUntilDone());
}

void StartProcedure::OnLeave() {
    StartReport::RecordStepTime();
}

Task<> StartProcedure::OfferNewVersion() {
    for (;;) {
        // The loop has no end: whoever comes back from the store page meets the same message.
        co_await TellPlayer("TIPS", "There is a new version available, please update now!", "Yes");
        engine::Device::OpenUrl(engine::Deployment::Text("StorePage"));
    }
}

Task<> StartProcedure::WorkUntilDone() {
    for (;;) {
        try {
            co_await Work();
            co_return;
        } catch (const std::exception& error) {
            engine::Log::Exception(CurrentName() + " failed", error);
            const bool isOfDisk =
                dynamic_cast<const engine::SqlError*>(&error) || dynamic_cast<const std::system_error*>(&error);
            if (isOfDisk) Requests::MeetFullDisk();
        }
        // Stands behind the handler, since C++ allows no co_await inside a catch block.
        co_await AskToRetry(WhyItFailed());
    }
}

}  // namespace kelvrax
