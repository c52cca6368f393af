// A team put together for battles between players: as its owner's slimes are now, or as a server has kept it. It is
// made of loadouts and gives them back; in a duel it is whose side that is.
//   Preset defence(PresetDataDto::From(answer.presetDefender, PresetMode::Defense));
#pragma once

#include "battle/level/BattleOwner.h"
#include "net/PresetRecords.h"

namespace kelvrax {

class Preset : public Nobody {
public:
    explicit Preset(PresetDataDto data);
    // In the order of their places. What strengthens all of them is that of the first.
    Preset(const std::vector<Loadout>& team, PresetMode mode, EnumSkillCastMode casts = EnumSkillCastMode::Range);

    void Strengthen(std::vector<FortressRaise> raises) { raises_ = std::move(raises); }  // by its guild, in a war

    const PresetDataDto& Data() const { return data_; }
    std::vector<int> Team() const;
    bool Defends() const { return data_.presetMode == PresetMode::Defense; }

    std::int64_t CombatPower() const;  // the mean of its slimes

    Loadout LoadoutOf(int slime) const override;
    EnumSkillCastMode Casts() const override;

private:
    PresetDataDto data_;
    std::vector<FortressRaise> raises_;
};

}  // namespace kelvrax
