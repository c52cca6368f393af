#include "tools/tables/TableLine.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace kelvrax::tables {
namespace {

constexpr std::int64_t MostRows = 1000000;  // of one range; more is a slip of the pen

template <class N>
N Number(std::string_view text) {
    N number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    const bool fits =
        error == std::errc() && end == text.data() + text.size() && std::isfinite(static_cast<double>(number));
    if (!fits) throw Mistake(fmt::format("'{}' is no number that fits here", text.substr(0, 40)));
    return number;
}

std::string FromHex(std::string_view text) {
    std::string bytes;
    for (std::size_t i = 0; i < text.size(); i += 2) {
        unsigned char byte = 0;
        const auto [end, error] =
            std::from_chars(text.data() + i, text.data() + std::min(i + 2, text.size()), byte, 16);
        if (error != std::errc() || end != text.data() + i + 2) throw Mistake("bytes are written as pairs of 0-9a-f");
        bytes += static_cast<char>(byte);
    }
    return bytes;
}

// A cell as it stands.
Value Plain(const std::string& cell, const std::string& type) {
    if (type == "string") return cell;
    if (type == "int32") return std::int64_t{Number<std::int32_t>(cell)};
    if (type == "int64") return Number<std::int64_t>(cell);
    if (type == "bytes") return FromHex(cell);
    if (type != "bool") return Number<double>(cell);
    if (cell != "0" && cell != "1") throw Mistake(fmt::format("'{}' is neither 0 nor 1", cell.substr(0, 40)));
    return std::int64_t{cell == "1"};
}

// What a formula gives, in the column's type.
Value Worked(double result, const std::string& type) {
    if (type == "string") return TextOf(result);
    if (type == "float" || type == "double") return result;
    if (type == "bool") return std::int64_t{result != 0};
    const double whole = std::floor(result + 0.5);
    const double limit = type == "int32" ? 2147483648.0 : 9223372036854775808.0;
    if (!(whole >= -limit && whole < limit)) throw Mistake(fmt::format("{} is too large for {}", TextOf(whole), type));
    return static_cast<std::int64_t>(whole);
}

double NumberOf(const Value& value) {
    if (const auto* whole = std::get_if<std::int64_t>(&value)) return static_cast<double>(*whole);
    const auto* real = std::get_if<double>(&value);
    return real ? *real : 0;
}

// "1..100" or "10..200:10".
std::vector<std::int32_t> ReadRange(const std::string& cell) {
    const std::size_t dots = cell.find("..");
    const std::size_t colon = std::min(cell.find(':'), cell.size());
    const auto first = Number<std::int32_t>(std::string_view(cell).substr(0, dots));
    const auto last = Number<std::int32_t>(std::string_view(cell).substr(dots + 2, colon - dots - 2));
    const auto step = colon == cell.size() ? 1 : Number<std::int32_t>(std::string_view(cell).substr(colon + 1));
    if (step < 1 || last < first || (std::int64_t{last} - first) / step >= MostRows) {
        throw Mistake(fmt::format("'{}' holds no rows or too many", cell));
    }
    std::vector<std::int32_t> ids;
    for (std::int64_t id = first; id <= last; id += step) ids.push_back(static_cast<std::int32_t>(id));
    return ids;
}

}  // namespace

std::string TextOf(const Value& value) {
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    if (const auto* whole = std::get_if<std::int64_t>(&value)) return fmt::format("{}", *whole);
    const double real = std::get<double>(value);
    if (real == std::floor(real)) return fmt::format("{:.0f}", real + 0.0);
    std::string text = fmt::format("{:.6f}", real);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text;
}

Block TableLine::Read(int line, std::map<int, std::string> cells) {
    Block block{line};
    const std::string id = cells[0];
    const bool isRange = id.find("..") != id.npos || id.find('+') != id.npos;
    cells.erase(0);
    try {
        block.ids = ReadIds(id);
    } catch (const Mistake& mistake) {
        report_("Id", mistake.what());
        return block;
    }
    recipes_.clear();
    values_.assign(columns_.size() + 2, 0);
    for (const auto& [place, cell] : cells) {
        const Column& column = columns_[place];
        try {
            if (!isRange && cell[0] == '=' && column.type != "string")
                throw Mistake(fmt::format("a formula needs an Id like {0}..{0}", id));
            if (auto recipe = isRange ? RecipeOf(cell, column.type) : std::nullopt) {
                recipes_.emplace_back(place, std::move(*recipe));
            } else {
                block.cells[place] = {Plain(cell, column.type)};
                values_[place] = NumberOf(block.cells[place][0]);
            }
        } catch (const Mistake& mistake) {
            report_(column.name, mistake.what());
        }
    }
    if (Order()) WorkOut(block);
    return block;
}

// "7", a range, or "Tower+1000": a row for each row of that table, whose id is so much greater.
std::vector<std::int32_t> TableLine::ReadIds(const std::string& cell) const {
    if (cell.find("..") != cell.npos) return ReadRange(cell);
    const std::size_t plus = cell.find('+');
    if (plus == cell.npos) return {Number<std::int32_t>(cell)};
    const auto more = Number<std::int32_t>(std::string_view(cell).substr(plus + 1));
    std::vector<std::int32_t> ids = idsOf_(cell.substr(0, plus));
    for (std::int32_t& id : ids) {
        if (__builtin_add_overflow(id, more, &id))
            throw Mistake(fmt::format("'{}' holds ids that are too large", cell));
    }
    return ids;
}

Formula::Meaning TableLine::Meaning(std::string_view name) const {
    const int count = static_cast<int>(columns_.size());
    if (name == "i") return {count};
    if (name == "id") return {count + 1};
    for (int place = 1; place < count; ++place) {
        const Column& column = columns_[place];
        if (column.name == name && column.type != "string" && column.type != "bytes") return {place};
    }
    const auto constant = constants_.find(name);
    if (constant == constants_.end()) throw Mistake(fmt::format("formula: no constant or number column '{}'", name));
    return {-1, constant->second};
}

// None for a plain cell. Braces that hold a quote or further braces are JSON and stay as they are.
std::optional<TableLine::Recipe> TableLine::RecipeOf(const std::string& cell, const std::string& type) const {
    const auto formula = [&](std::string_view text) {
        return Recipe::Piece{.formula = Formula(text, [&](std::string_view name) { return Meaning(name); })};
    };
    if (cell[0] == '=') return Recipe{{formula(std::string_view(cell).substr(1))}};
    if (type != "string") return std::nullopt;
    const std::string_view text = cell;
    Recipe recipe;
    std::size_t done = 0;
    for (std::size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
        const std::size_t end = text.find_first_of("{}\"", open + 1);
        if (end == text.npos || text[end] != '}' || end == open + 1) continue;
        recipe.pieces.push_back({std::string(text.substr(done, open - done))});
        recipe.pieces.push_back(formula(text.substr(open + 1, end - open - 1)));
        done = end + 1;
    }
    if (done == 0) return std::nullopt;
    recipe.pieces.push_back({std::string(text.substr(done))});
    return recipe;
}

bool TableLine::Recipe::Uses(int place) const {
    return std::any_of(pieces.begin(), pieces.end(),
                       [&](const Piece& piece) { return piece.formula && piece.formula->Uses().contains(place); });
}

Value TableLine::Work(const Recipe& recipe, const std::string& type) const {
    if (recipe.pieces.size() == 1) return Worked(recipe.pieces[0].formula->Value(values_), type);
    std::string text;
    for (const Recipe::Piece& piece : recipe.pieces)
        text += piece.formula ? TextOf(piece.formula->Value(values_)) : piece.plain;
    return text;
}

// False when formulas need each other in a circle.
bool TableLine::Order() {
    for (auto first = recipes_.begin(); first != recipes_.end(); ++first) {
        const auto next = std::find_if(first, recipes_.end(), [&](const auto& candidate) {
            return std::none_of(first, recipes_.end(),
                                [&](const auto& other) { return candidate.second.Uses(other.first); });
        });
        if (next == recipes_.end()) {
            report_(columns_[first->first].name, "formulas need each other in a circle");
            return false;
        }
        std::iter_swap(first, next);
    }
    return true;
}

void TableLine::WorkOut(Block& block) {
    for (std::size_t i = 0; i < block.ids.size(); ++i) {
        values_[columns_.size()] = static_cast<double>(i + 1);
        values_[columns_.size() + 1] = block.ids[i];
        for (const auto& [place, recipe] : recipes_) {
            const Column& column = columns_[place];
            try {
                std::vector<Value>& results = block.cells[place];
                results.push_back(Work(recipe, column.type));
                values_[place] = NumberOf(results.back());
            } catch (const Mistake& mistake) {
                report_(column.name, fmt::format("{} (id {})", mistake.what(), block.ids[i]));
                for (const auto& [broken, unused] : recipes_) block.cells.erase(broken);
                return;
            }
        }
    }
}

}  // namespace kelvrax::tables
