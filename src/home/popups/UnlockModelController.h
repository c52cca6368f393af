// Which modules of the game the player has reached, and which of them the home still has to present.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/tables/rows/UnlockRows.h"
#include "data/tables/unlocks/UnlockModelDto.h"

namespace kelvrax {

// Dialogs that come once the player is home, after the modules, of which some unlock just now:
//   const bool known = engine::Registry<HomeDialogs>::Add("mini-games", {StartDialogs});
struct HomeDialogs {
    std::vector<UnlockModelDto> (*due)(const std::vector<UnlockModelDto>& modules);
};

class UnlockModelController {
public:
    using Modules = std::vector<UnlockModelDto>;  // those that force themselves on the player come last

    // Modules without a picture unlock here, without being presented.
    static Modules FindAndRefreshUnlockModelDto();
    static const UnlockModelDto* Find(const Modules& modules, std::string_view name);

    static void ResetUnlockStatus();
    static bool CanUnlockNoInsert(const DRSettingUnlockModel& module);  // the player has come far enough
    static bool IsChatViewUnlock();
    // The player now has it; what comes along with it is given, and its guide waits.
    static void Unlock(const DRSettingUnlockModel& module);

    static std::optional<std::string> GetUnlockEnumByAct(int activityId);
    // None for the positions: wherever they are. In the order in which they were unlocked.
    static std::vector<const DRSettingUnlockModel*> GetUnlockedModules(
        const std::optional<std::vector<std::string>>& homePositions);
    // The way to the anniversary comes with the first of its events.
    static void TryInjectAnniversaryEntryUnlockAnim(Modules& modules);
};

}  // namespace kelvrax
