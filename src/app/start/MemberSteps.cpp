// What the start does for the player's own record: a name and a picture at first, the days they have played, and what
// an earlier version or a wrong clock has left behind.
#include "data/TaskEnums.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/expedition/SlimeExpedition.h"
#include "data/player/gifts/GiftBagDataManager.h"
#include "data/player/mine/MineRecords.h"
#include "data/player/profile/MemberService.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/store/Goods.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/tasks/QuestPeriods.h"
#include "data/player/town/SlimeTown.h"
#include "data/player/unlocks/UnlockSpeedController.h"
#include "data/player/wheels/WheelDataManager.h"
#include "data/tables/catalogue/DataCountry.h"
#include "data/tables/unlocks/DataSettingUnlockSpeed.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "engine/base/Random.h"
#include "framework/CrossDayComponent.h"
#include "framework/ProcedureData.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "town/transport/MiningTransportController.h"

namespace kelvrax {
namespace {

constexpr int FirstSlime = 101;

const StartStep convert(StartTurn::Member, "1 the balances of old versions", [] {
    if (MemberInfo::Get().ConverStatus != 0) return;
    MemberInfo::Change([](MemberInfoDto& member) {
        member.ConverStatus = 1;
        member.CoinsRes = std::max<std::int64_t>(member.CoinsRes, member.Coins);
        member.DiamondRes = std::max<std::int64_t>(member.DiamondRes, member.Diamond);
    });
});

// "CN" of "zh_CN.UTF-8", for the flag beside the player's name.
std::string CountryOfDevice() {
    const char* locale = std::getenv("LANG");
    const std::string_view name = locale ? locale : "";
    const std::size_t gap = name.find('_');
    return gap == std::string_view::npos ? "" : std::string(name.substr(gap + 1, 2));
}
// Countries have three letters; earlier versions stored the device's two.
const StartStep country(StartTurn::Member, "2 the player's country", [] {
    const std::string& stored = MemberInfo::Get().CountryCode;
    if (stored.size() > 2) return;
    const DRCountry* found = GetData<DataCountry>().Find(stored.empty() ? CountryOfDevice() : stored);
    const std::string code = found ? found->CountryCode : "";
    if (code != stored) MemberInfo::Change([&](MemberInfoDto& member) { member.CountryCode = code; });
});

const StartStep totals(
    StartTurn::Member, "2 the totals of the profile",
    [] {
        MemberTaskDataManager::TakeUpTotals();
        // Old versions let the count of gold wrap: its quest would never be done.
        const TaskConditionDto* gold = MemberTaskDataManager::GetMemberTaskConditionRecord("NBGetGold");
        if (gold && gold->conditionRes < 0)
            Collection<TaskConditionDto>::Change(gold->_id, [](TaskConditionDto& task) { task.conditionRes = 0; });
    },
    StartStep::Required);

const StartStep profile(
    StartTurn::Member, "3 the player's name and picture",
    [] {
        if (MemberInfo::Get().Name.empty()) {
            const auto& user = CurrentUserInfoManager::Instance();
            std::string name = !user.NickName.empty() ? user.NickName : user.UserId;
            if (name.empty()) name = fmt::format("player_{}", engine::Random::Range(100'000'000, 1'000'000'000));
            MemberInfo::Change([&](MemberInfoDto& info) { info.Name = name; });
            GameInfo::Change([](GameInfoDto& info) { info.IsFirstChangeName = true; });
        }
        if (MemberInfo::Get().Avatar != 0) return;
        for (const TowerDataDto* slime : MemberDataManager::GetAllTowerInfo())
            if (slime->Unlock) MemberService::UnlockTowerAvatar(slime->TowerId);
        for (const auto& [id, world] : Collection<GameWorldDto>::All()) {
            if (!world.UnLocket) continue;
            for (const DRWorldLevel* wave :
                 GetData<DataWorldLevel>().getWorldLevelByCondition(world.WorldId, world.MaxWave))
                MemberService::UnlockEnemyAvatar(wave->Id);
        }
        MemberService::UnlockTowerAvatar(FirstSlime);
        MemberInfo::Change([](MemberInfoDto& info) { info.Avatar = FirstSlime; });
    },
    StartStep::Required);

// A device whose clock was ahead has left dates that would keep timers shut for as long.
const StartStep future(StartTurn::Member, "4 dates that lie in the future", [] {
    const DateTime now = ServerTimeComponent::GetServerTime();
    const auto lies = [now](const std::string& text) {
        DateTime time;
        return !text.empty() && DateTimeUtility::TryParse(text, time) && time > now;
    };
    const bool wasAhead = lies(MemberInfo::Get().NewMemberLoginCountDate);
    MemberInfo::Change([&](MemberInfoDto& member) {
        member.GameSpeed = std::max(member.GameSpeed, 1.0);
        if (!wasAhead) return;
        member.NewMemberLoginCountDate.clear();
        member.NewMemberLoginCurrentTime.clear();
        if (lies(member.NewMemberLoginDate)) {
            member.NewMemberLoginDate.clear();
            member.NewMemberFirstLoginTime.clear();
        }
        if (lies(member.NewBieUnlockDate)) member.NewBieUnlockDate.clear();
    });
    if (!wasAhead) return;
    GameInfo::Change([&](GameInfoDto& info) {
        if (info.Timer > now) info.Timer = MinDateTime;
        if (lies(info.LeaveTimes)) info.LeaveTimes.clear();
        for (DateTime* time : {&info.TimerQuick, &info.LastDailyTaskResetTime, &info.LastSlimeTreasureTime})
            *time = std::min(*time, now);
        if (std::atoll(info.LastWatchAdSpeedDate.c_str()) > DateTimeUtility::TotalSecondsLong(now))
            info.LastWatchAdSpeedDate.clear();
    });
    for (const auto& [id, goods] : Goods::All()) {
        Goods::Change(goods.ItemId, [&](GoodsDto& claimed) {
            for (std::string* time : {&claimed.FreeGetTime, &claimed.FreeGetNoAdTime})
                if (lies(*time)) time->clear();
        });
    }
    SlimeTownAdInfo::Change([&](SlimeTownAdInfoDto& claimed) {
        for (std::string* time : {&claimed.PurchaseCrystalFreeGetTime, &claimed.ElementsFreeGetTime})
            if (lies(*time)) time->clear();
    });
    for (const auto& [id, building] : SlimeTownBuildings::All()) {
        SlimeTownBuildings::Change(building.SlimeTownId, [&](SlimeTownInfoDto& growing) {
            for (std::int64_t* time : {&growing.StartTime, &growing.BuildTime})
                *time = std::min(*time, DateTimeUtility::TotalSecondsLong(now));
        });
    }
    if (GiftBagDataManager::GetByActId(QuestPeriods::Weeks)) {
        Collection<MemberGiftActivityDo>::Change(QuestPeriods::Weeks, [](MemberGiftActivityDo& week) {
            week.Start = std::min(week.Start, GiftBagDataManager::Now());
        });
    }
});

template <class T>
void ChangeEach(const std::function<bool(const T&)>& isMeant, const std::function<void(T&)>& change) {
    for (const auto& [id, record] : Collection<T>::All())
        if (isMeant(record)) Collection<T>::Change(id, change);
}
// Here a mistake would take what was paid for, and to a clock that is behind now right dates lie ahead as well. So it
// must have gone on for a while since the last start. What had begun before that counts from then on.
const StartStep shut(StartTurn::Member, "4 what a clock that was ahead has shut", [] {
    constexpr std::int64_t While = 6 * 3600, Day = 86'400, Week = 7 * Day;
    DateTime start;
    if (!DateTimeUtility::TryParse(MemberInfo::Get().NewMemberLoginCurrentTime, start)) return;
    const std::int64_t now = DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime()),
                       last = DateTimeUtility::TotalSecondsLong(start);
    if (now - last < While) return;
    ChangeEach<MemberGiftActivityDo>(
        [=](const auto& gifts) { return gifts.Start > (now + Week) * 1000; },  // some wait for a week before them
        [=](auto& gifts) {  // who comes back late still has the last day of a paid week
            const std::int64_t paid = DateTimeUtility::GetUtcDateStartTs(std::max(last, now - 6 * Day) * 1000);
            gifts.Start = gifts.PreBought ? paid : now * 1000;
        });
    // A player's first boxes stay up to eight hours longer than a week.
    ChangeEach<MemberWheelBoxRecord>([=](const auto& boxes) { return boxes.ExpireTime > now + Week + Day; },
                                     [=](auto& boxes) {
                                         boxes.ExpireTime -= (boxes.ExpireTime - now) / Week * Week;
                                         boxes.WheelBoxDate = DateTimeUtility::Format(boxes.ExpireTime - Week,
                                                                                      DateTimeUtility::DateFormatter);
                                     });
    ChangeEach<SlimeExpeditionTaskDto>([=](const auto& task) { return task.DispatchTime > now; },
                                       [=](auto& task) {
                                           task.DispatchTime = last;
                                           task.EndTime = 0;  // it is reckoned anew
                                       });
    ChangeEach<MiningTransportTaskDto>([=](const auto& task) { return task.dispatchTime > now; },
                                       [=](auto& task) { task.dispatchTime = last; });
    if (OreInfo.Get().LastTimeRefreshTiegaoDate > now)
        OreInfo.Change([=](OreInfoDto& mine) { mine.LastTimeRefreshTiegaoDate = last; });
});

bool HasPlayedToday() {
    const std::string& last = MemberInfo::Get().NewMemberLoginCountDate;
    DateTime day = ServerTimeComponent::GetServerTime();  // also of a date that can't be read
    DateTimeUtility::TryParse(last, day);
    return !last.empty() && std::chrono::floor<std::chrono::days>(day) == ServerTimeComponent::GetServerDate();
}

// A day counts once, also when the game ends right here.
void CountDay() {
    DBComponent::Together([] {
        if (!HasPlayedToday())
            engine::Events::FireNow(TaskRenewEventArgs{
                .FireTaskConditionDtos = {{1, TaskEnums::NBLoginDays, true}, {1, TaskEnums::WeeklyTotalLoginDays}}});
        MemberInfo::Change(
            [](MemberInfoDto& member) { member.NewMemberLoginCountDate = ServerTimeComponent::GetServerDateStr(); });
    });
}

// Old files know the day of the first login, but not its time.
void NoteFirstLogin(MemberInfoDto& member) {
    DateTime first = ServerTimeComponent::GetServerTime();
    if (member.NewMemberLoginDate.empty())
        member.NewMemberLoginDate = ServerTimeComponent::GetServerDateStr();
    else if (!member.NewMemberFirstLoginTime.empty() || !DateTimeUtility::TryParse(member.NewMemberLoginDate, first))
        return;
    member.NewMemberFirstLoginTime = DateTimeUtility::Format(first);
}

const StartStep days(
    StartTurn::Member, "5 the days of playing",
    [] {
        const std::string now = ServerTimeComponent::GetServerTimeStr();
        Did(Deed::Login);
        CountDay();
        CrossDayComponent::Instance().AddCrossDayAction("days of playing", CountDay);  // for who plays on
        MemberInfo::Change([&](MemberInfoDto& member) {
            NoteFirstLogin(member);
            member.NewMemberLoginCurrentTime = now;
            member.Version = engine::Device::Version();
        });
        if (const std::string& left = GameInfo::Get().LeaveTimes; left.empty() || left == "0")
            GameInfo::Change([&](GameInfoDto& info) { info.LeaveTimes = now; });
    },
    StartStep::Required);

// The next world opens with the end of the one before; a game that ended just then has missed it.
const StartStep worlds(
    StartTurn::Worlds, "the next world",
    [] {
        const GameWorldDto* top = MemberDataManager::GetUnlockMaxWorld();
        if (!top) return;
        const int reached = top->WorldId;
        const std::string mode = MemberInfo::Get().DifficultyMode;
        if (!MemberDataManager::UnLockNextWorld(mode)) return;
        ProcedureData::Get().RecordCurWord(reached, true, mode);
        SystemReports::CompleteSection(reached);
    },
    StartStep::Required);

const StartStep chapters(StartTurn::Worlds, "the quests for worlds",
                         [] { MemberDataManager::CountUnlockedWorlds(MemberInfo::Get().DifficultyMode); });

}  // namespace
}  // namespace kelvrax
