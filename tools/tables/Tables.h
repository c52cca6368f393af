// The tables' texts: read from a folder, and written in the form that the game reads.
// Whatever is wrong with a text is kept with its place; the rest is read all the same.
#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "tools/tables/TableLine.h"

namespace kelvrax::tables {

struct Table {
    std::string name = {};
    std::vector<Column> columns = {};
    std::vector<Block> blocks = {};
};

class Tables {
public:
    explicit Tables(const std::string& folder);

    const std::map<std::string, Table>& All() const { return tables_; }
    static std::string Binary(const Table& table);

    void Report(std::string_view file, int line, std::string_view column, std::string_view words);
    const std::vector<std::string>& Mistakes() const { return mistakes_; }  // "tables/Store.tsv:12: Num: …"

private:
    void ReadSchema(const std::string& path);
    void ReadConstants(const std::string& path);
    void ReadTable(const std::string& name);  // once
    std::vector<std::int32_t> IdsOf(const std::string& name);
    std::vector<int> ReadHeader(const std::string& file, int line, const std::vector<std::string>& names,
                                const Table& table);

    const std::string folder_;
    std::map<std::string, Table> tables_;
    std::set<std::string> begun_, read_;
    TableLine::Constants constants_;
    std::vector<std::string> mistakes_;
};

// Calls back with the number and the cells of each line that is neither empty nor a remark.
void EachLine(const std::string& path,
              const std::function<void(int line, const std::vector<std::string>& cells)>& visit);

}  // namespace kelvrax::tables
