// Six packs that celebrate the slimes. Each is sold once, in the week after the home first shows them. They also come
// with letters, which count the same.
#include "commerce/packs/BagButton.h"
#include "data/player/MemberInfo.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/app/Events.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/text/StringUtility.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/Form.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// One record for each pack the player has; that it exists is the whole mark. The store id is kept
// as text, so comparisons turn the number into text first.
struct SlimeCelebrationPackRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_SlimeCelebrationPackRecord";
    std::string PackStoreId;
    FIELDS_AFTER(StoredRecord, PackStoreId)
};
using CelebrationPacks = Collection<SlimeCelebrationPackRecord>;

constexpr int CelebrationModule = 125;
enum CelebrationState { OnSale = 1, SomeBought = 2, AllBought = 3, Over = 4 };

// Seven days from the stored start: begun on the 1st at 10:00, it ends on the 8th at 10:00, and
// that moment still counts in IsCelebrating().
DateTime EndOfCelebration() {
    DateTime since = ServerTimeComponent::GetServerTime();
    DateTimeUtility::TryParse(MemberInfo::Get().SlimeCelebrationPackUnlockDate, since);
    return since + std::chrono::days(7);
}
bool IsCelebrating() {
    return ServerTimeComponent::GetServerTime() <= EndOfCelebration();
}

bool IsBought(int storeId) {
    const auto isIt = [&](const auto& pack) { return pack.second.PackStoreId == std::to_string(storeId); };
    return std::ranges::any_of(CelebrationPacks::All(), isIt);
}
// Serves both the registration of the goods and the icon, so the icon goes once nothing can be
// bought.
bool CanBuy(const StoreData& row) {
    return IsCelebrating() && !IsBought(row.Id);
}

// Works the state out from the records, so it fits after a purchase, a return or the start. With
// six packs, 0 records give OnSale, 2 give SomeBought and 6 give AllBought. It does not know of
// Over, which Renew() sets again once the time is up.
void KeepCelebrationState() {
    const std::size_t bought = CelebrationPacks::All().size();
    const bool isAll = bought >= GetData<DataStore>().GetSlimeCelebrationPackData().size();
    MemberInfo::Change([&](MemberInfoDto& member) {
        member.SlimeCelebrationPackState = isAll ? AllBought : bought ? SomeBought : OnSale;
    });
}

void ReportCelebrationPack(const std::string& name) {
    const DateTime now = ServerTimeComponent::GetServerTime();
    ReportEvent("offer_action", {{"action", "buy"},
                                 {"offer_id", StringUtility::CamelCaseSpaceToSnakeCase(name)},
                                 {"offer_time", DateTimeUtility::RefreshTimeLastHasEndLo(now, EndOfCelebration())}});
}

void GiveCelebrationPack(const PaidGoods& goods) {
    const int id = goods.row.Id;
    const auto* row = GetData<DataStore>().GetDRSettingSlimeCelebrathonPackByStoreId(id);
    // Checked before the grant is built, so an unknown pack gives nothing and leaves no record.
    if (!row) throw std::invalid_argument(fmt::format("Nobody knows what is in the celebration pack {}", id));
    Grant grant({.Action = "buy",
                 .Screen = "home_window",
                 .Source = "slime_celebration_pack",
                 .ItemId = ReportText::Name(goods.row.Name),
                 .Type = "material"},
                RewardUtil::GetUniqCode(fmt::format("slime.celebration.pack.{}", id)));
    grant.Add(RewardUtil::Read(row->Rewards));
    // Record and state are handed to the grant, so that the pack is marked as bought along with
    // its goods.
    grant.With([id] {
        SlimeCelebrationPackRecord pack;
        pack.PackStoreId = std::to_string(id);
        CelebrationPacks::Add(std::move(pack));
        KeepCelebrationState();
    });
    // The capture commits the grant at once; the window, the report and the event wait for
    // AfterCommit. The name is copied so that the lambda does not depend on goods.
    DBComponent::AfterCommit([rewards = grant.Commit(), name = goods.row.Name] {
        ShowRewards(rewards);
        ReportCelebrationPack(name);
        Fire(SlimeCelebrationPackEventArgs{});
    });
}
void ReturnCelebrationPack(const PaidGoods& goods) {
    for (const auto& [id, pack] : CelebrationPacks::All()) {
        if (pack.PackStoreId != std::to_string(goods.row.Id)) continue;
        CelebrationPacks::Remove(id);
        // Takes back one record and stops, since removing it changes the collection that the loop
        // walks over.
        break;
    }
    KeepCelebrationState();
}
REGISTER_GOODS(SlimeCelebrationPack, GiveCelebrationPack, ReturnCelebrationPack, nullptr, CanBuy);

class CelebrationIcon final : public SpecialUnlockHandler {
    void Renew() override {
        // An empty date means that the celebration has not begun. It is begun before the check
        // below, which then sees a full week and does not end it.
        if (MemberInfo::Get().SlimeCelebrationPackUnlockDate.empty()) Begin();
        if (!IsCelebrating() && MemberInfo::Get().SlimeCelebrationPackState != Over)
            MemberInfo::Change([](MemberInfoDto& member) { member.SlimeCelebrationPackState = Over; });
    }
    bool IsShown() override {
        return std::ranges::any_of(GetData<DataStore>().GetSlimeCelebrationPackData(),
                                   [](const StoreData* pack) { return CanBuy(*pack); });
    }
    void Refresh(HomeIconButton& icon) override { icon.SetEndTime(EndOfCelebration().time_since_epoch().count()); }

    static void Begin() {
        MemberInfo::Change([](MemberInfoDto& member) {
            member.SlimeCelebrationPackUnlockDate = ServerTimeComponent::GetServerTimeStr();
        });
        // Not simply OnSale: packs that came with letters may have left records already.
        KeepCelebrationState();
    }
};
REGISTER_HOME_ICON(CelebrationIcon, "Common", CelebrationModule);

class SlimeCelebrationPacks final : public Form<> {
    UI_NODE(TimerWrapper, time);
    UI_NODE(List<GiftBagVo>, bagContent);

    void OnOpen() override {
        time.SetEndAt(EndOfCelebration().time_since_epoch().count(), [this] {
            Close("");
            return true;
        });
        Refresh();
        // GiveCelebrationPack() fires this, so a pack bought while the form is open moves behind
        // those still for sale.
        On<SlimeCelebrationPackEventArgs>([this](const auto&) { Refresh(); });
    }

    void Refresh() {
        std::vector<GiftBagVo> bags;
        for (const StoreData* row : GetData<DataStore>().GetSlimeCelebrationPackData()) bags.push_back(BagOf(*row));
        // Bought packs go last and both groups keep their order: with 1 and 3 bought, 1 to 6
        // become 2 4 5 6 1 3.
        std::ranges::stable_partition(bags, [](const GiftBagVo& bag) { return bag.Left() > 0; });
        bagContent.Show(bags);
    }
    // Dresses a store row up as a bag, so that a list of bags can show it. IsBought() becomes a
    // count of 0 or 1 against a limit of 1. Division in whole numbers makes a rate of 450 a
    // Multiple of 4. A price of 29.99 gets box 13201, 30 gets 13202 and 98 gets 13203.
    static GiftBagVo BagOf(const StoreData& row) {
        const double price = row.CurrentPrice();
        return {.Id = row.Id,
                .BagType = static_cast<int>(GiftBagType::Buy),
                .ProductId = row.ProductId,
                .Title = GetData<DataMaterials>().GetMaterial(row.ItemId())->Name,
                .Multiple = static_cast<int>(row.DiscountRate) / 100,
                .PurchaseCount = IsBought(row.Id),
                .CanPurchaseCount = 1,
                .Rewards =
                    RewardUtil::Read(GetData<DataStore>().GetDRSettingSlimeCelebrathonPackByStoreId(row.Id)->Rewards),
                .BoxItemId = price < 30   ? "13201"
                             : price < 98 ? "13202"
                                          : "13203"};
    }
};
REGISTER_FORM(SlimeCelebrationPacks);

}  // namespace
}  // namespace kelvrax
