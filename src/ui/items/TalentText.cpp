/*
 * Writes a talent's value in the way its category asks for: "2" as a number, "3" as a percentage,
 * others in short form.
 */
#include "ui/items/TalentText.h"

#include <cmath>

#include "data/tables/rows/TalentRows.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

std::string TalentText(const DRTalents& talent, double value) {
    constexpr int Attack = 1001;
    if (talent.AttributeCategory == "2") return NumberUtil::format(value, 2);
    if (talent.AttributeCategory == "3") return NumberUtil::formatPercentTwo(value);
    // Attack loses its fraction before it is shortened: 120.9 is passed on as 120.
    return NumberUtil::Short(talent.Id == Attack ? std::floor(value) : value);
}

std::string NextTalentText(const DRTalents& talent, double value, double next) {
    std::string text = TalentText(talent, next);
    // The gain is written only if the value grows; an equal or lower one keeps its plain text.
    return next > value && text == TalentText(talent, value) ? "+" + TalentText(talent, next - value) : text;
}

}  // namespace kelvrax
