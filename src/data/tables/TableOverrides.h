// Cells of data tables that the server replaces, for experiments with groups of players. Whoever knows them fills
// Values before the tables load. The first one that can't be applied sets FailFlag, and from then on none is.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/record/Record.h"

namespace kelvrax {

struct ABTestingTable {
    std::string table_name, column_name;
    int row_id = 0;
    std::string param_value;
    FIELDS(table_name, column_name, row_id, param_value)
};

class DataBase;
class DataTable;

class TableOverrides {
public:
    static inline std::map<std::string, std::vector<ABTestingTable>> Values;  // by the table's name
    static inline bool FailFlag = false;
    static inline std::vector<std::string> SuccessList;  // the modules that had cells replaced

    static void Apply(DataTable& table, const DataBase& module);
};

}  // namespace kelvrax
