#include "data/tables/DataRestrictedModule.h"

namespace kelvrax {

bool DataRestrictedModule::ExistRestrictedModule(std::string_view moduleName) const {
    return std::any_of(modules_.begin(), modules_.end(),
                       [&](const DRRestrictedModule& row) { return row.ModuleName == moduleName; });
}

}  // namespace kelvrax
