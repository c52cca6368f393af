// Seven days of rewards for whoever comes back each day: one is free, the others belong to the week's pass, which opens
// them for all days. Each of these events is a row of its own, named after its form:
//   const LoginWeek week{.event = …, .rewards = Rewards, .pass = …};
//   const bool known = engine::Registry<LoginWeek>::Add("SevenDayEvent", week);
#pragma once

#include <functional>
#include <string>

#include "data/player/ladders/Ladder.h"
#include "ui/OpenUIForm.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

struct LoginWeek {
    enum Track { Free, Paid };
    struct Pass {
        std::string product;
        double worth = 0;  // in percent of its price
    };

    std::function<std::string()> event;  // its run
    std::function<Ladder()> rewards;     // a step for each day, on both tracks
    std::function<Pass()> pass;
    EnumUIForm passForm = EnumUIForm::None;  // that sells the pass; none: the week's own button does
    std::string popup;                       // what the home's queue of pop-ups calls it
    bool tempts = false;                     // what the pass would bring by now glows also for who lacks it
    TimerWrapper::Format timeFormat = TimerWrapper::DaysAndHours;
};

}  // namespace kelvrax
