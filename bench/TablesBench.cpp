// Loading all data tables, against reading the same files and copying their texts; and finding rows by id, against an
// array behind a hash of numbers.
#include <filesystem>
#include <fstream>

#include "AllRows.h"
#include "Compare.h"
#include "data/tables/DataBase.h"
#include "data/tables/DataTableMaking.h"
#include "engine/record/Row.h"

using namespace kelvrax;

namespace {

template <class List>
struct AllTables;
template <class... Rows>
struct AllTables<RowList<Rows...>> : DataBase, Table<Rows>... {
    AllTables() : Table<Rows>(static_cast<DataBase&>(*this))... {}
};

struct File {
    std::string path;
    std::vector<std::pair<std::size_t, std::size_t>> texts;  // where each begins, and its length
};

std::string Read(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

template <class Row>
File Describe() {
    const rec::Type& type = rec::TypeOf<Row>();
    File file{
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tables" / (type.name.substr(2) + ".bytes"),
        {}};
    const std::string bytes = Read(file.path);
    for (rec::RowReader rows(bytes); !rows.Rest().empty();) {
        rec::RowReader row(rows.Bytes());
        for (const rec::Field& field : type.fields) {
            switch (field.type->kind) {
                case rec::Kind::Int32:
                    row.Int32();
                    break;
                case rec::Kind::Int64:
                    row.Int64();
                    break;
                case rec::Kind::Float:
                    row.Fixed<float>();
                    break;
                case rec::Kind::Double:
                    row.Fixed<double>();
                    break;
                case rec::Kind::Bool:
                    row.Fixed<char>();
                    break;
                default: {
                    const std::string_view text = row.Bytes();
                    file.texts.emplace_back(text.data() - bytes.data(), text.size());
                }
            }
        }
    }
    return file;
}

template <class... Rows>
std::vector<File> DescribeAll(RowList<Rows...>) {
    return {Describe<Rows>()...};
}

}  // namespace

int main() {
    const std::vector<File> files = DescribeAll(AllRows());
    Compare(
        "Loading all tables", 3,
        [] {
            AllTables<AllRows> tables;
            tables.Preload();
            tables.Load();
        },
        [&] {
            std::vector<std::vector<std::string>> texts;
            for (const File& file : files) {
                const std::string bytes = Read(file.path);
                std::vector<std::string>& copies = texts.emplace_back();
                copies.reserve(file.texts.size());
                for (const auto& [at, size] : file.texts) copies.emplace_back(bytes, at, size);
            }
        });

    AllTables<AllRows> tables;
    tables.Preload();
    const Table<DREnemyLevel>& levels = tables;
    std::vector<int> ids;
    std::unordered_map<int, int> positions;
    std::vector<double> health;
    for (const DREnemyLevel& level : levels) {
        positions.emplace(level.Id, static_cast<int>(ids.size()));
        ids.push_back(level.Id);
        health.push_back(level.Hp);
    }
    double sum = 0;
    Compare(
        "Finding a row by id", 3,
        [&] {
            for (const int id : ids) sum += levels.GetDataRow(id)->Hp;
        },
        [&] {
            for (const int id : ids) sum -= health[positions.find(id)->second];
        });
    return sum == 0.5;
}
