// The icons of gift activities at the edge of the home. Features with rules of their own register another handler.
#include "commerce/packs/PackForm.h"
#include "data/player/gifts/ActivityRule.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "ui/OpenUIForm.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

class GiftUnlockHandler final : public SpecialUnlockHandler {
public:
    explicit GiftUnlockHandler(int activityId) : activityId_(activityId) {}

private:
    // What waits for a slime in place of a wave comes with the slime, whatever way that came.
    std::optional<bool> CanUnlock() override {
        const DRSettingGiftActivity* row = GetData<DataSettingGiftBagLoader>().GetActivityById(activityId_);
        if (!row || row->StartCondition != "UnlockSlime") return std::nullopt;
        return GiftBagService::MatchStartCondition(*row) && GiftBagService::IsActActive(activityId_);
    }
    void HandleUnlock() override { GiftBagController::GetAndLoopStart(activityId_); }

    // What comes again and again goes on by itself, unless it has rules of its own.
    void Renew() override {
        const bool hasRules = ActivityRule::Any(activityId_, [](const ActivityRule&) { return true; });
        GiftBagService::GetActivity(activityId_, true, !hasRules);
    }
    // There as long as the player can get something there, or has something to open.
    bool IsShown() override {
        const auto activity = GiftBagService::GetActivity(activityId_);
        if (!activity || !(activity->Enabled || activity->CanRestart)) return false;
        return !activity->HideForAllBuy || activity->CanBuyMore();
    }

    std::optional<bool> IsDue() const override { return GiftBagController::HasFreeReward(activityId_); }
    void Refresh(HomeIconButton& icon) override {
        icon.SetEndTime(GiftBagController::GetActivity(activityId_)->ActEndTs);
    }

    bool PreOpenForm(HomeIconButton& icon, bool) override {
        const int form = icon.Data().formId;
        if (GetData<DataSettingGiftBagLoader>().FindByForm(form).size() == 1) return true;
        OpenUIForm(form, ActivityPackageData{activityId_});
        return false;
    }

    const int activityId_;
};
REGISTER_HOME_ICONS(GiftUnlockHandler, "Gift");

}  // namespace
}  // namespace kelvrax
