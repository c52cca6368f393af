/*
 * Reads the table of neighbours on first use, groups its lines by the kind in their first cell and
 * keeps them for the rest of the run, so that references to the rows stay valid. Rows keep the
 * order of the file, and an unknown kind gives an empty list.
 */
#include "server/people/NeighbourRows.h"

#include <map>
#include <sstream>

#include "engine/device/SafeFile.h"

namespace kelvrax::server {
namespace {

using Rows = std::map<std::string, std::vector<NeighbourRow>, std::less<>>;

Rows Read() {
    Rows rows;
    std::istringstream file(engine::SafeFile::Read("content/server/neighbours.tsv"));
    for (std::string line; std::getline(file, line);) {
        if (line.empty() || line[0] == '#' || line.starts_with("kind\t")) continue;
        std::istringstream cells(line);
        std::string cell[8];
        // A short line leaves its last cells empty, and these become empty texts or 0.
        for (std::string& text : cell) std::getline(cells, text, '\t');
        rows[cell[0]].push_back({std::atoi(cell[1].c_str()), cell[2], cell[3], cell[4], std::atof(cell[5].c_str()),
                                 std::atof(cell[6].c_str()), std::atof(cell[7].c_str())});
    }
    return rows;
}

}  // namespace

const std::vector<NeighbourRow>& NeighbourRows(std::string_view kind) {
    static const Rows rows = Read();
    static const std::vector<NeighbourRow> none;
    const auto found = rows.find(kind);
    return found == rows.end() ? none : found->second;
}

}  // namespace kelvrax::server
