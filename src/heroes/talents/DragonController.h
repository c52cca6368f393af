// The guide to the dragons: a story with tasks between its segments. Once all tasks are done, the player may choose one
// of three dragons. DragonGuideRecord says how far the player has come.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "data/tables/rows/TalentRows.h"
#include "engine/motion/Task.h"

namespace kelvrax {

// What the forms of the dragons are opened with.
struct SelectDragonParam {
    bool IsChangeDragon = false;
    std::function<void(int dragonId, std::int64_t coinsLeft)> ReSetDragonTalent;  // one was chosen
};

class DragonController {
public:
    static constexpr int Choice = 13;  // the segment that introduces the dragons
    // So many kills do for the two hunts, with --dev; 0: as many as the tasks say.
    static inline int killFaShi = 0, killShixiang = 0;

    struct Want {  // what a task waits for: things to give away, or fallen enemies
        int material = 0;
        std::string icon;
        std::int64_t have = 0, need = 0;
        std::string name{};  // a term
    };
    static std::string PlacesOf(const DRSettingDragonGuide& task);  // where that can be got, as players read it
    static bool IsTask(const DRSettingDragonGuide& row) { return row.Category == "Task"; }
    static std::vector<Want> WantsOf(const DRSettingDragonGuide& task);
    static bool IsMet(const DRSettingDragonGuide& task);

    static const DRSettingDragonGuide* Next(int step = 0);  // after so many rows of the player's segment
    static void Finish(const DRSettingDragonGuide& row);    // its segment
    // Pays what the task asks for, and finishes it. False: nothing has changed.
    static engine::Task<bool> Complete(const DRSettingDragonGuide& task);

    static bool CanBegin();    // the way to the dragons is open
    static bool isShowTips();  // there is something to do
    static void CheckGuildTask();
    static void Report(const std::string& action, const std::string& step, int number, const std::string& dragon = "");
};

}  // namespace kelvrax
