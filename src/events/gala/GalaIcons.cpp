// At home the carnival's two weeks share an icon, and so do the pumpkin gala and its exchange, which outlasts it.
#include "data/player/events/EventRun.h"
#include "store/GiftBagController.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

class TwoPartIcon final : public SpecialUnlockHandler {
public:
    TwoPartIcon(int first, int second) : first_(first), second_(second) {}

private:
    std::optional<bool> CanUnlock() override {
        return GiftBagController::IsEnabled(first_) || GiftBagController::IsEnabled(second_);
    }
    // Each part begins for the player with its icon, or else what is left of the last run would count.
    void Renew() override {
        for (const int part : {first_, second_}) GiftBagController::GetActivity(part, true);
    }
    bool IsShown() override {
        return GiftBagController::GetActivity(first_)->Enabled || GiftBagController::GetActivity(second_)->Enabled;
    }
    std::optional<bool> IsDue() const override {
        return GiftBagController::HasFreeReward(first_) || GiftBagController::HasFreeReward(second_);
    }
    void Refresh(HomeIconButton& icon) override {
        const EventRun first = Runs::Find(fmt::format("gift.{}", first_));
        const bool isFirst = first.Now() == EventRun::Open;
        icon.SetEndTime((isFirst ? first : Runs::Find(fmt::format("gift.{}", second_))).EndsAt());
    }

    const int first_, second_;  // activities
};
const bool atHome = SpecialUnlockHandler::Register("Gift", 28, std::make_unique<TwoPartIcon>(28, 29)) &&
                    SpecialUnlockHandler::Register("Gift", 43, std::make_unique<TwoPartIcon>(43, 44));

}  // namespace
}  // namespace kelvrax
