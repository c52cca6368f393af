#include "data/tables/Cells.h"

#include "engine/record/Record.h"

namespace kelvrax {

std::vector<std::string_view> Pieces(std::string_view cell, char sign) {
    std::vector<std::string_view> pieces;
    if (cell.empty()) return pieces;
    for (std::size_t end; (end = cell.find(sign)) != cell.npos; cell.remove_prefix(end + 1))
        pieces.push_back(cell.substr(0, end));
    pieces.push_back(cell);
    return pieces;
}

std::vector<int> Numbers(std::string_view cell, char sign) {
    std::vector<int> numbers;
    for (const std::string_view piece : Pieces(cell, sign)) numbers.push_back(Number(piece));
    return numbers;
}

int Number(std::string_view piece) {
    int number = 0;
    if (!rec::SetText(rec::TypeOf<int>(), &number, piece))
        throw rec::FormatError(fmt::format("'{}' is no whole number", piece));
    return number;
}

}  // namespace kelvrax
