// A buff that a wheel draws, or that a mark on the screen stands for.
#pragma once

#include <string>

namespace kelvrax {

enum class EnumItem;

struct RandomBuff {
    int BuffIndex = 0;  // among those that may be drawn
    EnumItem BuffItem{};
    std::string BuffOwner;  // "Tower", "Enemy"
    std::string BuffName;
    float BuffValue = 0;
    std::string BuffValueType;  // "Percent": 50 is 50 %; "Value": 0.5 is
};

}  // namespace kelvrax
