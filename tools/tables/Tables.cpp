#include "tools/tables/Tables.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <unordered_map>

#include "engine/record/Row.h"

namespace kelvrax::tables {
namespace {

using engine::rec::Kind;
using engine::rec::WriteEncoded;

void WriteCell(const Value* value, const std::string& type, std::string& out) {
    const auto fixed = [&](auto number) { out.append(reinterpret_cast<const char*>(&number), sizeof number); };
    const auto real = [&] {
        return !value                                   ? 0.0
               : std::holds_alternative<double>(*value) ? std::get<double>(*value)
                                                        : static_cast<double>(std::get<std::int64_t>(*value));
    };
    const auto whole = [&] { return value ? std::get<std::int64_t>(*value) : 0; };
    if (type == "string" || type == "bytes") {
        const std::string_view text = value ? std::string_view(std::get<std::string>(*value)) : "";
        WriteEncoded(static_cast<std::int64_t>(text.size()), Kind::Int32, out);
        out += text;
    } else if (type == "float") {
        fixed(static_cast<float>(real()));
    } else if (type == "double") {
        fixed(real());
    } else if (type == "bool") {
        out += static_cast<char>(whole());
    } else {
        WriteEncoded(whole(), type == "int32" ? Kind::Int32 : Kind::Int64, out);
    }
}

}  // namespace

void EachLine(const std::string& path, const std::function<void(int, const std::vector<std::string>&)>& visit) {
    std::ifstream file(path);
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
        if (line.starts_with('#') || line.find_first_not_of(" \t\r") == line.npos) continue;
        std::vector<std::string> cells(1);
        for (const char c : line) {
            if (c == '\t') {
                cells.emplace_back();
            } else {
                cells.back() += c;
            }
        }
        visit(number, cells);
    }
}

Tables::Tables(const std::string& folder) : folder_(folder) {
    ReadSchema(folder + "/schema.tsv");
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) files.push_back(entry.path());
    std::sort(files.begin(), files.end());  // so that mistakes come in the same order everywhere
    for (const auto& path : files) {
        if (path.filename().string().starts_with("constants")) ReadConstants(path);
    }
    for (const auto& path : files) {
        const std::string name = path.stem();
        const bool isTable = path.extension() == ".tsv" && name != "schema" && !name.starts_with("constants");
        if (!isTable) continue;
        if (tables_.contains(name)) {
            ReadTable(name);
        } else {
            Report("tables/" + name + ".tsv", 1, "", "schema.tsv needs a line for each column of this table");
        }
    }
}

void Tables::Report(std::string_view file, int line, std::string_view column, std::string_view words) {
    mistakes_.push_back(fmt::format("{}:{}: {}{}{}", file, line, column, column.empty() ? "" : ": ", words));
}

void Tables::ReadSchema(const std::string& path) {
    EachLine(path, [&](int line, const std::vector<std::string>& cells) {
        if (cells[0] == "table") return;
        if (cells.size() < 4)
            return Report("tables/schema.tsv", line, "", "needs a table, a column, its type and what it refers to");
        Table& table = tables_[cells[0]];
        table.name = cells[0];
        table.columns.push_back({cells[1], cells[2], cells[3]});
    });
}

void Tables::ReadConstants(const std::string& path) {
    const std::string file = "tables/" + std::filesystem::path(path).filename().string();
    EachLine(path, [&](int line, const std::vector<std::string>& cells) {
        const std::string& name = cells[0];
        if (name == "name") return;
        double number = 0;
        const std::string value = cells.size() > 1 ? cells[1] : "";
        const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
        if (error != std::errc() || end != value.data() + value.size() || cells.size() < 3 || cells[2].empty()) {
            return Report(file, line, name, "needs a name, a number and the reason");
        }
        const bool isFree =
            name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") == name.npos && name != "i" && name != "id";
        if (!isFree) return Report(file, line, name, "a constant's name is made of small letters, digits and _");
        if (!constants_.emplace(name, number).second) Report(file, line, name, "this constant stands twice");
    });
}

std::vector<std::int32_t> Tables::IdsOf(const std::string& name) {
    if (!tables_.contains(name)) throw Mistake(fmt::format("there is no table '{}'", name));
    ReadTable(name);
    if (!read_.contains(name)) throw Mistake(fmt::format("{} takes its own rows from here", name));
    std::vector<std::int32_t> ids;
    for (const Block& block : tables_[name].blocks) ids.insert(ids.end(), block.ids.begin(), block.ids.end());
    return ids;
}

void Tables::ReadTable(const std::string& name) {
    if (!begun_.insert(name).second) return;
    Table& table = tables_[name];
    const std::string file = "tables/" + name + ".tsv";
    std::vector<int> header;  // the column of each cell
    std::unordered_map<int, int> lineOfId;
    int current = 0;
    const TableLine::Report report = [&](std::string_view column, std::string_view words) {
        Report(file, current, column, words);
    };
    const TableLine::IdsOf idsOf = [this](const std::string& other) { return IdsOf(other); };
    TableLine reader(table.columns, constants_, idsOf, report);
    EachLine(folder_ + "/" + name + ".tsv", [&](int line, const std::vector<std::string>& cells) {
        current = line;
        if (header.empty()) {
            header = ReadHeader(file, line, cells, table);
            return;
        }
        if (cells.back().ends_with('\r')) report("", "the line must end in LF alone");
        if (cells.size() > header.size())
            report("", fmt::format("{} cells under {} column names", cells.size(), header.size()));
        std::map<int, std::string> filled;
        for (std::size_t i = 0; i < std::min(cells.size(), header.size()); ++i) {
            if (!cells[i].empty() && header[i] >= 0) filled[header[i]] = cells[i];
        }
        table.blocks.push_back(reader.Read(line, std::move(filled)));
        for (const int id : table.blocks.back().ids) {
            const auto [at, added] = lineOfId.emplace(id, line);
            if (!added) report("Id", fmt::format("{} stands already in line {}", id, at->second));
        }
    });
    if (header.empty()) Report(file, 1, "Id", "this column is missing");
    read_.insert(name);
}

std::vector<int> Tables::ReadHeader(const std::string& file, int line, const std::vector<std::string>& names,
                                    const Table& table) {
    std::vector<int> header;
    for (const std::string& name : names) {
        const auto column =
            std::find_if(table.columns.begin(), table.columns.end(), [&](const Column& c) { return c.name == name; });
        const int place = column == table.columns.end() ? -1 : static_cast<int>(column - table.columns.begin());
        if (place < 0) Report(file, line, name, "there is no such column");
        if (place >= 0 && std::count(header.begin(), header.end(), place))
            Report(file, line, name, "this column stands twice");
        header.push_back(place);
    }
    if (!std::count(header.begin(), header.end(), 0)) Report(file, line, "Id", "this column is missing");
    return header;
}

std::string Tables::Binary(const Table& table) {
    std::string file, body;
    for (const Block& block : table.blocks) {
        for (std::size_t i = 0; i < block.ids.size(); ++i) {
            body.clear();
            WriteEncoded(block.ids[i], Kind::Int32, body);
            for (std::size_t place = 1; place < table.columns.size(); ++place) {
                const auto cell = block.cells.find(static_cast<int>(place));
                const Value* value =
                    cell == block.cells.end() ? nullptr : &cell->second[cell->second.size() > 1 ? i : 0];
                WriteCell(value, table.columns[place].type, body);
            }
            WriteEncoded(static_cast<std::int64_t>(body.size()), Kind::Int32, file);
            file += body;
        }
    }
    return file;
}

}  // namespace kelvrax::tables
