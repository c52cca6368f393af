// What the buffs and statuses of a hero do, for who taps it. It lists those that players have names for.
#pragma once

#include "battle/combat/CombatEntity.h"
#include "ui/Form.h"

namespace kelvrax {

struct DRStatusConfig;

struct DebuffData {
    const DRStatusConfig* config = nullptr;
    int count = 1;  // of its stacks
    std::string Picture() const;
};
std::vector<DebuffData> DebuffsOf(CombatEntity& fighter);  // one for each name that is shown

class DebuffDetail final : public Form<Ref<CombatEntity>> {
    UI_NODE(Node, statusBoard);
    UI_NODE(List<DebuffData>, debuffBg);

    void OnOpen() override;
};

}  // namespace kelvrax
