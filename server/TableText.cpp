/*
 * Turns the tab-separated tables into rows that are looked up by column name. Of reads a table
 * when a thread first asks for it and keeps it for that thread, so a later change of the file
 * stays unseen there.
 */
#include "server/TableText.h"

#include <sstream>

#include "engine/device/SafeFile.h"

namespace kelvrax::server {
namespace {

std::vector<std::string> CellsOf(const std::string& line) {
    std::vector<std::string> cells;
    std::istringstream rest(line);
    for (std::string cell; std::getline(rest, cell, '\t');) cells.push_back(cell);
    return cells;
}

std::vector<TableText::Row> ReadTable(const std::string& name) {
    std::vector<TableText::Row> rows;
    std::vector<std::string> columns;
    std::istringstream file(engine::SafeFile::Read("content/tables/" + name + ".tsv"));
    for (std::string line; std::getline(file, line);) {
        if (line.empty() || line[0] == '#') continue;
        std::vector<std::string> cells = CellsOf(line);
        if (columns.empty()) {
            columns = std::move(cells);
            continue;
        }
        // CellsOf drops an empty cell after a line's last tab: 5, tab, tab gives two cells where
        // three columns need a third, empty one. Cells beyond the columns are cut off.
        cells.resize(columns.size());
        TableText::Row& row = rows.emplace_back();
        for (std::size_t i = 0; i < columns.size(); ++i) row[columns[i]] = cells[i];
    }
    return rows;
}

}  // namespace

const std::vector<TableText::Row>& TableText::Of(const std::string& name) {
    thread_local std::map<std::string, std::vector<Row>> known;
    const auto found = known.find(name);
    return found == known.end() ? known.emplace(name, ReadTable(name)).first->second : found->second;
}

}  // namespace kelvrax::server
