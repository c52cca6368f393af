// What one fighter does to another: a hit, a cure, a status. It lives as long as the call that carries it out, so who
// hears of it keeps nothing of it. Those that take longer are entities as well.
#pragma once

namespace kelvrax {

class CombatEntity;
class EffectAssignAction;

class CombatAction {
public:
    CombatAction() = default;
    CombatAction(CombatEntity* creator, CombatEntity* target) : Creator(creator), Target(target) {}
    virtual ~CombatAction() = default;

    CombatEntity* Creator = nullptr;
    CombatEntity* Target = nullptr;
    EffectAssignAction* SourceAssignAction = nullptr;  // the effect that has caused it
};

}  // namespace kelvrax
