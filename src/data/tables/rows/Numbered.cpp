/*
 * Turns the column names that NUMBERED passes as text into positions, which Numbered::At then uses
 * to pick a member of the row.
 */
#include "data/tables/rows/Numbered.h"

#include <charconv>

namespace kelvrax {

int Numbered::Count(std::string_view columns) {
    // The names are split by commas alone, so "Effect1, Effect2, Effect3" has two and gives 3.
    return static_cast<int>(std::count(columns.begin(), columns.end(), ',')) + 1;
}

int Numbered::IndexOf(std::string_view getter, std::string_view columns, int id) {
    int index = 0;
    for (std::string_view rest = columns; !rest.empty(); ++index) {
        const std::string_view column = rest.substr(0, rest.find(','));
        // The last column has no comma after it, hence the min.
        rest.remove_prefix(std::min(column.size() + 1, rest.size()));
        // Only the digits at the very end count, so "Status1KV2" gives 2. A name without any
        // leaves number at -1, since from_chars doesn't touch it on failure.
        const std::size_t digits = column.find_last_not_of("0123456789") + 1;
        int number = -1;
        std::from_chars(column.data() + digits, column.data() + column.size(), number);
        if (number == id) return index;
    }
    throw std::out_of_range(fmt::format("{} with invalid id '{}'.", getter, id));
}

int Numbered::Checked(std::string_view getter, std::string_view columns, int index) {
    if (index >= 0 && index < Count(columns)) return index;
    throw std::out_of_range(fmt::format("{} with invalid index '{}'.", getter, index));
}

}  // namespace kelvrax
