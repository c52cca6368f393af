// The fighters of all running battles. It owns their combat sides, and finds one by the node that stands for it on the
// field. Which element beats which is kept for each battle area.
#pragma once

#include <string>

#include "battle/combat/CombatEntity.h"

namespace kelvrax::engine {
class Node;
}

namespace kelvrax {

struct ElementRelationConfig;

class CombatContext {
public:
    static CombatEntity& NewCombatEntity(EntityType type, const std::string& battleAreaName);
    static CombatEntity& NewBehemothCombatEntity(const std::string& battleAreaName);
    static void Clear();  // the battle is over

    static void AddObject2CombatEntity(engine::Node& node, CombatEntity& entity);
    static CombatEntity* GetObject2CombatEntity(const engine::Node& node);  // none: nobody fights there
    static void RemoveObject2CombatEntity(const engine::Node& node);

    // How much more a hit does for its element; negative: less
    static float GetElementRelationMultiplier(const std::string& battleAreaName, EnumElement attacker,
                                              EnumElement defender, bool attackerIsTower);
    static float GetSlimeElementDamageReductionRate(const std::string& battleAreaName, EnumElement attacker);
};

}  // namespace kelvrax
