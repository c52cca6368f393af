// Tables for tests: the game's own, loaded once for all of them, or rows that the test makes up.
#pragma once

#include "data/tables/DataComponent.h"
#include "engine/record/Row.h"

inline void LoadGameTables() {
    using kelvrax::DataComponent;
    if (DataComponent::DataCount() > 0) return;
    DataComponent::Start();
    DataComponent::PreLoadBaseData();
    DataComponent::PreLoadFunctionData();
    DataComponent::LoadBaseData();
    DataComponent::LoadFunctionData();
}

template <class Row>
std::string TableFile(const std::vector<Row>& rows) {
    std::string file;
    for (const Row& row : rows) {
        const std::string body = kelvrax::rec::ToRow(row);
        kelvrax::rec::WriteEncoded(static_cast<std::int64_t>(body.size()), kelvrax::rec::Kind::Int32, file);
        file += body;
    }
    return file;
}

// A module with these tables, by their names; its others are empty.
template <class Module>
void LoadWith(Module& module, const std::map<std::string, std::string>& files) {
    module.Preload();
    for (kelvrax::DataTable* table : module.Tables()) {
        const auto file = files.find(table->Name());
        table->Read(file == files.end() ? "" : file->second);
    }
    module.Load();
}
