#include "battle/combat/CombatContext.h"

#include <unordered_map>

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
void CombatContext::Clear() {
    TheContext()->fighters.Destroy();
    TheContext() = std::make_unique<Context>();
}

void CombatContext::AddObject2CombatEntity(const engine::Node& node, CombatEntity& entity) {
    TheContext()->onField[&node] = entity;
}
CombatEntity* CombatContext::GetObject2CombatEntity(const engine::Node& node) {
    const auto found = TheContext()->onField.find(&node);
    return found == TheContext()->onField.end() ? nullptr : found->second.Get();
}
void CombatContext::RemoveObject2CombatEntity(const engine::Node& node) {
    TheContext()->onField.erase(&node);
}
kelvrax::ElementRelationHandler& CombatContext::ElementRelationHandler() {
    return TheContext()->elements;
}

}  // namespace kelvrax
