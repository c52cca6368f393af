// The fighters of all running battles. It owns their combat sides, and finds one by the node that stands for it on the
// field. Which element beats which is kept for each battle area.
#pragma once

#include <string>

#include "battle/combat/CombatEntity.h"
#include "battle/combat/ElementRelation.h"

namespace kelvrax::engine {
class Node;
}

namespace kelvrax {

class CombatContext {
public:
    // It lives until somebody destroys it, or the battle is over.
    static CombatEntity& NewCombatEntity(EntityType type, const std::string& battleAreaName) {
        return Own(std::make_unique<CombatEntity>(type, battleAreaName));
    }
    static CombatEntity& NewBehemothCombatEntity(const std::string& battleAreaName) {
        return Own(std::make_unique<BehemothCombatEntity>(EntityType::Monster, battleAreaName));
    }
    static std::vector<CombatEntity*> Fighters();  // in the order in which they came
    static void Clear();                           // the battle is over

    static void AddObject2CombatEntity(const engine::Node& node, CombatEntity& entity);
    // Of the node or of what it belongs to; none: nobody fights there
    static CombatEntity* GetObject2CombatEntity(const engine::Node& node);
    static void RemoveObject2CombatEntity(const engine::Node& node);

    static kelvrax::ElementRelationHandler& ElementRelationHandler();

private:
    static CombatEntity& Own(std::unique_ptr<CombatEntity> entity);
};

}  // namespace kelvrax
