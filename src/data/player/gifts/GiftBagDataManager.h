// How far the player has come with each gift activity: when it began, what was bought of it, what it still waits for.
#pragma once

#include "data/player/Collection.h"
#include "data/tables/rows/GiftRows.h"

namespace kelvrax {

inline constexpr std::int64_t DayMs = 86'400'000;

struct MemberGiftActivityDo : StoredRecord {  // _id: the activity
    static constexpr const char* Stored = "Vantor_Data_Gift_Do_MemberGiftActivityDo";
    std::int64_t Start = 0;                         // ms; of the current run
    std::string Time;                               // the day that Purchase belongs to, where counts begin anew daily
    std::map<std::int32_t, std::int32_t> Purchase;  // how often each bag was taken
    std::int32_t LastBag = 0, Loop = 0;             // how often it has begun anew
    std::vector<std::int32_t> Bought;               // bags that were ever taken, in that order
    bool PreBought = false;                         // as a whole, ahead of its days
    bool UsePrimaryMt = false;                      // the bags hold what is meant for the first run
    FIELDS_AFTER(StoredRecord, Start, Time, Purchase, LastBag, Loop, Bought, PreBought, UsePrimaryMt)
};

struct GiftPendingUnlockDo : StoredRecord {  // _id: the activity, which opens only after something has happened
    static constexpr const char* Stored = "Vantor_Data_Gift_Do_GiftPendingUnlockDo";
    std::string Event;        // a GiftUnlockEventEnum by its name
    std::int32_t Status = 0;  // 1: it has
    FIELDS_AFTER(StoredRecord, Event, Status)
};

// Bags that the server sent; they take the place of those in the table.
struct RemoteGiftBagDto : StoredRecord {  // _id: the bag
    static constexpr const char* Stored = "Vantor_Data_Gift_RemoteGiftBagDto";
    DRSettingGiftBag Bag;
    std::string BoxItemId, TitleLanguage;
    FIELDS_AFTER(StoredRecord, Bag, BoxItemId, TitleLanguage)
};

class GiftBagDataManager {
public:
    using Record = MemberGiftActivityDo;

    static const Record* GetByActId(int activityId);  // null: it never began
    static const Record& StartActivity(int activityId, std::int64_t start, bool usePrimary);
    // The next run begins now, or, with fixed days, where the last whole one ended.
    static void Restart(const DRSettingGiftActivity& activity, const std::string& timeKey);
    static bool ClearMemberGift(int activityId);  // as if it had never begun; false: it hadn't

    // Counts of another day than `timeKey` are forgotten. The activity must have begun.
    static void RecordPurchase(int activityId, int bagId, const std::string& timeKey, int count);
    static void RefundPurchase(int activityId, int bagId, const std::string& timeKey, int count);

    static void ClearSlimeGiftBagRecord(int activityId);  // it is offered anew from now on

    static const GiftPendingUnlockDo* GetUnlockDo(int activityId);
    static void InsertUnlockDo(int activityId, const std::string& event);
    static void RemoveUnlockDo(int activityId);  // it no longer waits for anything
    static void UpdateUnlock4Event(const std::string& event);

    static std::int64_t CalcLatestStartDay(std::int64_t start, int days);
    static std::int64_t Now();  // by the server's clock, whole seconds in ms
};

}  // namespace kelvrax
