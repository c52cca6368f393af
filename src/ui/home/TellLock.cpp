/*
 * Tells the player what opens a module, or shows a general tip and logs an error if no description
 * is found. The result is false either way, for callers to pass on.
 */
#include "ui/home/TellLock.h"

#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/base/Log.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

bool TellLock(std::string_view module) {
    const auto& modules = GetData<DataSettingUnlockModel>();
    if (const auto what = modules.findDesc(modules.GetUnlockModelIdByName(module))) {
        ShowTipText(*what);
        return false;
    }
    engine::Log::Error("Nothing says what opens {}", module);
    ShowTip("This feature is not available yet.");
    return false;
}

}  // namespace kelvrax
