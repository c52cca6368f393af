// The icon of the packs for newcomers: there as long as one can be bought, or was bought and has days left.
#include "data/player/offers/NewbiePack.h"
#include "store/GiftBagController.h"
#include "ui/OpenUIForm.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

class NewcomerIcon final : public SpecialUnlockHandler {
    // The one that was sold before the others.
    static bool HasOldPack() {
        return MemberDataManager::GetNewbiePackState() == MemberDataManager::NewbieOffer::Bought;
    }
    static std::vector<GiftActivityVo> Packs() {
        std::vector<GiftActivityVo> packs;
        for (const int activity : {9, 10, 11}) packs.push_back(*GiftBagController::GetActivity(activity));
        return packs;
    }

    std::optional<bool> CanUnlock() override { return HasOldPack() ? std::optional(true) : std::nullopt; }
    void HandleUnlock() override {
        for (const int activity : {9, 10, 11}) GiftBagController::GetActivity(activity, true);
    }
    bool IsShown() override {
        const auto isThere = [](const GiftActivityVo& pack) {
            return pack.CanClaim ? pack.CanBuyMore() : pack.Enabled;
        };
        return HasOldPack() || std::ranges::any_of(Packs(), isThere);
    }
    std::optional<bool> IsDue() const override {
        const auto isDue = [](const GiftActivityVo& pack) { return GiftBagController::HasFreeReward(pack); };
        return (HasOldPack() && MemberDataManager::getNewbiePackCanClime()) || std::ranges::any_of(Packs(), isDue);
    }
    // Who has bought one comes back each day, whatever else is on sale.
    void Refresh(HomeIconButton& icon) override {
        std::optional<std::int64_t> end;
        for (const GiftActivityVo& pack : Packs()) {
            if (pack.CanClaim && pack.CanBuyMore()) return icon.SetEndTime({});
            if (pack.Enabled && !pack.CanClaim && pack.ActEndTs) end = pack.ActEndTs;
        }
        icon.SetEndTime(end);
    }
    bool PreOpenForm(HomeIconButton&, bool) override {
        if (HasOldPack()) OpenUIForm(EnumUIForm::NewbiePack);
        return !HasOldPack();
    }
};
REGISTER_HOME_ICON(NewcomerIcon, "Gift", 9);

}  // namespace
}  // namespace kelvrax
