#include "battle/combat/CombatContext.h"

#include <unordered_map>

#include "battle/combat/MasterEntity.h"
#include "engine/scene/Node.h"

namespace kelvrax {
namespace {

struct Context {
    Entity fighters{""};
    std::unordered_map<const engine::Node*, engine::Ref<CombatEntity>> onField;
    kelvrax::ElementRelationHandler elements;
};
std::unique_ptr<Context>& TheContext() {
    static auto* const context = new std::unique_ptr<Context>(new Context);
    return *context;
}

}  // namespace

CombatEntity& CombatContext::Own(std::unique_ptr<CombatEntity> entity) {
    return static_cast<CombatEntity&>(TheContext()->fighters.Adopt(std::move(entity)));
}
std::vector<CombatEntity*> CombatContext::Fighters() {
    return TheContext()->fighters.GetTypeChildren<CombatEntity>();
}
void CombatContext::Clear() {
    TheContext()->fighters.Destroy();
    TheContext() = std::make_unique<Context>();
    MasterEntity::Clear();
}

void CombatContext::AddObject2CombatEntity(const engine::Node& node, CombatEntity& entity) {
    TheContext()->onField[&node] = entity;
}
CombatEntity* CombatContext::GetObject2CombatEntity(const engine::Node& node) {
    const auto& onField = TheContext()->onField;
    for (const engine::Node* place = &node; place; place = place->Parent())
        if (const auto found = onField.find(place); found != onField.end()) return found->second.Get();
    return nullptr;
}
void CombatContext::RemoveObject2CombatEntity(const engine::Node& node) {
    TheContext()->onField.erase(&node);
}
kelvrax::ElementRelationHandler& CombatContext::ElementRelationHandler() {
    return TheContext()->elements;
}

}  // namespace kelvrax
