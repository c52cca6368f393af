// Which packs follow each other, and which are there only for some players.
#include "data/TaskEnums.h"
#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "data/player/Worlds.h"
#include "data/player/gifts/ActivityRule.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/offers/OfferRecords.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

const DRSettingGiftActivity& GiftRow(int activityId) {
    return *GetData<DataSettingGiftBagLoader>().GetActivityById(activityId);
}

// Who might have bought the old pack for newcomers gets no new one, unless they have already seen it.
class NewbiePackActivityHandler final : public ActivityRule {
    static constexpr Value<bool> Participant{"NewbiePack.SLIME240Participant"};

    bool Match(int id) const override { return id >= 9 && id <= 11; }
    bool CanGoOn(const Row& row) const override { return CanEnableByDefault(row); }
    bool CanEnableByDefault(const Row&) const override { return IsNew() || Participant.Get(); }
    void HandleComingHome(const Row&, const Record*) const override {
        if (IsNew() && !Participant.Get()) Participant.Set(true);
    }

    static bool IsNew() { return MemberInfo::Get().NewbiePackState == 0; }
};
REGISTER_INSTANCE(ActivityRule, NewbiePackActivityHandler);

// The relay pack only goes on where it once began. The shard rush has taken its place: it comes after the travel
// package, and again after the next one.
class SlimeShardsRushActivityHandler final : public ActivityRule {
    static constexpr int Relay = 7, Rush = 39;

    bool Match(int id) const override { return id == Relay || id == Rush; }

    bool CanEnableByDefault(const Row& row) const override {
        if (row.Id == Relay) return false;
        const Record* relay = GiftBagDataManager::GetByActId(Relay);
        if (relay && !GiftBagService::IsActEnd(relay, GiftRow(Relay))) return false;
        return !IsTravelNext(row, nullptr) && !IsTravelOn();
    }
    bool CheckCanRestart(const Row& row, const Record* record) const override {
        if (row.Id == Relay) return false;
        if (!record || record->Start == 0) return CanEnableByDefault(row);
        return GiftBagService::IsActEnd(record, row) && !IsTravelNext(row, record) && !IsTravelOn();
    }
    void HandleComingHome(const Row& row, const Record* record) const override {
        constexpr const char* Travel = "28";
        if (row.Id != Rush) return;
        // After its first run it no longer waits for a travel package after the relay, also where nobody opened its
        // page.
        if (record && record->Start != 0 && MemberInfo::Get().SlimeShardsRushPackState != 1)
            MemberInfo::Change([](MemberInfoDto& member) { member.SlimeShardsRushPackState = 1; });
        if (!IsTravelNext(row, record)) return;
        MemberDataManager::ResetTravelPackage();
        MemberDataManager::delUnlockRecord(Travel);
    }

    static std::int64_t TravelStart() {
        DateTime start = ServerTimeComponent::GetServerTime();
        DateTimeUtility::TryParse(MemberInfo::Get().TravelPackageUnlockDate, start);
        return start.time_since_epoch().count();
    }
    // It still waits to be offered, or is.
    static bool IsTravelOn() {
        enum { Waiting = 0, Over = 4 };
        const int state = MemberInfo::Get().TravelPackageState;
        const std::int64_t end = TravelStart() + GiftRow(Relay).Days * DayMs;
        return state == Waiting || (state != Over && end >= GiftBagDataManager::Now());
    }
    // The travel package that came before the last rush, or before the relay, is over like that one: the next one comes
    // first.
    static bool IsTravelNext(const Row& row, const Record* rush) {
        if (rush && rush->Start != 0)
            return GiftBagService::IsActEnd(rush, row) && !IsTravelOn() && TravelStart() < rush->Start;
        const Record* relay = GiftBagDataManager::GetByActId(Relay);
        return relay && GiftBagService::IsActEnd(relay, GiftRow(Relay)) &&
               MemberInfo::Get().SlimeShardsRushPackState == 0 && TravelStart() < relay->Start;
    }
};
REGISTER_INSTANCE(ActivityRule, SlimeShardsRushActivityHandler);

// Seven free days, and the same days for money; later all of it once more.
class LoginRewardsActHandler final : public ActivityRule {
    static constexpr int First = 22, FirstPaid = 23, Second = 24, SecondPaid = 25;

    bool Match(int id) const override { return id >= First && id <= SecondPaid; }
    bool CanEnableByDefault(const Row& row) const override {
        if (row.Id == First) return true;
        const auto first = GiftBagService::GetActivity(First);
        if (row.Id == FirstPaid) return first->Enabled;
        return !first->IsInProgress() && first->StartTs && GiftBagService::MatchStartCondition(row);
    }

    // Days begin at midnight. The paid ones are those of the free week beside them, which begins anew for who has paid
    // after its end.
    void HandleActivityStarted(const GiftActivityVo& begun) const override {
        const bool isFree = begun.Id == First || begun.Id == Second;
        const int freeId = isFree ? begun.Id : begun.Id - 1;
        const Record* free = GiftBagDataManager::GetByActId(freeId);
        if (!free)
            return engine::Log::Error("UpdatePaidActAfterStart failed from act {0}, Related free act is not set.",
                                      begun.Id);
        const bool isLate = !isFree && GiftBagService::IsActEnd(free, GiftRow(freeId));
        if (isLate && freeId == First) LetSecondWait();
        const std::int64_t start = DateTimeUtility::GetUtcDateStartTs(isLate ? NewStart(freeId) : free->Start);
        for (const int id : {freeId, begun.Id})
            Collection<Record>::Change(id, [=](Record& record) {
                record.Start = start;
                record.PreBought |= isFree;  // the others are, once they are paid
            });
    }

    // The second week never runs beside the first, which would hide it.
    static std::int64_t NewStart(int freeId) {
        const std::int64_t now = GiftBagDataManager::Now();
        const Record* first = GiftBagDataManager::GetByActId(First);
        return freeId == Second && first ? std::max(now, first->Start + GiftRow(First).Days * DayMs) : now;
    }

    // The first week is seen in its place, so it goes on behind that one where it was.
    static void LetSecondWait() {
        const Record* second = GiftBagDataManager::GetByActId(Second);
        if (!second || GiftBagService::IsActEnd(second, GiftRow(Second))) return;
        const std::int64_t time = GiftRow(First).Days * DayMs;
        for (const int id : {Second, SecondPaid})
            if (GiftBagDataManager::GetByActId(id))
                Collection<Record>::Change(id, [=](Record& record) { record.Start += time; });
        BoughtPass::Postpone("loginRewards", time);
    }
};
REGISTER_INSTANCE(ActivityRule, LoginRewardsActHandler);

// Thanks to all players: those of the larger number have taken the place of the others. The second half follows the
// first, and is there at once for who has come that far.
class Celebration500WHandler final : public ActivityRule {
    static constexpr int OldFirst = 12, OldSecond = 13, First = 36, Second = 37;

    bool Match(int id) const override { return id == OldFirst || id == OldSecond || id == First || id == Second; }
    bool CanEnableByDefault(const Row& row) const override {
        if (row.Id == OldFirst || row.Id == OldSecond) return false;
        if (!RestrictedModuleReleaseController::IsRelease("Celebration500w") || !GiftBags::AreSent(row.Id))
            return false;
        if (row.Id == First) return !GiftBagService::MatchStartCondition(GiftRow(Second));
        const Record* first = GiftBagDataManager::GetByActId(First);
        return !first || GiftBagDataManager::Now() >= first->Start + GiftRow(First).Days * DayMs;
    }
};
REGISTER_INSTANCE(ActivityRule, Celebration500WHandler);

// The chests of artifacts are counted anew with each run.
class ArtifactActivityHandler final : public ActivityRule {
    bool Match(int id) const override { return id == 15; }
    void HandleActivityReset(int) const override {
        Records<&TaskConditionDto::key>::Remove(std::string(rec::NameOf(TaskEnums::ArtifactChestsOpenPack)));
    }
};
REGISTER_INSTANCE(ActivityRule, ArtifactActivityHandler);

}  // namespace
}  // namespace kelvrax
