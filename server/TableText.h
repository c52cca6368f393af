// Rows of the game's data tables for the server, as content/tables/NAME.tsv has them: plain texts, without formulas.
//   for (const TableText::Row& row : TableText::Of("SettingWheelProbability")) row.at("Rewards")
#pragma once

#include <map>
#include <string>
#include <vector>

namespace kelvrax::server {

struct TableText {
    using Row = std::map<std::string, std::string, std::less<>>;  // by the names of the columns
    static const std::vector<Row>& Of(const std::string& name);
};

}  // namespace kelvrax::server
