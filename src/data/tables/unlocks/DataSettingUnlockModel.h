// When each module of the game unlocks, and how the home screen shows it.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/UnlockRows.h"

namespace kelvrax {

class DataSettingUnlockModel : public DataBase {
public:
    // Modules that force themselves on the player come last, then by their sequence. Of several that fit the first
    // counts.
    const std::vector<const DRSettingUnlockModel*>& FindAll() const { return modules_; }
    const DRSettingUnlockModel* GetUnlockModelById(int id) const { return rows_.GetDataRow(id); }
    const DRSettingUnlockModel* GetUnlockModelByName(std::string_view name) const;
    int GetUnlockModelIdByName(std::string_view name) const;  // -1: there is none
    bool GetIsForcePopByName(std::string_view name) const;
    const DRSettingUnlockModel* FindByGroup(std::string_view group, int groupParam) const;
    std::optional<std::string> findDesc(int id) const;  // "Clear wave 20 of world 1"

private:
    void OnLoad() override;

    Table<DRSettingUnlockModel> rows_{*this};
    std::vector<const DRSettingUnlockModel*> modules_;
};
REGISTER_DATA(DataSettingUnlockModel);

// The tip of a module or a boss: its term with the wave and the world in their places.
std::string UnlockTip(const std::string& term, int wave, int worldId);

}  // namespace kelvrax
