// What the start does for the player's own record: a name and a picture at first, the days they have played, and what
// an earlier version or a wrong clock has left behind.
#include "data/TaskEnums.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/profile/MemberService.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/store/Goods.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/unlocks/UnlockSpeedController.h"
#include "data/tables/unlocks/DataSettingUnlockSpeed.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "engine/base/Random.h"
#include "framework/ProcedureData.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

constexpr int FirstSlime = 101;

void Count(std::int64_t amount, TaskEnums task, bool isNewMember = false) {
    engine::Events::FireNow(
        TaskRenewEventArgs{.FireTaskConditionDtos = {{amount, task, isNewMember}}, .NeedSave = true});
}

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
const StartStep country(StartTurn::Member, "2 the player's country", [] {
    const std::string found = CountryOfDevice();
    if (!found.empty() && MemberInfo::Get().CountryCode.empty())
        MemberInfo::Change([&](MemberInfoDto& member) { member.CountryCode = found; });
});

// The profile shows what the quests have counted.
const StartStep totals(
    StartTurn::Member, "2 the totals of the profile",
    [] {
        constexpr std::pair<const char*, std::int64_t MemberInfoDto::*> shown[] = {
            {"NBGetGold", &MemberInfoDto::GoldEarnedRes},
            {"NBGetGems", &MemberInfoDto::GemEarnedRes},
            {"TotalKillEnemies", &MemberInfoDto::EnemiesDestoryedRes},
            {"TotalKillBosses", &MemberInfoDto::BossesDestoryedRes},
            {"NBPassWaves", &MemberInfoDto::WavePassedRes},
            {"NBPlayGames", &MemberInfoDto::BattleTimesRes}};
        MemberInfo::Change([&](MemberInfoDto& member) {
            for (const auto& [task, total] : shown) {
                const TaskConditionDto* counted = MemberTaskDataManager::GetMemberTaskConditionRecord(task);
                if (counted && counted->conditionRes >= 0) member.*total = counted->conditionRes;
            }
        });
    },
    StartStep::Required);

const StartStep profile(
    StartTurn::Member, "3 the player's name and picture",
    [] {
        const MemberInfoDto& member = MemberInfo::Get();
        if (member.Name.empty()) {
            const auto& user = CurrentUserInfoManager::Instance();
            std::string name = !user.NickName.empty() ? user.NickName : user.UserId;
            if (name.empty()) name = fmt::format("player_{}", engine::Random::Range(100'000'000, 1'000'000'000));
            MemberInfo::Change([&](MemberInfoDto& info) { info.Name = name; });
            GameInfo::Change([](GameInfoDto& info) { info.IsFirstChangeName = true; });
        }
        if (member.Avatar != 0) return;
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
});

const StartStep days(
    StartTurn::Member, "5 the days of playing",
    [] {
        const std::string today = ServerTimeComponent::GetServerDateStr(),
                          now = ServerTimeComponent::GetServerTimeStr();
        const std::string last = MemberInfo::Get().NewMemberLoginCountDate;
        if (last != today) {
            Count(1, TaskEnums::NBLoginDays, true);
            for (const TaskEnums days :
                 {TaskEnums::WeeklyTotalLoginDays, TaskEnums::GalaTotalLoginDays, TaskEnums::IslandLoginDays,
                  TaskEnums::GolfLoginDays, TaskEnums::BingoLoginDays, TaskEnums::DragonNestMagicOrbLoginDays,
                  TaskEnums::CarnivalY1W1Login, TaskEnums::CarnivalY1W2Login, TaskEnums::ChristmasLoginDays,
                  TaskEnums::RelicLoginDays})
                Count(1, days);
        }
        MemberInfo::Change([&](MemberInfoDto& member) {
            if (member.NewMemberLoginDate.empty()) {
                member.NewMemberLoginDate = today;
                member.NewMemberFirstLoginTime = now;
            }
            DateTime firstDay;  // old versions kept no more of it
            if (member.NewMemberFirstLoginTime.empty() &&
                DateTimeUtility::TryParse(member.NewMemberLoginDate, firstDay))
                member.NewMemberFirstLoginTime = DateTimeUtility::Format(firstDay);
            member.NewMemberLoginCountDate = today;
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
        const int reached = top->WorldId, next = reached + 1;
        const std::string mode = MemberInfo::Get().DifficultyMode;
        const int waves = GetData<DataWorldLevel>().GetMaxWave(reached);
        const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(next);
        if (waves == 0 || top->MaxWave < waves || !world || world->Row.GameMode != mode ||
            !MemberDataManager::BoolWorldOpen(mode, next))
            return;
        MemberDataManager::UnLockWorld(next);
        ProcedureData::Get().RecordCurWord(reached, true, mode);
    },
    StartStep::Required);

const StartStep chapters(StartTurn::Worlds, "the quests for worlds",
                         [] { MemberDataManager::CountUnlockedWorlds(MemberInfo::Get().DifficultyMode); });

}  // namespace
}  // namespace kelvrax
