// How the buffs of one name work. The rows of the status tables are read once, when they are loaded, so that the battle
// reads no texts; rows that can't be read are reported with their id.
//   GetData<DataBuffKinds>().Find("Vertigo")
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <unordered_map>

#include "battle/combat/AttributeType.h"
#include "battle/combat/CombatEnums.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/FloatNumeric.h"
#include "data/tables/DataComponent.h"

namespace kelvrax {

struct DRStatusConfig;

struct BuffEffectKind {
    enum class Does { Nothing, ChangesAttribute, Hurts, Cures };
    Does does = Does::Nothing;
    int effectId = 0;
    AttributeType attribute = AttributeType::None;
    ModifierType modifier = ModifierType::FinalAdd;
    kelvrax::CureType cureType = kelvrax::CureType::All;
    float healthShare = 0;  // cures this much of the full hit points …
    float shieldShare = 0;  // … or of the full shield, whatever value it comes with
};

struct BuffKind {
    std::string name;
    bool harmful = false;
    bool restarts = false;  // again: those that run begin anew
    int stackLimit = 1;
    ActionControlType controls = ActionControlType::None;
    std::array<BuffEffectKind, 3> effects;  // of the buff's three values
};

BuffKind ReadBuffKind(const DRStatusConfig& status);

class DataBuffKinds : public DataBase {
public:
    const BuffKind* Find(const std::string& name) const {
        const auto found = kinds_.find(name);
        return found == kinds_.end() ? nullptr : &found->second;
    }

protected:
    void OnLoad() override;
    void OnUnload() override { kinds_.clear(); }

private:
    std::unordered_map<std::string, BuffKind> kinds_;
};
REGISTER_DATA(DataBuffKinds);

}  // namespace kelvrax
