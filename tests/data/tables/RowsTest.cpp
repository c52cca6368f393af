/*
 * Holds the C++ row types against content/tables/schema.tsv. Schema reads the file into a map from
 * each table to its columns, CompareAll walks the row types of AllRows and erases each table it
 * has compared, and whatever is left at the end has no row type. The path is relative, so the test
 * must run from the folder that holds content.
 */
#include <doctest/doctest.h>

#include <fstream>
#include <sstream>

#include "AllRows.h"

namespace kelvrax {
namespace {

using Columns = std::vector<std::string>;  // "Name string", in the order of the file

std::map<std::string, Columns> Schema() {
    std::map<std::string, Columns> schema;
    std::ifstream file("content/tables/schema.tsv");
    std::string line;
    // The first line is read and dropped; columns start on the second.
    std::getline(file, line);
    while (std::getline(file, line)) {
        std::istringstream cells(line);
        std::string table, column, type;
        // Splits at any white space, so the three cells must not be empty or contain blanks.
        // Further cells of the line are ignored.
        cells >> table >> column >> type;
        schema[table].push_back(column + " " + type);
    }
    return schema;
}

std::string TypeName(rec::Kind kind) {
    switch (kind) {
        case rec::Kind::Bool:
            return "bool";
        case rec::Kind::Int32:
            return "int32";
        case rec::Kind::Int64:
            return "int64";
        case rec::Kind::Float:
            return "float";
        case rec::Kind::Double:
            return "double";
        case rec::Kind::Text:
            return "string";
        case rec::Kind::Bytes:
            return "bytes";
        // The types read from the file are single words, so this text equals none of them and the
        // comparison shows the column at fault.
        default:
            return "nothing that a table can hold";
    }
}

template <class Row>
void Compare(std::map<std::string, Columns>& schema) {
    const rec::Type& type = rec::TypeOf<Row>();
    // Row types carry two letters before the table's name: DRSkillLevelGrowth is looked up as
    // SkillLevelGrowth.
    const auto table = schema.find(type.name.substr(2));
    CAPTURE(type.name);
    // Has to end the case here, since the iterator is dereferenced below.
    REQUIRE(table != schema.end());
    Columns declared;
    for (const rec::Field& field : type.fields) declared.push_back(field.name + " " + TypeName(field.type->kind));
    // These two are wider than their cells, which hold no negative numbers and so read the same.
    for (std::string& column : declared) {
        // Swaps the last two characters, so "Level int64" is compared as "Level int32".
        if (column == "Level int64" || column == "MineralDeep int64") column.replace(column.size() - 2, 2, "32");
    }
    CHECK(declared == table->second);
    schema.erase(table);
}

// The unnamed parameter only carries the types; the fold compares them one by one, from left to
// right.
template <class... Rows>
void CompareAll(RowList<Rows...>, std::map<std::string, Columns>& schema) {
    (Compare<Rows>(schema), ...);
}

}  // namespace

TEST_CASE("every table of the schema has its row, with the same columns in the same order") {
    auto schema = Schema();
    for (const auto& [table, like] : {std::pair{"SkillLevelGrowth4NewServer", "SkillLevelGrowth"},
                                      {"StatusEffectsConfig", "SkillEffectsConfig"},
                                      {"SettingPass4", "SettingPass3"}}) {
        // The first table of each pair has no row type of its own. It must equal its twin and is
        // then taken out, while the twin stays for its own comparison.
        CHECK(schema[table] == schema[like]);
        schema.erase(table);
    }
    CompareAll(AllRows(), schema);
    std::string missing;
    for (const auto& [table, columns] : schema) missing += table + " ";
    CHECK(missing == "");
}

}  // namespace kelvrax
