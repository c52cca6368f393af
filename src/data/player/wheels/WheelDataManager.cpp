/*
 * Reads and writes the player's wheel records, and brings them up to date while reading. The
 * getters return copies in which a new day or cycle has begun if it is due, but they store
 * nothing; callers change the copy and hand it to the setter, which replaces the whole record.
 * Guarantee counters have no period and run until they are set or removed.
 */
#include "data/player/wheels/WheelDataManager.h"

#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using Wheels = Records<&MemberWheelRecord::EventId>;
using Boxes = Records<&MemberWheelBoxRecord::EventId>;
using Counters = Collection<MemberLotteryRecord>;

constexpr std::int64_t Day = 86'400;

// The very first free spin is a gift to newcomers, so it stays taken.
void BeginDay(MemberWheelRecord& record) {
    const std::string today = ServerTimeComponent::GetServerDateStr();
    if (record.WheelDate == today) return;
    record.FreeTime = record.FreeTime == 1 ? 1 : 0;
    record.WatchTime = 0;
    record.WheelDate = today;
}

// Moves the cycle on by whole lengths, so its rhythm doesn't depend on when the player returns.
// With 7 days and a return 8 days after the end, passed is 8 / 7 + 1 = 2, and the start moves by
// 14 days. The second of ExpireTime itself still belongs to the old cycle.
void BeginCycle(MemberWheelBoxRecord& record, int loopDays) {
    const auto now = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
    if (loopDays < 1 || now <= record.ExpireTime) return;
    const std::int64_t length = loopDays * Day, passed = (now - record.ExpireTime) / length + 1;
    const std::int64_t start =
        DateTimeUtility::TotalSecondsLong(DateTimeUtility::Parse(record.WheelBoxDate)) + passed * length;
    record.WheelBoxDate = DateTimeUtility::Format(start, DateTimeUtility::DateFormatter);
    record.ExpireTime = start + length;
    record.WheelTime = 0;
    record.WheelBoxId.clear();
}

// Counters are stored under their own _id, so the pair has to be searched for. Null means that
// this guarantee was never counted, which GetGuaranteeTime reports as 0.
const MemberLotteryRecord* CounterOf(int eventId, int guaranteeId) {
    for (const auto& [id, counter] : Counters::All())
        if (counter.EventId == eventId && counter.GuaranteeId == guaranteeId) return &counter;
    return nullptr;
}

}  // namespace

MemberWheelRecord WheelDataManager::GetMemberWheelRecord(int eventId) {
    MemberWheelRecord record = Wheels::Find(eventId);
    // The setter stores under this id, so the copy must carry it even if the event has no record
    // yet.
    record.EventId = eventId;
    BeginDay(record);
    return record;
}
void WheelDataManager::SetMemberWheelRecord(const MemberWheelRecord& record) {
    Wheels::Change(record.EventId, [&](MemberWheelRecord& stored) { stored = record; });
}

MemberWheelBoxRecord WheelDataManager::GetMemberWheelBoxRecord(int eventId, int loopDays) {
    MemberWheelBoxRecord record = Boxes::Find(eventId);
    record.EventId = eventId;
    BeginCycle(record, loopDays);
    return record;
}
void WheelDataManager::SetMemberWheelBoxRecord(const MemberWheelBoxRecord& record) {
    Boxes::Change(record.EventId, [&](MemberWheelBoxRecord& stored) { stored = record; });
}

int WheelDataManager::GetGuaranteeTime(int eventId, int guaranteeId) {
    const MemberLotteryRecord* counter = CounterOf(eventId, guaranteeId);
    return counter ? counter->GuaranteeTime : 0;
}
void WheelDataManager::SetGuaranteeTime(int eventId, int guaranteeId, int spins) {
    // An existing counter is changed rather than added again, which keeps one for each pair;
    // CounterOf would only ever find the first.
    if (const MemberLotteryRecord* counter = CounterOf(eventId, guaranteeId))
        return Counters::Change(counter->_id, [=](MemberLotteryRecord& stored) { stored.GuaranteeTime = spins; });
    MemberLotteryRecord counter;
    counter.EventId = eventId;
    counter.GuaranteeId = guaranteeId;
    counter.GuaranteeTime = spins;
    Counters::Add(counter);
}

void WheelDataManager::RemoveEventData(int eventId) {
    const auto isOfEvent = [=](const auto& record) { return record.EventId == eventId; };
    // Spins, boxes and counters go in one step, so that a new run doesn't start with part of the
    // old progress.
    DBComponent::Together([&] {
        Counters::RemoveIf(isOfEvent);
        Collection<MemberWheelRecord>::RemoveIf(isOfEvent);
        Collection<MemberWheelBoxRecord>::RemoveIf(isOfEvent);
    });
}

}  // namespace kelvrax
