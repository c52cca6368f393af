// Modules and changes that ship switched off, by name. The server opens all of them together for a version of the game.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/CatalogueRows.h"

namespace kelvrax {

class DataRestrictedModule : public DataBase {
public:
    // Whoever learns the server's answer sets it, and clears it for the next player.
    static inline bool OpenedByServer = false;

    bool ExistRestrictedModule(const std::string& moduleName) const { return byName_.Find(moduleName) != nullptr; }
    bool IsRelease(const std::string& moduleName) const { return OpenedByServer || !ExistRestrictedModule(moduleName); }

private:
    Table<DRRestrictedModule> modules_{*this};
    Index<&DRRestrictedModule::ModuleName> byName_{modules_, Repeated::FirstCounts};
};
REGISTER_DATA(DataRestrictedModule);

}  // namespace kelvrax
