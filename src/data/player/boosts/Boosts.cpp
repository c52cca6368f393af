/*
 * Works out from the goods, end times and card tier in force how fast the player may fight and
 * which bonuses run. The speed allowed is computed at each call, while the speed in MemberInfo is
 * a stored setting that the setters move along with the goods. End times are seconds, compared
 * with the server's clock when somebody asks, so nothing has to clear them. Goods and speed change
 * inside one Together.
 */
#include "data/player/boosts/Boosts.h"

#include <algorithm>
#include <charconv>

#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/boosts/AdventurePrivilege.h"
#include "data/player/unlocks/UnlockSpeedController.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "engine/base/Random.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax::MemberDataManager {
namespace {

constexpr std::int64_t Day = 86400;

std::int64_t Now() {
    return DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime());
}

// Older players have no cards.
EnumAdventurePrivilege Privilege() {
    // Callers compare tiers with >=, so the enum must keep running from None up to Super.
    return SlimeLevelControl::IsNewServer() ? GetEnumAdventurePrivilege() : EnumAdventurePrivilege::None;
}

bool Have5xGoods() {
    return GameInfo::Get().HaveGameplay5xSpeedGoods || GameInfo::Get().HaveSlimeTown5xSpeedGoods;
}
bool Runs5xTime() {
    return Now() < GameInfo::Get().SlimeTown5xSpeedOneDayTime;
}

void SetGameSpeed(double speed) {
    MemberInfo::Change([speed](MemberInfoDto& member) { member.GameSpeed = speed; });
}

// Takes the field as a member pointer, so one function writes flags and end times alike.
template <class T>
void Set(T GameInfoDto::*goods, T value) {
    GameInfo::Change([&](GameInfoDto& game) { game.*goods = value; });
}

void Set5xGoods(bool GameInfoDto::*goods, bool have) {
    DBComponent::Together([&] {
        Set(goods, have);
        SetGameSpeed(have ? 5 : 1);
    });
}

}  // namespace

float GetNowSpeed() {
    // The best source decides: 5 through goods, bought time or the upper two cards, then 3 through
    // goods or the lowest card, else 2.
    if (HaveOver5XSpeed() || Privilege() >= EnumAdventurePrivilege::Medium) return 5;
    return GameInfo::Get().HaveSlimeTown3xSpeedGoods || Privilege() == EnumAdventurePrivilege::Nomal ? 3 : 2;
}

bool HaveOver5XSpeed() {
    return Have5xGoods() || Runs5xTime();
}
bool GetMember5XSpeedOneDaySpeedStatus() {
    // False with lasting 5x goods, even while time is left, since the time then adds nothing.
    return !Have5xGoods() && Runs5xTime();
}

void SetHaveGameplay5xSpeedGoods(bool have) {
    Set5xGoods(&GameInfoDto::HaveGameplay5xSpeedGoods, have);
}
void SetHaveSlimeTown5xSpeedGoods(bool have) {
    Set5xGoods(&GameInfoDto::HaveSlimeTown5xSpeedGoods, have);
}
void SetHaveSlimeTown3xSpeedGoods(bool have) {
    DBComponent::Together([&] {
        // Whoever already has 5x keeps that speed when 3x comes on top.
        if (have && !HaveOver5XSpeed()) SetGameSpeed(3);
        Set(&GameInfoDto::HaveSlimeTown3xSpeedGoods, have);
    });
}

void AddSlimeTown5xSpeedTime(std::int64_t durationSeconds) {
    DBComponent::Together([&] {
        SetGameSpeed(5);
        // With 100 s left, 3600 more end in 3700 s. If the old end has passed, they count from
        // now.
        Set(&GameInfoDto::SlimeTown5xSpeedOneDayTime,
            std::max(Now(), GameInfo::Get().SlimeTown5xSpeedOneDayTime) + durationSeconds);
    });
}
void DeleteSlimeTown5xSpeedOneDayTime() {
    DBComponent::Together([] {
        SetGameSpeed(2);
        Set(&GameInfoDto::SlimeTown5xSpeedOneDayTime, std::int64_t{0});
    });
}

bool GetMemberUnlockSpeedStatus() {
    return GameInfo::Get().IsUnlockSpeed && !HaveOver5XSpeed() && !GameInfo::Get().HaveSlimeTown3xSpeedGoods &&
           Privilege() == EnumAdventurePrivilege::None;
}

std::int64_t SpeedBoostLeft() {
    const GameInfoDto& game = GameInfo::Get();
    // Bought time comes before the speed from ads, which doesn't count while 5x runs.
    if (GetMember5XSpeedOneDaySpeedStatus()) return game.SlimeTown5xSpeedOneDayTime - Now();
    if (!GetMemberUnlockSpeedStatus()) return 0;
    const std::string& date = game.LastWatchAdSpeedDate;
    std::int64_t began = 0;
    // Text that doesn't begin with a number, such as an empty date, leaves began at 0, which
    // counts as never watched.
    std::from_chars(date.data(), date.data() + date.size(), began);
    constexpr std::int64_t Lasts = UnlockSpeedController::totalTime * 60;
    // The lower bound catches a boost that is over, the upper one a start that lies ahead of the
    // server's clock.
    return began == 0 ? 0 : std::clamp<std::int64_t>(began + Lasts - Now(), 0, Lasts);
}

bool GetAdventurePrivilegeCardRemoveAdsGoods() {
    return Privilege() >= EnumAdventurePrivilege::Medium;
}

bool HaveSlimeTownGoldBonus5Time() {
    return Now() < GameInfo::Get().SlimeTownGoldBonus5Time;
}
void SetSlimeTownGoldBonus5Time() {
    // Starts the day anew: with 5 hours left it is 24 again, not 29.
    Set(&GameInfoDto::SlimeTownGoldBonus5Time, Now() + Day);
}
bool HaveLeaveBoxGain100() {
    return Now() < GameInfo::Get().SlimeTownLeaveBoxGain100Time;
}
void SetSlimeTownLeaveBoxGain100Time() {
    Set(&GameInfoDto::SlimeTownLeaveBoxGain100Time, Now() + Day);
}

bool CheckPopDigForTreasure() {
    const GameWorldDto* world = GetUnlockMaxWorldByDifficultyMode("Normal");
    // Wave 30 of world 2 is enough, and in later worlds the wave doesn't matter.
    const bool reached = world && (world->WorldId > 2 || (world->WorldId == 2 && world->MaxWave >= 30));
    // The upper bound is left out, so 20 of the 99 numbers win, about one call in five. The draw
    // happens only for players who got far enough.
    return reached && engine::Random::Range(1, 100) < 21;
}

}  // namespace kelvrax::MemberDataManager
