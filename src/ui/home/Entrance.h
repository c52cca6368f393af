// The tiles of the page of daily events. Each feature has one; the page shows those that are there, in the order of
// their modules:
//   REGISTER_ENTRANCE(Golf, {.module = "Golf", .run = "golf", .dot = "golf", .scene = "bg.golf",
//                            .rewards = GolfPrizes, .open = [] { GolfScene::Enter(); }});
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "engine/app/Registry.h"

namespace kelvrax {

struct Entrance {
    struct Attempts {
        std::string icon;  // of what an attempt costs
        int left = 0, most = 0;
    };

    std::string module;      // the ModelEnum in SettingUnlockModel: its name, its place, and what opens it
    std::string run = {};    // an event is there while this is on; what has none is always there
    std::string dot = {};    // data/player/Dots.h
    std::string scene = {};  // what lies behind it: "bg.golf"
    std::string icon = {};   // else that of the module
    std::string name = {};   // a term; else that of the module
    bool isDaily = false;    // it tells when the next day begins
    std::function<std::vector<RewardsDto>()> rewards = {};
    std::function<Attempts()> attempts = {};
    std::function<int()> season = {};
    std::function<std::string()> level = {};  // how hard it is, as it is read
    std::function<void()> open;
};
using Entrances = engine::Registry<Entrance>;

}  // namespace kelvrax

#define REGISTER_ENTRANCE(Name, ...) \
    static const bool entrance##Name = ::kelvrax::Entrances::Add(#Name, ::kelvrax::Entrance __VA_ARGS__)
