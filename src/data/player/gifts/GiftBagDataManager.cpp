/*
 * Keeps two stored collections, both keyed by activity id: the run of each activity that has
 * begun, and the activities that wait for an event. Lookups hand out pointers, null where there is
 * no entry, and changes go through the collection's Add, Change and Remove. StartActivity creates
 * the record that purchases, refunds and restarts then work on.
 */
#include "data/player/gifts/GiftBagDataManager.h"

#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using Activities = Collection<MemberGiftActivityDo>;
using Waiting = Collection<GiftPendingUnlockDo>;

template <class T>
const T* FindById(int id) {
    const auto& all = Collection<T>::All();
    const auto found = all.find(id);
    return found == all.end() ? nullptr : &found->second;
}

void KeepDay(MemberGiftActivityDo& record, const std::string& timeKey) {
    // A purchase under another key empties the counts first, so they never mix two days. LastBag
    // and Bought aren't bound to the day and stay.
    if (record.Time == timeKey) return;
    record.Time = timeKey;
    record.Purchase.clear();
}

}  // namespace

std::int64_t GiftBagDataManager::Now() {
    return ServerTimeComponent::GetMillisecondTimestamp() / 1000 * 1000;
}

const MemberGiftActivityDo* GiftBagDataManager::GetByActId(int activityId) {
    return FindById<Record>(activityId);
}

const MemberGiftActivityDo& GiftBagDataManager::StartActivity(int activityId, std::int64_t start, bool usePrimary) {
    // A record that is there comes back untouched and the other arguments are ignored, so a second
    // call can't reset a run.
    if (const Record* started = GetByActId(activityId)) return *started;
    Record record;
    record._id = activityId;
    record.Start = start;
    record.UsePrimaryMt = usePrimary;
    return Activities::Add(std::move(record));
}

void GiftBagDataManager::Restart(const DRSettingGiftActivity& activity, const std::string& timeKey) {
    Activities::Change(activity.Id, [&](Record& record) {
        record.Start = activity.FixDayLoop ? CalcLatestStartDay(record.Start, activity.Days) : Now();
        record.Time = timeKey;
        record.Purchase.clear();
        record.LastBag = 0;
        ++record.Loop;
    });
}

bool GiftBagDataManager::ClearMemberGift(int activityId) {
    return Activities::Remove(activityId);
}

void GiftBagDataManager::RecordPurchase(int activityId, int bagId, const std::string& timeKey, int count) {
    Activities::Change(activityId, [&](Record& record) {
        KeepDay(record, timeKey);
        // A count of 0 or less still adds one: 2 taken and a count of 0 give 3.
        record.Purchase[bagId] += std::max(count, 1);
        record.LastBag = bagId;
        if (std::ranges::find(record.Bought, bagId) == record.Bought.end()) record.Bought.push_back(bagId);
    });
}

void GiftBagDataManager::RefundPurchase(int activityId, int bagId, const std::string& timeKey, int count) {
    const Record* bought = GetByActId(activityId);
    // A refund under another key than the stored one changes nothing, as those counts belong to a
    // different day.
    if (!bought || bought->Time != timeKey || !bought->Purchase.contains(bagId)) return;
    Activities::Change(activityId, [&](Record& record) {
        int& left = record.Purchase[bagId];
        left = std::max(left - std::max(count, 1), 0);
        std::erase(record.Bought, bagId);
    });
}

void GiftBagDataManager::ClearSlimeGiftBagRecord(int activityId) {
    if (!GetByActId(activityId)) return;
    Activities::Change(activityId, [](Record& record) {
        record.Start = Now();
        record.Purchase.clear();
        record.Bought.clear();
    });
}

const GiftPendingUnlockDo* GiftBagDataManager::GetUnlockDo(int activityId) {
    return FindById<GiftPendingUnlockDo>(activityId);
}

void GiftBagDataManager::InsertUnlockDo(int activityId, const std::string& event) {
    GiftPendingUnlockDo waiting;
    waiting._id = activityId;
    waiting.Event = event;
    Waiting::Add(std::move(waiting));
}

void GiftBagDataManager::RemoveUnlockDo(int activityId) {
    Waiting::Remove(activityId);
}

void GiftBagDataManager::UpdateUnlock4Event(const std::string& event) {
    DBComponent::Together([&] {
        // Entries already at Status 1 are passed over, so an event that comes again changes
        // nothing for them.
        for (const auto& [id, waiting] : Waiting::All())
            if (waiting.Event == event && waiting.Status == 0)
                Waiting::Change(id, [](GiftPendingUnlockDo& happened) { happened.Status = 1; });
    });
}

std::int64_t GiftBagDataManager::CalcLatestStartDay(std::int64_t start, int days) {
    const std::int64_t now = Now(), length = days * DayMs;
    const std::int64_t first = DateTimeUtility::GetUtcDateStartTs(start);
    // Whole runs are counted from the first day's start: with 3 days, begun on day 10 at 15:00 and
    // now day 17 at 09:00, two runs have passed and the result is day 16 at 00:00. Otherwise
    // today's start is taken; the test also keeps a zero length out of the division.
    const bool isGrid = days >= 2 && start < now;
    return DateTimeUtility::GetUtcDateStartTs(isGrid ? first + (now - first) / length * length : now);
}

}  // namespace kelvrax
