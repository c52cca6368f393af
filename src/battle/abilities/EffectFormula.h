// A number as the rows of skills and statuses spell it out: "自身攻击力*1.5". Names get their values at each use.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Formula.h"

namespace kelvrax {

using EffectValues = std::map<std::string, double, std::less<>>;

class EffectFormula {
public:
    EffectFormula() = default;                      // without a text: 0
    explicit EffectFormula(std::string_view text);  // throws an engine::Mistake when it can't be read

    bool IsEmpty() const { return !formula_; }
    bool Uses(std::string_view name) const;
    double Value(const EffectValues& values = {}) const;  // names without a value count as 0

private:
    std::optional<engine::Formula> formula_;
    std::vector<std::string> names_;
};

}  // namespace kelvrax
