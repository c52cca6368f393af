// What lies in rows that nobody has seen yet.
#pragma once

#include "data/player/mine/MineRecords.h"

namespace kelvrax {

class OreMaker {
public:
    static std::vector<OreDto> Rows(std::int64_t from, std::int64_t end);       // without the last one
    static std::vector<OreDto> GuideRows();                                     // straight down to coins and gems
    static OreDto Make(std::int64_t row, int column, Ore kind = Ore::Default);  // unbroken

private:
    static OreDto Draw(std::int64_t row, int column, bool canBeEmpty);
};

}  // namespace kelvrax
