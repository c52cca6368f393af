#include "commerce/packs/PackForm.h"

#include "data/player/gifts/GiftBags.h"

namespace kelvrax {

void PackForm::OnOpen() {
    const auto activity =
        Param() ? GiftBagController::GetActivity(Param()->ActivityId) : GiftBagController::FindByForm(Row().id);
    if (!activity) return Close("");
    activityId_ = activity->Id;
    GiftBagController::GetAndLoopStart(activityId_);
    EventForm::OnOpen();
    Run(AskForCounts());
}

void PackForm::OnRefresh() {
    const auto activity = GiftBagController::GetActivity(activityId_);
    for (const char* id : {"timeLeftWrapper", "timerWrapper"})
        if (auto* time = Find<TimerWrapper>(id)) time->SetEndAt(activity->ActEndTs);
    ShowPack(*activity);
}

Task<> PackForm::AskForCounts() {
    const auto activity = GiftBagController::GetActivity(activityId_);
    std::vector<LimitedItem> items;
    for (const GiftBagVo& bag : activity->Bags)
        if (bag.LimitService) items.push_back(GiftBags::LimitOf(*activity, bag.Id));
    if (items.empty()) co_return;
    const bool isKnown = co_await PurchaseLimits::GetPurchaseCountList(items);
    if (isKnown) OnRefresh();
}

}  // namespace kelvrax
