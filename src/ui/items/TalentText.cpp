#include "ui/items/TalentText.h"

#include <cmath>

#include "data/tables/rows/TalentRows.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

std::string TalentText(const DRTalents& talent, double value) {
    constexpr int Attack = 1001;
    if (talent.AttributeCategory == "2") return NumberUtil::format(value, 2);
    if (talent.AttributeCategory == "3") return NumberUtil::formatPercentTwo(value);
    return NumberUtil::cover(talent.Id == Attack ? std::floor(value) : value);
}

}  // namespace kelvrax
