// Which element beats which in one battle area, and by how much. Water beats fire, fire earth, earth wind, wind water.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "net/ElementRelationConfig.h"

namespace kelvrax {

enum class EnumElement : std::int32_t;

class ElementRelationHandler {
public:
    // How much more a hit does for its element; negative: less
    float GetElementRelationMultiplier(const std::string& area, EnumElement attacker, EnumElement defender,
                                       bool isTower);
    void SetElementRelationConfig(const std::string& area, const ElementRelationConfig& config);
    void SetElementRelationConfig(const std::string& area, const ElementRelationConfig& config, bool isTower);
    ElementRelationConfig* GetElementRelationConfig(const std::string& area, bool isTower);  // relics change it

    // Heroes of an area may take less damage of some elements.
    float GetSlimeElementDamageReductionRate(const std::string& area, EnumElement attacker) const;
    void SetSlimeElementDamageReductionRates(const std::string& area, const std::map<EnumElement, float>& rates);

private:
    struct Area {
        std::optional<ElementRelationConfig> ofTowers, ofOthers;
        std::map<EnumElement, float> reductions;
    };
    std::map<std::string, Area> areas_;
};

}  // namespace kelvrax
