// How fast the player may fight, and what else was bought to earn more: for good, or for a while. The goods themselves
// stand in GameInfoDto. Times end by themselves.
#pragma once

#include <cstdint>

namespace kelvrax::MemberDataManager {

// Game speed
float GetNowSpeed();                       // the highest one allowed, 2 to 5; an ad that was watched adds to it
bool HaveOver5XSpeed();                    // through goods or time that was bought
bool GetMember5XSpeedOneDaySpeedStatus();  // only through the time
void SetHaveGameplay5xSpeedGoods(bool have);
void SetHaveSlimeTown5xSpeedGoods(bool have);
void SetHaveSlimeTown3xSpeedGoods(bool have);
void AddSlimeTown5xSpeedTime(std::int64_t durationSeconds);  // behind what still runs
void DeleteSlimeTown5xSpeedOneDayTime();

bool GetMemberUnlockSpeedStatus();  // whether to offer the speed that ads unlock for a while
std::int64_t SpeedBoostLeft();      // s until the faster speed ends that runs for a while; 0: none does

bool GetAdventurePrivilegeCardRemoveAdsGoods();

// One day from now on
bool HaveSlimeTownGoldBonus5Time();
void SetSlimeTownGoldBonus5Time();
bool HaveLeaveBoxGain100();
void SetSlimeTownLeaveBoxGain100Time();

bool CheckPopDigForTreasure();  // whether to offer it now; a matter of luck

}  // namespace kelvrax::MemberDataManager
