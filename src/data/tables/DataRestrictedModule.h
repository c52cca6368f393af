// Modules and changes that ship switched off, by name. The server opens all of them together for a version of the game.
#pragma once

#include <string_view>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/CatalogueRows.h"

namespace kelvrax {

class DataRestrictedModule : public DataBase {
public:
    // Whoever learns the server's answer sets it; it holds until another player's answer replaces it.
    static inline bool OpenedByServer = false;

    bool ExistRestrictedModule(std::string_view moduleName) const;
    bool IsRelease(std::string_view moduleName) const { return OpenedByServer || !ExistRestrictedModule(moduleName); }

private:
    Table<DRRestrictedModule> modules_{*this};
};
REGISTER_DATA(DataRestrictedModule);

}  // namespace kelvrax
