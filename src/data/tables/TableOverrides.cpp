#include "data/tables/TableOverrides.h"

#include "data/tables/DataBase.h"
#include "data/tables/DataTable.h"
#include "engine/base/Log.h"

namespace kelvrax {

void TableOverrides::Apply(DataTable& table, const DataBase& module) {
    const auto found = Values.find(table.Name());
    if (FailFlag || found == Values.end() || found->second.empty()) return;
    try {
        for (const ABTestingTable& cell : found->second) {
            table.Set(cell.row_id, cell.column_name, cell.param_value);
            const std::string name = module.Name();
            if (std::find(SuccessList.begin(), SuccessList.end(), name) == SuccessList.end())
                SuccessList.push_back(name);
        }
        engine::Log::Info("加载数据库： ({})成功", table.Name());
    } catch (const std::exception& error) {
        FailFlag = true;
        engine::Log::Exception("replacing cells of " + table.Name(), error);
    }
}

}  // namespace kelvrax
