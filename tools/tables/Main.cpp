// Makes the files that the game loads out of the tables' texts: compile-tables CONTENT FOLDER
// Any mistake in a text fails it, each on a line of its own with the file, the line and the column.
#include <fmt/core.h>

#include <filesystem>
#include <fstream>

#include "tools/tables/References.h"
#include "tools/tables/Tables.h"

using namespace kelvrax::tables;

namespace {

// A file that stays as it is keeps its time.
void Write(const std::filesystem::path& path, const std::string& content) {
    std::ifstream old(path, std::ios::binary);
    if (old && std::string(std::istreambuf_iterator<char>(old), {}) == content) return;
    std::ofstream file(path, std::ios::binary);
    file << content;
    if (!file.flush()) throw std::runtime_error("can't write " + path.string());
}

}  // namespace

int main(int count, char** words) {
    if (count != 3) {
        fmt::print(stderr, "compile-tables CONTENT FOLDER\n");
        return 2;
    }
    try {
        const std::string content = words[1];
        const std::filesystem::path folder = words[2];
        Tables tables(content + "/tables");
        References(tables, content).Check();
        for (const std::string& mistake : tables.Mistakes()) fmt::print(stderr, "content/{}\n", mistake);
        if (!tables.Mistakes().empty()) return 1;
        std::filesystem::create_directories(folder);
        for (const auto& [name, table] : tables.All()) Write(folder / (name + ".bytes"), tables.Binary(table));
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
    return 0;
}
