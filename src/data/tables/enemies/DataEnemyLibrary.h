// The entries of the enemy library, and the debuffs that they list.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/EnemyDropRows.h"

namespace kelvrax {

// Serves library entries by their own id, as a whole list or by entity, and debuffs by name. The
// map by entity is built in OnLoad and points at the table's rows instead of copying them.
class DataEnemyLibrary : public DataBase {
public:
    const DREnemyLibrary* GetDataById(int id) const { return entries_.GetDataRow(id); }
    const std::vector<DREnemyLibrary>& GetAllData() const { return entries_.GetAllDataRows(); }
    const std::vector<const DREnemyLibrary*>& GetDataByEntityId(int entityId) const;

private:
    void OnLoad() override;

    Table<DREnemyLibrary> entries_{*this};
    // Points into entries_, so it has to be rebuilt whenever those rows are replaced.
    std::unordered_map<int, std::vector<const DREnemyLibrary*>> byEntity_;
};
REGISTER_DATA(DataEnemyLibrary);

class DataEnemyLibraryDebuff : public DataBase {
public:
    std::vector<const DREnemyLibraryDebuff*> GetDataByNames(
        const std::vector<std::string>& names) const;  // those that there are

private:
    Table<DREnemyLibraryDebuff> debuffs_{*this};
    // Has to stay below debuffs_, which its constructor takes: members are initialised in the
    // order of declaration.
    Index<&DREnemyLibraryDebuff::Name> byName_{debuffs_};
};
REGISTER_DATA(DataEnemyLibraryDebuff);

}  // namespace kelvrax
