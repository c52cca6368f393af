// Reads the rows that say what an effect of a skill or a status does, in lines like "伤害取值=自身攻击力*2". A text
// that can't be read throws; whoever knows the row reports it and leaves the effect out.
#pragma once

#include <string>

#include "battle/abilities/Effect.h"
#include "data/tables/rows/SkillRows.h"

namespace kelvrax {

class EffectReader {
public:
    virtual ~EffectReader() = default;
    Effect Read(const std::string& kind, const DRSkillEffectsConfig& row) const;  // "Damage", "Cure", "AddStatus" …

    static const DRStatusConfig* FindStatus(const std::string& id);  // throws when there is none
    static int ReadMilliseconds(const std::string& seconds);
    static void ReadParam(const std::string& text, EffectValues& params);  // "变动数值=-1.5"

protected:
    // Skills fill in what depends on the level of who has them.
    virtual std::string CureFormula(const std::string& text) const { return text; }
    virtual void ReadDuration(const std::string& text, AddStatusEffect& effect) const;

private:
    AddStatusEffect ReadAddStatus(const DRSkillEffectsConfig& row) const;
};

}  // namespace kelvrax
