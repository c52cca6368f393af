// Values for the ids of a view: what previews and tests show in place of the game's own data.
#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace kelvrax::engine {

class Node;

struct Sample {
    std::vector<std::pair<std::string, std::string>> values;  // "txtGold": "12K", "btnBuy.grey": "1"
    std::map<std::string, std::vector<Sample>> lists;         // the rows of each list
    std::string under;                                        // the picture or form that it lies on

    static Sample FromJson(const std::string& json);  // throws std::runtime_error

    // The names that no id of the view stands for.
    std::vector<std::string> FillInto(Node& view) const;
};

}  // namespace kelvrax::engine
