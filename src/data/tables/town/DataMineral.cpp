#include "data/tables/town/DataMineral.h"

#include "data/tables/Cells.h"

namespace kelvrax {

// "50139&2&100&100#…": a material, how many, its weight, and a sum that is reckoned anew.
MineralKind::MineralKind(const DRMineral& row) : DRMineral(row) {
    for (const std::string_view entry : Pieces(Rewards, '#')) {
        if (entry.empty() || entry.front() == '&') continue;
        const std::vector<int> numbers = Numbers(entry, '&');
        if (numbers.size() != 4) throw std::invalid_argument("An ore holds \"" + std::string(entry) + "\"");
        finds.push_back({numbers[0], numbers[1], numbers[2]});
        weights += numbers[2];
    }
}

}  // namespace kelvrax
