// By how much elements strengthen or weaken hits in a battle between players, where the server says so.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct ElementRelationConfig {
    float AdvantageMultiplier = 0;
    float DisadvantageMultiplier = 0;
    float SpecialElementMultiplier = 0;  // counts only where the relation is reversed
    bool ReverseElementRelation = false;
    float BaseAdvantageMultiplier = 1, BaseDisadvantageMultiplier = 0.5f;  // before the day's weather
    FIELDS(AdvantageMultiplier, DisadvantageMultiplier, SpecialElementMultiplier, ReverseElementRelation,
           BaseAdvantageMultiplier, BaseDisadvantageMultiplier)
};

}  // namespace kelvrax
