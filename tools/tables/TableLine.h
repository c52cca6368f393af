// One line of a table: a row, or all rows that its Id stands for, with their formulas worked out.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Formula.h"

namespace kelvrax::tables {

using engine::Formula;
using engine::Mistake;

struct Column {
    std::string name, type, refersTo;
};

using Value = std::variant<std::int64_t, double, std::string>;
std::string TextOf(const Value& value);  // numbers as short as they are

struct Block {
    int line = 0;
    std::vector<std::int32_t> ids = {};
    std::map<int, std::vector<Value>> cells = {};  // by column; one value for all rows, or one for each
};

class TableLine {
public:
    using Constants = std::map<std::string, double, std::less<>>;
    using Report = std::function<void(std::string_view column, std::string_view words)>;
    using IdsOf = std::function<std::vector<std::int32_t>(const std::string& table)>;

    TableLine(const std::vector<Column>& columns, const Constants& constants, const IdsOf& idsOf, const Report& report)
        : columns_(columns), constants_(constants), idsOf_(idsOf), report_(report) {}

    // The cells that hold something, by column. A cell with a mistake is reported and left out.
    Block Read(int line, std::map<int, std::string> cells);

private:
    // A cell that each row works out: "=5*i", or a text with formulas in braces between its plain pieces.
    struct Recipe {
        struct Piece {
            std::string plain = {};
            std::optional<Formula> formula = {};
        };
        std::vector<Piece> pieces;
        bool Uses(int place) const;
    };

    std::vector<std::int32_t> ReadIds(const std::string& cell) const;
    Formula::Meaning Meaning(std::string_view name) const;
    std::optional<Recipe> RecipeOf(const std::string& cell, const std::string& type) const;
    Value Work(const Recipe& recipe, const std::string& type) const;
    bool Order();
    void WorkOut(Block& block);

    const std::vector<Column>& columns_;
    const Constants& constants_;
    const IdsOf& idsOf_;
    const Report& report_;
    std::vector<std::pair<int, Recipe>> recipes_;  // by column, each after those that it uses
    std::vector<double> values_;                   // of the row's columns, then i and id
};

}  // namespace kelvrax::tables
