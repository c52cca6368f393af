#include "battle/abilities/EffectFormula.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace kelvrax {

EffectFormula::EffectFormula(std::string_view text) {
    if (text.empty()) return;
    formula_.emplace(text, [this](std::string_view name) -> engine::Formula::Meaning {
        const auto known = std::find(names_.begin(), names_.end(), name);
        const int place = static_cast<int>(known - names_.begin());
        if (known == names_.end()) names_.emplace_back(name);
        return {place};
    });
}

bool EffectFormula::Uses(std::string_view name) const {
    return std::find(names_.begin(), names_.end(), name) != names_.end();
}

double EffectFormula::Value(const EffectValues& values) const {
    if (!formula_) return 0;
    std::vector<double> given;
    for (const std::string& name : names_) {
        const auto value = values.find(name);
        given.push_back(value == values.end() ? 0 : value->second);
    }
    try {
        return formula_->Value(given);
    } catch (const engine::Mistake& mistake) {  // a division by an attribute that is 0
        engine::Log::Error("{}", mistake.what());
        return 0;
    }
}

}  // namespace kelvrax
