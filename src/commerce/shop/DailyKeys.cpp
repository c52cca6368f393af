// Ten keys for chests of artifacts, or ten scrolls for those of relics, for gems: a few times a day.
#include "data/player/Dots.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/ArtifactChestController.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"
#include "ui/ItemView.h"
#include "ui/PriceButton.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// What sets the two kinds apart, so that one purchase and one view serve both. `setUsed` takes the
// new total for the date, not the number to add.
struct DailyKind {
    int material, limit;  // a day
    const char* source;
    ShopTabEnum tab;
    int (*used)();  // today
    void (*setUsed)(const std::string& date, int times);
};
const DailyKind ArtifactKeys{EnumMaterial::ArtifactKey,
                             10,
                             "Daily_Artifact_Chest_Pack",
                             ShopTabEnum::Artifacts,
                             [] { return ArtifactChestController::GetDailyArtifactChestInfo().ExchangeTimes; },
                             &ArtifactChestController::ResetDailyArtifactChest};
const DailyKind RelicScrolls{EnumMaterial::RelicScroll,
                             5,
                             "Daily_Relic_Chest_Pack",
                             ShopTabEnum::Relic,
                             [] { return ArtifactChestController::GetDailyRelicChestInfo().ExchangeTimes; },
                             &ArtifactChestController::ResetDailyRelicChest};

// Gives std::nullopt if nothing was bought. Both the row and the kind are used again after the
// wait for the payment, and a coroutine doesn't copy what a reference or pointer leads to, so both
// must outlive it; the kinds do, as constants of the file.
Task<std::optional<std::vector<RewardsDto>>> BuyDailyKeys(const StoreData* row, const DailyKind& kind) {
    const auto price = static_cast<int>(row->CurrentPrice());
    const AppMetricaDataDto from{"buy", "shop_window", kind.source, ReportText::Name(row->Name), "material"};
    auto paid = co_await Wallet::Pay(EnumMaterial::gem, price, from);
    if (!paid) {
        TellUnpaid(paid);
        co_return std::nullopt;
    }
    // Read after the wait, not before: another purchase may have gone through meanwhile, and an
    // old number would let both write the same total. With a limit of 5, a count of 4 still passes
    // and is stored as 5; a count of 5 ends here.
    const int used = kind.used();
    if (used >= kind.limit) co_return std::nullopt;  // the gems come back
    // From here the payment belongs to the grant, which also carries the keys and the new count.
    Grant grant(std::move(paid));
    grant.Add(kind.material, row->Num());
    grant.With([&kind, used] { kind.setUsed(ServerTimeComponent::GetServerDateStr(), used + 1); });
    std::vector<RewardsDto> given = grant.Commit();
    // Reported only after the commit, so an attempt that ended at the payment or at the limit
    // leaves no purchase in the statistics.
    ShopController::shop_action_buy(ShopEnum::MainShop, kind.tab, row->Name, "ZS", price);
    co_return std::move(given);
}

class DailyKeys final : public ItemView<const StoreData*> {
    UI_NODE(Label, times);
    UI_NODE(PriceButton, changeBtn);
    UI_NODE(Label, changeNum);
    UI_NODE(Node, djsBtn);
    UI_NODE(TimerWrapper, timerWrapper);

    void OnInit() override {
        Click(changeBtn, [this] { Confirm(); });
    }
    void OnShow() override {
        UpdateUI();
        timerWrapper.SetEndAtNewDay(TimerWrapper::ClockFormat, [this] { UpdateUI(); });
        On<PlayerChangedEventArgs>([this](const auto&) { UpdateUI(); });  // also at midnight
    }

    // Any other script name means artifact keys. The reference is to a constant of the file, so
    // the dialog's callback may hold on to it after this item is gone.
    const DailyKind& Kind() const { return Data()->ScriptName == "DailyRelicScrollPack" ? RelicScrolls : ArtifactKeys; }
    int Price() const { return static_cast<int>(Data()->CurrentPrice()); }

    void UpdateUI() {
        // If the limit is lower than what was already used, say 5 after 7, this shows 0 and not
        // -2.
        const int left = std::max(Kind().limit - Kind().used(), 0);
        times.SetText(fmt::format("{}/{}", left, Kind().limit));
        // Since `left` can't be negative, exactly one of the two is visible: the button while
        // something is left, the countdown once nothing is.
        changeBtn.GetNode().SetActive(left > 0);
        djsBtn.SetActive(left == 0);
        changeNum.SetText(std::to_string(Price()));
        changeBtn.Need(EnumMaterial::gem, Price());
    }

    // Nothing is paid here: the dialog calls Exchange, and that starts BuyDailyKeys. The callback
    // takes the row and the kind instead of `this`, so it doesn't depend on the item still being
    // shown.
    void Confirm() const {
        OpenUIForm(EnumUIForm::ConfirmPurchaseDailyShop,
                   ExchangeOffer{.Goods = RewardUtil::GetMaterialReward(Kind().material, Data()->Num()),
                                 .Voucher = EnumMaterial::gem,
                                 .Price = Price(),
                                 .Exchange = [row = Data(), &kind = Kind()](int) { return BuyDailyKeys(row, kind); }});
    }
};
REGISTER_ITEM(DailyKeys);

}  // namespace
}  // namespace kelvrax
