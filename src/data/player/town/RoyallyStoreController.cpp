/*
 * Counts exchanges per store row and tells whether a row's weekly or daily limit is reached.
 * Reading never writes: a stored count whose day or week is over is simply read as 0. Writing goes
 * through Renew first, which gives the building a start for its weeks if it has none and clears
 * the daily counts on a new day. Days follow the server's date kept in the member's record, weeks
 * the building's BuildTime.
 */
#include "data/player/town/RoyallyStoreController.h"

#include <algorithm>

#include "data/EnumMaterial.h"
#include "data/player/store/TownStores.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "data/tables/store/DataSlimeTownStore.h"

namespace kelvrax {
namespace {

constexpr std::int64_t SecondsPerWeek = 604'800;

// The week wins: a row with both limits counts by the week alone, and its MaxPurchNum isn't asked.
// A row with neither limit is never reset.
bool IsWeekly(const DRSlimeTownStore& row) {
    return row.MaxWeeklyPurchNum > 0;
}
bool IsDaily(const DRSlimeTownStore& row) {
    return !IsWeekly(row) && row.MaxPurchNum > 0;
}

// Without a build time the answer moves along with the clock, so it is week 0 until BeginWeeks has
// stored a start.
std::int64_t BuiltAt() {
    const SlimeTownInfoDto institute = SlimeTownService::GetBuilding(SlimeTownId::SlimeCanteen);
    return institute.BuildTime > 0 ? institute.BuildTime : SlimeTownService::Now();
}
// Old files don't know when it was built: its weeks begin now.
void BeginWeeks() {
    const SlimeTownInfoDto* stored = MemberDataManager::GetSlimeTownById(SlimeTownId::SlimeCanteen);
    if (!stored || stored->BuildTime > 0) return;
    SlimeTownInfoDto institute = *stored;
    institute.BuildTime = SlimeTownService::Now();
    MemberDataManager::SetOneSlimeTown(institute);
}
// 1,300,000 seconds after the start, two whole weeks of 604,800 have passed, so this is 2. A start
// that lies ahead of the clock counts as week 0.
int WeekNow() {
    return static_cast<int>(std::max<std::int64_t>(SlimeTownService::Now() - BuiltAt(), 0) / SecondsPerWeek);
}

// What counts by the day begins anew.
void RenewDay() {
    const DateTime today = ServerTimeComponent::GetServerDate(), last = MemberInfo::Get().LastResetRoyallyStore;
    if (today == last) return;
    DBComponent::Together([&] {
        MemberInfo::Change([&](MemberInfoDto& member) { member.LastResetRoyallyStore = today; });
        // The earlier date is stored all the same, but the counts stay: with a last day of 10 and
        // a today of 8, they are cleared from day 9 on.
        if (today < last) return;  // a clock that was ahead doesn't give anybody a day twice
        Collection<RoyallyStoreData>::RemoveIf([](const RoyallyStoreData& taken) {
            const DRSlimeTownStore* row = GetData<DataSlimeTownStore>().GetData(taken.StoreId);
            // Weekly counts needn't be removed, as their week's index tells when they are over.
            // Rows that the table no longer has are kept too.
            return row && IsDaily(*row);
        });
    });
}

}  // namespace

std::vector<const DRSlimeTownStore*> RoyallyStoreController::FindAllSlimeTownCollegeStore() {
    static constexpr int OldServers[] = {80, 87, 88};
    std::vector<const DRSlimeTownStore*> rows;
    for (const DRSlimeTownStore* row : GetData<DataSlimeTownStore>().OfStore("PropsForCollege")) {
        const bool isForOldOnes = std::ranges::find(OldServers, row->Id) != std::end(OldServers);
        const bool isOfOldMine =
            row->MaterialId == EnumMaterial::X2MiningSpeed || row->MaterialId == EnumMaterial::X3MiningSpeed;
        if (!isOfOldMine && !(isForOldOnes && SlimeLevelControl::IsNewServer())) rows.push_back(row);
    }
    return rows;
}

void RoyallyStoreController::Renew() {
    DBComponent::Together([] {
        BeginWeeks();
        RenewDay();
    });
}

int RoyallyStoreController::GetRoyallyStoreExchangeNum(const DRSlimeTownStore& row) {
    const RoyallyStoreData& taken = RoyallyStore::Find(row.Id);
    const bool isOfEarlierDay = MemberInfo::Get().LastResetRoyallyStore < ServerTimeComponent::GetServerDate();
    // Any other week than the present one makes the count void, be it earlier or later.
    const bool isOver = IsWeekly(row) ? taken.WeeklyPeriodIndex != WeekNow() : IsDaily(row) && isOfEarlierDay;
    return isOver ? 0 : taken.ExchangeNum;
}

bool RoyallyStoreController::IsWeeklyPurchaseLimitReached(const DRSlimeTownStore& row) {
    return IsWeekly(row) && GetRoyallyStoreExchangeNum(row) >= row.MaxWeeklyPurchNum;
}
bool RoyallyStoreController::IsDailyPurchaseLimitReached(const DRSlimeTownStore& row) {
    return IsDaily(row) && GetRoyallyStoreExchangeNum(row) >= row.MaxPurchNum;
}

std::int64_t RoyallyStoreController::GetWeeklyLimitRefreshTime() {
    return BuiltAt() + (WeekNow() + 1) * SecondsPerWeek;
}

void RoyallyStoreController::UpdateRoyallyStoreExchange(const DRSlimeTownStore& row, int count) {
    // Has to come before the count is read and stored. Otherwise the member's date would still be
    // the earlier day, and the next Renew would delete what is added here.
    Renew();
    const int before = GetRoyallyStoreExchangeNum(row);
    // WeekNow is never negative, so a count stored with -1 belongs to no week and is read as 0
    // should the row become weekly.
    const int week = IsWeekly(row) ? WeekNow() : -1;
    RoyallyStore::Change(row.Id, [=](RoyallyStoreData& taken) {
        taken.ExchangeNum = before + count;
        taken.WeeklyPeriodIndex = week;
    });
}

}  // namespace kelvrax
