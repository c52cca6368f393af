// The island's wheels, a layout for each. What they stop at was drawn before; they only show that.
//     OpenUIForm(EnumUIForm::IslandLuckySpin, IslandWheelParam{.fields = fields, .drawn = 2, .multiple = 5});
#pragma once

#include <utility>
#include <vector>

namespace kelvrax {

struct IslandWheelParam {
    std::vector<std::pair<int, int>> fields;  // materials and counts, clockwise from the top
    int drawn = 0;                            // which of them it is
    int multiple = 1;                         // the title tells by how many the prize is multiplied
    bool startsItself = false;
};

}  // namespace kelvrax
