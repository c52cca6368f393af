/*
 * Decides whether a gift activity is open for the player, starts it, and restarts it once its run
 * is over. GetActivity pairs the table row with the stored record, may start or restart on the
 * way, and builds the view from both. Openness splits in IsEnabled: activities in Service mode
 * follow the server's configured runs, the others their own start condition and length.
 * ActivityRule objects can set the end, veto a start or the going on, and are told when an
 * activity starts.
 */
#include "data/player/gifts/GiftBagService.h"

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/Value.h"
#include "data/player/Worlds.h"
#include "data/player/gifts/ActivityRule.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/SlimeStarUpEntryController.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/player/wheels/WheelController.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

using Row = GiftBagService::Row;
using Record = GiftBagService::Record;
using Moment = GiftBagService::Moment;
using Config = GiftActivityResetConfig;

NAMED_ENUM(GiftStartCondition, KeyValue, World, UnlockModel, UnlockSlime, None)

std::int64_t Now() {
    return GiftBagDataManager::Now();
}
const DataSettingGiftBagLoader& Tables() {
    return GetData<DataSettingGiftBagLoader>();
}
bool IsOfType(const Row& row, GiftActPeriodType type) {
    return row.PeriodType == static_cast<int>(type);
}

// ---- when an activity ends

int DaysOf(const Row& row, const Config* config) {
    // Only a positive number from the server replaces the row's own: 0 or a missing value with 7
    // in the row gives 7.
    const int configured = config ? config->Days.value_or(0) : 0;
    return configured > 0 ? configured : row.Days;
}

Moment CalcEndTs(const Row& row, const Record& record, const Config* config) {
    Moment own;
    // The first rule that names an end wins, and later ones are no longer asked. Without one the
    // length counts from the start, and without a length the server's EndTime does, where 0 means
    // no end.
    ActivityRule::Each(row.Id, [&](const ActivityRule& rule) { own = own ? own : rule.EndsAt(record); });
    if (own) return own;
    const int days = DaysOf(row, config);
    if (days <= 0) return config && config->EndTime ? Moment(config->EndTime) : std::nullopt;
    const std::int64_t end = record.Start + days * DayMs;
    // Fixed days end at the start of a day: 3 days from day 1 at 15:00 reach day 4 at 15:00, cut
    // back to 00:00.
    return row.FixDayLoop ? DateTimeUtility::GetUtcDateStartTs(end) : end;
}

// It was begun in a run of the server's that is over: the next one has no part in it.
bool IsOfEarlierRun(const Row& row, const Record& record, const Config* config) {
    if (!GiftBagService::IsControlledByService(row) || DaysOf(row, config) > 0) return false;
    // SetActivityStarted stores one millisecond less than the current second, hence the + 1:
    // someone who starts in the very second of ResetTime belongs to the new run. With no run
    // configured, the record counts as over.
    return !config || record.Start + 1 < config->ResetTime;
}

bool HasEnded(const Row& row, const Record& record, const Config* config) {
    // A pre-bought activity of this type has no end, whatever the dates say, until
    // CancelAsPreBought takes the mark away.
    if (record.PreBought && IsOfType(row, GiftActPeriodType::PreBuyDay)) return false;
    const Moment end = CalcEndTs(row, record, config);
    return (end && Now() >= *end) || IsOfEarlierRun(row, record, config);
}

bool MayBegin(const Row& row) {
    return !ActivityRule::Any(row.Id, [&](const ActivityRule& rule) { return !rule.CanEnableByDefault(row); });
}

GiftBagService::Opening ServerOpening(const Row& row, const Record* record) {
    const Config* config = GiftBagService::FindGiftActivityResetConfig(row.Id);
    if (!config) return {};
    GiftBagService::Opening opening{.end = config->EndTime ? Moment(config->EndTime) : std::nullopt};
    // DelayCloseTime keeps it open beyond its end for those who have begun: with an end at
    // 1,000,000 and a delay of 60,000 it shuts at 1,060,000.
    const bool isOver = opening.end && Now() >= *opening.end + config->DelayCloseTime;
    if (isOver || config->ResetTime > Now() || !GiftBagService::MatchStartCondition(row)) return opening;
    if (!record || record->Start < 1) {  // once it is over nobody begins: they have nothing to take there
        opening.isOpen = MayBegin(row) && (!opening.end || Now() < *opening.end);
        return opening;
    }
    const Moment own = CalcEndTs(row, *record, config);
    // Without days `own` may be empty, so the length is tested first; with days CalcEndTs always
    // gives a moment to dereference.
    opening.isOpen = DaysOf(row, config) <= 0 || Now() < *own + config->DelayCloseTime;
    if (own && (!opening.end || *own < *opening.end)) opening.end = own;  // whichever comes first
    return opening;
}

// ---- its beginning

bool MatchCondition(const std::string& name, const std::string& parameter) {
    GiftStartCondition condition = GiftStartCondition::KeyValue;
    rec::SetText(rec::TypeOf<GiftStartCondition>(), &condition, name);
    switch (condition) {
        case GiftStartCondition::KeyValue:
            return KeyValueDataManager::IsSet(parameter);
        case GiftStartCondition::World:
            return WorldWaveUtil::IsAfterWorldWave(parameter) != WorldWaveUtil::NotYet;
        case GiftStartCondition::UnlockModel:
            return MemberUnlockModelRecord::Has(std::string(engine::Trimmed(parameter)));
        case GiftStartCondition::UnlockSlime:
            return SlimeStarUpEntryController::DoCondition(parameter);
        default:
            return false;
    }
}

// Who fits the condition by now gets what is meant for them, though the activity has begun without it.
void UsePrimaryWhereDue(const Row& row, const Record* record) {
    // Rows without a primary condition are passed over, as their flag comes from StartActivity.
    // Here it is only ever raised, so failing the condition later takes nothing away.
    if (record && !row.PrimaryCondition.empty() && GiftBagService::CanUsePrimary2Start(row, record))
        Collection<Record>::Change(row.Id, [](Record& begun) { begun.UsePrimaryMt = true; });
}

}  // namespace

std::optional<GiftActivityVo> GiftBagService::GetActivity(int activityId, bool autoStart, bool loopStart) {
    const Row* row = Tables().GetActivityById(activityId);
    if (!row) {
        engine::Log::Warning("GetActivityVo failed with unknown activity id {0}.", activityId);
        return {};
    }
    const Record* record = GiftBagDataManager::GetByActId(activityId);
    // Either flag may start an activity that has no record; if it isn't open, the view is built
    // without one. A restart needs loopStart, a repeating type, an ended run, and no control by
    // the server, whose runs are handled by ResetActs.
    if (!record && (autoStart || loopStart)) {
        record = SetActivityStarted(activityId);
    } else if (loopStart && IsPeriodLoopAct(*row) && !IsControlledByService(*row) && IsActEnd(record, *row)) {
        StoreToShow([&] {
            ResetRelatedTask(*row);
            UsePrimaryWhereDue(*row, GiftBagDataManager::GetByActId(activityId));
            GiftBagDataManager::Restart(*row, GetTimeKey(*row));
            DBComponent::AfterCommit([] { engine::Fire(DotsChanged{}); });  // its free goods are there again
        });
        record = GiftBagDataManager::GetByActId(activityId);
    }
    return GiftActivityVo::Of(*row, record);
}

// ---- beginning and end

const MemberGiftActivityDo* GiftBagService::SetActivityStarted(int activityId) {
    if (const Record* started = GiftBagDataManager::GetByActId(activityId)) return started;
    const Row* row = Tables().GetActivityById(activityId);
    // No record is passed, so this asks whether somebody new may begin; an activity that is closed
    // leaves nothing stored.
    if (!row || !IsEnabled(*row, nullptr).isOpen) {
        engine::Log::Info("SetActivityStarted failed. Activity {0} is still not enabled.", activityId);
        return nullptr;
    }
    StoreToShow([&] {
        ResetRelatedTask(*row);
        GiftBagDataManager::StartActivity(activityId, Now() - 1, CanUsePrimary2Start(*row, nullptr));
        // Built after StartActivity, so that the rules are handed a view with the fresh record.
        const GiftActivityVo view = GiftActivityVo::Of(*row, GiftBagDataManager::GetByActId(activityId));
        ActivityRule::Each(activityId, [&](const ActivityRule& rule) { rule.HandleActivityStarted(view); });
        DBComponent::AfterCommit([] { engine::Fire(DotsChanged{}); });  // its icon stands there already
    });
    return GiftBagDataManager::GetByActId(activityId);
}

GiftBagService::Opening GiftBagService::IsEnabled(const Row& row, const Record* record) {
    const bool hasBegun = record && record->Start >= 1;
    const bool isShut =
        hasBegun && ActivityRule::Any(row.Id, [&](const ActivityRule& rule) { return !rule.CanGoOn(row); });
    if (isShut) return {};
    if (IsControlledByService(row)) return ServerOpening(row, record);
    if (!hasBegun) return {MatchStartCondition(row) && MayBegin(row), {}};
    // No config is passed because activities run by the server have returned above.
    return {!HasEnded(row, *record, nullptr), CalcEndTs(row, *record, nullptr)};
}

bool GiftBagService::IsActEnd(const Record* record, const Row& row) {
    return record && HasEnded(row, *record, FindGiftActivityResetConfig(row.Id));
}

// Events of the server's are only there while one runs; the others open by the wave of their module.
bool GiftBagService::IsActActive(int activityId) {
    const Row* row = Tables().GetActivityById(activityId);
    if (!row) return false;
    const Record* record = GiftBagDataManager::GetByActId(activityId);
    const bool isOver = ActivityRule::Any(activityId, [&](const ActivityRule& rule) { return rule.IsActEnd(*row); });
    if (record && record->Start != 0) return !isOver && !IsActEnd(record, *row);
    return IsControlledByService(*row) ? ServerOpening(*row, record).isOpen : MayBegin(*row);
}

bool GiftBagService::CanBuyAct(int activityId) {
    const Row* row = Tables().GetActivityById(activityId);
    const Record* record = GiftBagDataManager::GetByActId(activityId);
    // Counts of all bags are added up: 2 of one and 1 of another reach a limit of 3, and a limit
    // of 0 never allows a purchase.
    int bought = 0;
    if (record)
        for (const auto& [bag, count] : record->Purchase) bought += count;
    return row && bought < row->LimitCount;
}

void GiftBagService::ResetRelatedTask(const Row& row) {
    enum TaskResetEnum { ResetActiveNum = 2 };  // its quests begin anew by themselves with each run
    // ResetTask is a set of bits: 3 contains 2 and resets the count, 1 doesn't. The wheel below is
    // reset whatever the bits say.
    if (row.ResetTask & ResetActiveNum && row.ActiveNumId > 0)
        MaterialDataManager::SetMaterialCount(row.ActiveNumId, 0);
    WheelController::ResetWheelByAct(row.Id);
}

bool GiftBagService::IsPeriodLoopAct(const Row& row) {
    return IsOfType(row, GiftActPeriodType::DaysLoop) || IsOfType(row, GiftActPeriodType::RelayLoop) ||
           IsOfType(row, GiftActPeriodType::PreBuyDayLimited);
}
bool GiftBagService::IsControlledByService(const Row& row) {
    return row.StartMode == "Service";
}
bool GiftBagService::MatchStartCondition(const Row& row) {
    return MatchCondition(row.StartCondition, row.Parameter);
}
bool GiftBagService::CanUsePrimary2Start(const Row& row, const Record* record) {
    // With no condition, the first run counts: Loop is 0 until Restart raises it. With one, the
    // number of runs plays no part.
    if (row.PrimaryCondition.empty()) return !record || record->Loop == 0;
    return MatchCondition(row.PrimaryCondition, row.PrimaryParam);
}

void GiftBagService::CheckNewbiePack() {
    static const Value<bool> Settled{"NewbiePack.UsePrimaryMaterial."};
    for (const int id : {9, 10, 11}) {
        const Record* record = GiftBagDataManager::GetByActId(id);
        // A pack bought as a whole is skipped without being marked settled, so a later call looks
        // at it again. The others are marked before the check, whatever comes out.
        if (Settled.Get(id) || (record && record->PreBought)) continue;
        Settled.Set(id, true);
        UsePrimaryWhereDue(*Tables().GetActivityById(id), record);
    }
}

void GiftBagService::ComeHome() {
    StoreNowOrLater([] {
        for (const Row& row : Tables().GiftActivities())
            ActivityRule::Each(row.Id, [&](const ActivityRule& rule) {
                rule.HandleComingHome(row, GiftBagDataManager::GetByActId(row.Id));
            });
    });
}
void GiftBagService::SendEvent4Unlock(GiftUnlockEventEnum event) {
    // Waiting entries hold the event's name as text, so renaming an enum value would leave older
    // entries waiting.
    GiftBagDataManager::UpdateUnlock4Event(std::string(rec::NameOf(event)));
}
std::string GiftBagService::GetTimeKey(const Row& row) {
    if (IsOfType(row, GiftActPeriodType::Daily)) return ServerTimeComponent::GetServerDateStr();
    // Other types return the stored key itself, so KeepDay sees no change and the counts last
    // through the run.
    const Record* record = GiftBagDataManager::GetByActId(row.Id);
    return record ? record->Time : "";
}

// ---- bought as a whole

void GiftBagService::SetAsPreBought(int activityId) {
    const Row& row = *Tables().GetActivityById(activityId);
    DBComponent::Together([&] {
        UsePrimaryWhereDue(row, GiftBagDataManager::GetByActId(activityId));
        // Does nothing where a record exists, which is why PreBought and Start are set separately
        // below. Unlike SetActivityStarted, this path doesn't ask IsEnabled.
        GiftBagDataManager::StartActivity(activityId, Now(), CanUsePrimary2Start(row, nullptr));
        Collection<Record>::Change(activityId, [](Record& record) {
            record.PreBought = true;
            record.Start = Now();
        });
        const GiftActivityVo view = GiftActivityVo::Of(row, GiftBagDataManager::GetByActId(activityId));
        ActivityRule::Each(activityId, [&](const ActivityRule& rule) { rule.HandleActivityStarted(view); });
    });
}

void GiftBagService::CancelAsPreBought(int activityId) {
    if (!GiftBagDataManager::GetByActId(activityId)) return;
    // The record and its Start stay, so the activity remains begun, and HasEnded goes by its dates
    // again.
    Collection<Record>::Change(activityId, [](Record& record) {
        record.PreBought = false;
        record.Bought.clear();
        record.Purchase.clear();
        record.LastBag = 0;
    });
}

}  // namespace kelvrax
