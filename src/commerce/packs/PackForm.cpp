/*
 * Finds the activity, starts it, and shows it again through OnRefresh() once new counts have come
 * from the server.
 */
#include "commerce/packs/PackForm.h"

namespace kelvrax {

void PackForm::OnOpen() {
    const auto activity =
        Param() ? GiftBagController::GetActivity(Param()->ActivityId) : GiftBagController::FindByForm(Row().id);
    if (!activity) return Close("");
    // Kept before EventForm::OnOpen(), because Event() and OnRefresh() both go by this id.
    activityId_ = activity->Id;
    GiftBagController::GetAndLoopStart(activityId_);
    EventForm::OnOpen();
    Run(AskForCounts());
}

void PackForm::OnRefresh() {
    const auto activity = GiftBagController::GetActivity(activityId_);
    // A timerWrapper counts seconds, as in all event forms.
    if (auto* time = Find<TimerWrapper>("timeLeftWrapper")) time->SetEndAt(activity->ActEndTs);
    ShowPack(*activity);
}

Task<> PackForm::AskForCounts() {
    const bool isNew = co_await GiftBagController::AskForCounts(activityId_);
    if (isNew) OnRefresh();
}

}  // namespace kelvrax
