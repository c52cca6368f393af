/*
 * Turns shares into signed, coloured labels and plain values for the panel that explains a world.
 */
#include "battle/worldeffects/WorldEffectRow.h"

#include <cmath>

#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

WorldEffectRow::Number Signed(float share, bool good) {
    // Percent drops the sign, so it is put back for the label only; zero gets a plus.
    const std::string value = Percent(share);
    return {(share < 0 ? "-" : "+") + value, value, good};
}

}  // namespace

std::string WorldEffectRow::Label() const {
    std::string text;
    for (const Number& number : numbers) {
        if (!text.empty()) text += '\n';
        // The colour follows good rather than the sign: faster enemies show a plus in the colour
        // for harm.
        text += (number.good ? "<color=#3f9a2c>" : "<color=#d8442a>") + number.label + "</color>";
    }
    return text;
}

void WorldEffectRows::Add(std::string icon, std::vector<WorldEffectRow::Number> numbers, std::string term,
                          const std::vector<std::string>& further) {
    std::vector<std::string> values;
    // Copied before numbers is moved into the row below. The text thus finds the numbers first and
    // the further values after them.
    for (const WorldEffectRow::Number& number : numbers) values.push_back(number.value);
    values.insert(values.end(), further.begin(), further.end());
    rows_.push_back({{std::move(icon)}, std::move(numbers), std::move(term), std::move(values)});
}

std::string Percent(float share) {
    return NumberUtil::formatPercent(std::abs(share));
}
WorldEffectRow::Number Boon(float share) {
    return Signed(share, true);
}
WorldEffectRow::Number Bane(float share) {
    return Signed(share, false);
}

}  // namespace kelvrax
