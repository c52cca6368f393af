#include "data/tables/DataTable.h"

#include "data/tables/DataBase.h"
#include "engine/base/Log.h"
#include "engine/record/Row.h"

namespace kelvrax {
namespace {

// How many whole rows the file holds at most. Known first, so that no row has to move.
std::size_t RowsIn(std::string_view file) {
    std::size_t rows = 0;
    try {
        for (rec::RowReader reader(file); !reader.Rest().empty(); ++rows) reader.Bytes();
    } catch (const rec::FormatError&) {
        // the reading itself reports it
    }
    return rows;
}

}  // namespace

DataTable::DataTable(DataBase& module, const rec::Type& list, void* rows, std::string name)
    : module_(module), name_(std::move(name)), list_(list), rows_(rows) {
    if (name_.empty()) name_ = Row().name.substr(2);
    if (Row().fields.empty() || Row().fields[0].name != "Id")
        throw std::logic_error(Row().name + " must begin with its Id");
    module.tables_.push_back(this);
}

TableIndex::TableIndex(DataTable& table) {
    table.module_.indexes_.push_back(this);
}

std::string DataTable::AssetPath() const {
    return fmt::format("Assets/GameMain/DataTables/{}.bytes", Name());
}

void DataTable::Read(std::string_view file) {
    Clear();
    const rec::ListOps& ops = list_.List();
    ops.resize(rows_, RowsIn(file));
    positions_.reserve(ops.size(rows_));
    int position = 0;
    try {
        for (rec::RowReader reader(file); !reader.Rest().empty(); ++position) {
            const std::string_view body = reader.Bytes();
            void* row = ops.at(rows_, position);
            rec::ReadRow(body, Row(), row);
            const int id = *static_cast<const int*>(Row().fields[0].In(row));
            if (!positions_.emplace(id, position).second)
                throw rec::FormatError(fmt::format("the id {} stands twice", id));
        }
    } catch (const rec::FormatError& error) {
        ops.resize(rows_, position);
        throw rec::FormatError(fmt::format("row {}: {}", position + 1, error.what()));
    }
}

void DataTable::Clear() {
    positions_.clear();
    list_.List().resize(rows_, 0);
}

void DataTable::Set(int id, std::string_view column, std::string_view value) {
    const int position = PositionOf(id);
    if (position < 0) {
        engine::Log::Warning("Data table has not this row_id '{}'.", id);
    } else if (column == "Id") {
        throw std::invalid_argument(Name() + ": a row keeps its Id");
    } else {
        rec::SetMember(Row(), list_.List().at(rows_, position), column, value);
    }
}

}  // namespace kelvrax
