// What changes on the home page while it is open, and what greets the player there once a day.
#pragma once

#include <cstdint>
#include <optional>

#include "framework/events/NavigationEvents.h"

namespace kelvrax {

class HomeModelIcon;

class HomeClocks {
public:
    explicit HomeClocks(HomeModelIcon& home) : home_(home) {}
    void Start();

    static void RefreshBosschallengeTimeLeft();  // a new day brings new tickets

    // Once in each cycle, who bought diamonds in the last one reads that the first of each kind bring more again.
    static void refreshResetGemTime();
    static void checkIsShowResetTip(std::optional<std::int64_t> lastResetTime, std::int64_t currentResetTime);

private:
    void Refresh(const PopHomeDailyEventArgs& from);

    HomeModelIcon& home_;
};

}  // namespace kelvrax
