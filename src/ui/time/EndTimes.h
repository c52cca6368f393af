// Countdowns that know by themselves what they count down to. A form binds one and is done:
//   UI_NODE(DailyShopTime, refreshTime);
#pragma once

#include "ui/time/TimerWrapper.h"

namespace kelvrax {

template <TimerWrapper::Format F>
class NewDayTime final : public TimerWrapper {  // until what is limited by the day is there again
    void OnEnable() override { SetEndAtNewDay(F); }
};
using DailyShopTime = NewDayTime<TimerWrapper::DaysAndHours>;
using DailyNewReward = NewDayTime<TimerWrapper::DaysAndHours>;
using DailyPackTime = NewDayTime<TimerWrapper::DaysAndHours>;
using BossRefreshTime = NewDayTime<TimerWrapper::ClockFormat>;
using DailySpecialPackagesRefreshTimer = NewDayTime<TimerWrapper::ClockFormat>;

class AutoBattleLeftTime final : public TimerWrapper {  // until the first of the player's cards ends
    void OnEnable() override;
};

class TravelPackageTime final : public TimerWrapper {  // until the travel package goes; its last minute stays
    void OnEnable() override;
};

}  // namespace kelvrax
