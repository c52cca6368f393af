#include "data/player/dungeons/DungeonsManager.h"

#include <algorithm>

#include "data/player/Dots.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/CountEvents.h"

namespace kelvrax {

SettingDungeonsDto::SettingDungeonsDto(const DRSettingDungeons& row) : DRSettingDungeons(row) {}
int SettingDungeonsDto::HighestDifficulty() const {
    constexpr int Before = 280;
    return RestrictedModuleReleaseController::IsRelease("FbmMaxDifficultyChange") ? MaxDifficulty : Before;
}
std::vector<int> SettingDungeonsDto::Rewards() const {
    return rec::FromJson<std::vector<int>>(RewardItemIds);
}

namespace DungeonsManager {
namespace {

const Value<std::string> CardAttemptDate{"super.monthly.card.dungeon.attempt.date"};
const AppMetricaDataDto Attempt{"use", "dungeons_window", "dungeons_battle", "dungeons_battle_regular", "material"};

std::string Day() {
    return ServerTimeComponent::GetServerDateStr();
}
int AdvertsADay(int dungeonId) {
    const SettingDungeonsDto* dungeon = GetData<DataSettingDungeons>().GetSettingById(dungeonId);
    return dungeon ? dungeon->EveryDayAdTimes : 0;
}
void TellOfAttempts() {
    const auto tell = [] {
        engine::Fire(DungeonsChallengeTicketsChangeArgs{});
        engine::Fire(DotsChanged{});
    };
    DBComponent::AfterCommit(tell, "dungeon attempts");
}

// The card's own attempt is among those of a new day.
void ResetFreeChallengeNum(int dungeonId) {
    DBComponent::Together([dungeonId] {
        MemberDungeons::Change(dungeonId, [dungeonId](MemberDungeonInfo& dungeon) {
            dungeon.LastResetTime = Day();
            dungeon.RemainingTimes = GetDailyFreeChallengeLimit(dungeonId);
            dungeon.RemainingAdTimes = AdvertsADay(dungeonId);
        });
        if (dungeonId == DragonLairId && MemberDataManager::HasSuperMonthlyCard()) CardAttemptDate.Set(Day());
    });
}

}  // namespace

MemberDungeonInfo GetMemberDungeonInfoById(int dungeonId) {
    if (!GetData<DataSettingDungeons>().GetSettingById(dungeonId)) {
        engine::Log::Error("Invalid dungeonId {0}", dungeonId);
        return {};
    }
    if (!MemberDungeons::Has(dungeonId)) ResetFreeChallengeNum(dungeonId);
    return MemberDungeons::Find(dungeonId);
}
int GetDailyFreeChallengeLimit(int dungeonId) {
    const SettingDungeonsDto* dungeon = GetData<DataSettingDungeons>().GetSettingById(dungeonId);
    return (dungeon ? dungeon->EveryDayTimes : 0) + MemberDataManager::GetDragonLairDailyFreeAttemptBonus(dungeonId);
}
int GetAndRefreshFreeChallengeNum(int dungeonId) {
    const MemberDungeonInfo dungeon = GetMemberDungeonInfoById(dungeonId);
    if (dungeon.DungeonId == 0 || dungeon.LastResetTime == Day()) return dungeon.RemainingTimes;
    ResetFreeChallengeNum(dungeonId);
    return MemberDungeons::Find(dungeonId).RemainingTimes;
}
Attempts Today(int dungeonId) {
    const MemberDungeonInfo& last = MemberDungeons::Find(dungeonId);
    const bool isOfToday = last.LastResetTime == Day();
    const int free = GetDailyFreeChallengeLimit(dungeonId), adverts = AdvertsADay(dungeonId);
    return {.left = (isOfToday ? last.RemainingTimes : free) +
                    MaterialDataManager::GetMaterialCount(EnumMaterial::DungeonBattleTicket),
            .free = free,
            .adverts = isOfToday ? last.RemainingAdTimes : adverts,
            .advertsADay = adverts};
}

bool GetAdChallengeNum(int dungeonId) {
    GetAndRefreshFreeChallengeNum(dungeonId);
    if (MemberDungeons::Find(dungeonId).RemainingAdTimes < 1) {
        engine::Log::Debug("副本每日看广告领取次数已用尽");
        return false;
    }
    MemberDungeons::Change(dungeonId, [](MemberDungeonInfo& dungeon) {
        ++dungeon.RemainingTimes;
        --dungeon.RemainingAdTimes;
    });
    TellOfAttempts();
    return true;
}

void ReduceChallengeNum(int dungeonId, int reduceNum) {
    DBComponent::Together([=] {
        const int free = std::clamp(GetAndRefreshFreeChallengeNum(dungeonId), 0, reduceNum);
        if (free > 0)
            MemberDungeons::Change(dungeonId, [free](MemberDungeonInfo& dungeon) { dungeon.RemainingTimes -= free; });
        if (free < reduceNum)
            MaterialDataManager::SubtractMaterialCount(EnumMaterial::DungeonBattleTicket, reduceNum - free, Attempt);
        TellOfAttempts();
        DBComponent::AfterCommit([] { engine::Fire(BossChallengeTicketsChangeArgs{}); }, "boss attempts");
    });
}

void PayBattle(int dungeonId) {
    const MemberDungeonInfo& last = MemberDungeons::Find(dungeonId);
    if (last.LastResetTime == Day()) return ReduceChallengeNum(dungeonId, 1);
    // It began the day before. What that had left is gone anyway; else it began with a ticket.
    if (last.RemainingTimes < 1)
        MaterialDataManager::SubtractMaterialCount(EnumMaterial::DungeonBattleTicket, 1, Attempt);
}

void GrantSuperMonthlyCardChallengeAttempt(int dungeonId) {
    if (dungeonId != DragonLairId || !MemberDataManager::HasSuperMonthlyCard() || CardAttemptDate.Get() == Day())
        return;
    DBComponent::Together([dungeonId] {
        const MemberDungeonInfo before = GetMemberDungeonInfoById(dungeonId);
        if (before.LastResetTime != Day()) return ResetFreeChallengeNum(dungeonId);
        const int earned = std::max(0, AdvertsADay(dungeonId) - before.RemainingAdTimes);
        if (before.RemainingTimes < earned + GetDailyFreeChallengeLimit(dungeonId))
            MemberDungeons::Change(dungeonId, [](MemberDungeonInfo& dungeon) { ++dungeon.RemainingTimes; });
        CardAttemptDate.Set(Day());
        TellOfAttempts();
    });
}
void TakeBackSuperMonthlyCardChallengeAttempt() {
    if (MemberDataManager::HasSuperMonthlyCard() || CardAttemptDate.Get() != Day()) return;
    MemberDungeons::Change(DragonLairId, [](MemberDungeonInfo& dungeon) {
        dungeon.RemainingTimes = std::max(dungeon.RemainingTimes - 1, 0);
    });
    CardAttemptDate.Remove();  // who buys the card again has it again
    TellOfAttempts();
}

int NextDifficulty(int dungeonId) {
    const SettingDungeonsDto* dungeon = GetData<DataSettingDungeons>().GetSettingById(dungeonId);
    const int next = MemberDungeons::Find(dungeonId).MaxPassDifficulty + 1;
    const int highest = dungeon ? dungeon->HighestDifficulty() : 0;
    return highest > 0 ? std::min(next, highest) : next;
}
bool RecordWin(int dungeonId, int difficulty) {
    if (GetMemberDungeonInfoById(dungeonId).MaxPassDifficulty >= difficulty) return false;
    MemberDungeons::Change(dungeonId, [=](MemberDungeonInfo& dungeon) { dungeon.MaxPassDifficulty = difficulty; });
    return true;
}
void RefreshDungeonInfo(int dungeonId) {
    const SettingDungeonsDto* dungeon = GetData<DataSettingDungeons>().GetSettingById(dungeonId);
    const int highest = dungeon ? dungeon->HighestDifficulty() : 0;
    if (highest == 0 || MemberDungeons::Find(dungeonId).MaxPassDifficulty <= highest) return;
    MemberDungeons::Change(dungeonId, [highest](MemberDungeonInfo& passed) { passed.MaxPassDifficulty = highest; });
}

}  // namespace DungeonsManager
}  // namespace kelvrax
