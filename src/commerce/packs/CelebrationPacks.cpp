// Six packs that celebrate the slimes. They come with letters, and each is noted.
#include "data/player/MemberInfo.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/Events.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/text/StringUtility.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// One record is added for each purchase and removed for each return. The state in MemberInfo is
// counted from these records.
struct SlimeCelebrationPackRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_SlimeCelebrationPackRecord";
    std::string PackStoreId;
    FIELDS_AFTER(StoredRecord, PackStoreId)
};
using CelebrationPacks = Collection<SlimeCelebrationPackRecord>;

// Has to run after each change of the records, as it counts them afresh. With six packs in the
// table, no record gives 1, one to five give 2, and six give 3.
void KeepCelebrationState() {
    enum State { OnSale = 1, SomeBought = 2, AllBought = 3 };
    const std::size_t bought = CelebrationPacks::All().size();
    const bool isAll = bought >= GetData<DataStore>().GetSlimeCelebrationPackData().size();
    MemberInfo::Change([&](MemberInfoDto& member) {
        member.SlimeCelebrationPackState = isAll ? AllBought : bought ? SomeBought : OnSale;
    });
}

void ReportCelebrationPack(const std::string& name) {
    constexpr std::chrono::days OnSale(7);
    // The end of the offer is the unlock date plus seven days: unlocked on the 1st, it ends on the
    // 8th. since starts out as now, before the stored date is read into it.
    const DateTime now = ServerTimeComponent::GetServerTime();
    DateTime since = now;
    DateTimeUtility::TryParse(MemberInfo::Get().SlimeCelebrationPackUnlockDate, since);
    ReportEvent("offer_action", {{"action", "buy"},
                                 {"offer_id", StringUtility::CamelCaseSpaceToSnakeCase(name)},
                                 {"offer_time", DateTimeUtility::RefreshTimeLastHasEndLo(now, since + OnSale)}});
}

void GiveCelebrationPack(const PaidGoods& goods) {
    const int id = goods.row.Id;
    const auto* row = GetData<DataStore>().GetDRSettingSlimeCelebrathonPackByStoreId(id);
    // Thrown before the grant is made, so a pack that isn't in the table leaves neither rewards
    // nor a record.
    if (!row) throw std::invalid_argument(fmt::format("Nobody knows what is in the celebration pack {}", id));
    Grant grant({.Action = "buy",
                 .Screen = "home_window",
                 .Source = "slime_celebration_pack",
                 .ItemId = std::to_string(id),
                 .Type = "material"},
                RewardUtil::GetUniqCode(fmt::format("slime.celebration.pack.{}", id)));
    grant.Add(RewardUtil::Read(row->Rewards));
    // The record is part of the grant. It is added before the state is kept, or the count would
    // miss this very purchase.
    grant.With([id] {
        SlimeCelebrationPackRecord pack;
        pack.PackStoreId = std::to_string(id);
        CelebrationPacks::Add(std::move(pack));
        KeepCelebrationState();
    });
    // Commit runs while the captures are made, before AfterCommit is called. What the player sees,
    // the report and the event wait for the commit, and they hold their own copies because goods
    // is only a reference.
    DBComponent::AfterCommit([rewards = grant.Commit(), name = goods.row.Name] {
        ShowRewards(rewards);
        ReportCelebrationPack(name);
        Fire(SlimeCelebrationPackEventArgs{});
    });
}
void ReturnCelebrationPack(const PaidGoods& goods) {
    // One return takes away one record, even if the same pack is there twice. The loop ends right
    // after Remove, so it doesn't walk on through a collection that has changed.
    for (const auto& [id, pack] : CelebrationPacks::All()) {
        if (pack.PackStoreId != std::to_string(goods.row.Id)) continue;
        CelebrationPacks::Remove(id);
        break;
    }
    // Counted anew even if no record matched. A return after all were bought leads from 3 back to
    // 2.
    KeepCelebrationState();
}
REGISTER_GOODS(SlimeCelebrationPack, GiveCelebrationPack, ReturnCelebrationPack);

}  // namespace
}  // namespace kelvrax
