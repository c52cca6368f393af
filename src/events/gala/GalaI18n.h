// Texts of the gala's screens that are put together from several terms.
#pragma once

#include <string>

namespace kelvrax {

class GalaI18n {
public:
    static std::string GetDifficultyName(int difficulty);  // 1 to 3; empty: there is no such
    static std::string GetPuzzleTitle(int difficulty, int puzzleIndex);

    // How many cells of a puzzle are filled, and how many pieces of a kind lie there. A count that is complete is
    // green.
    static std::string FormatGridProgress(int filled, int total);
    static std::string FormatTypeCount(int placed, int required);
};

}  // namespace kelvrax
