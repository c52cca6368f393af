// The player who has signed in, as the owner of a battle. Its rules reach his records only here.
#pragma once

#include <set>

#include "battle/level/BattleOwner.h"

namespace kelvrax {

class LevelControl;

DropRates RatesOfPlayer();  // today

class ThisPlayer final : public BattleOwner {
public:
    explicit ThisPlayer(const LevelControl& level) : level_(level) {}

    Loadout LoadoutOf(int slime) const override { return Loadout::OfPlayer(slime); }
    EnumSkillCastMode Casts() const override;
    bool IsReported() const override { return true; }
    bool CastsByItself(Caster who) const override;
    int Dragon() const override;
    int GuildLevel() const override;
    int FormOf(int slime) const override;
    void KeepForm(int slime, int form) override;

    DropRates Rates() const override { return RatesOfPlayer(); }
    float DropMultiple() const override;
    BattleRewardItem Won(const BattleRewardItem& found) override;

    void Count(TaskRenewEventArgs deeds) override;
    void Killed(int enemy) override;
    bool Meets(int enemy) override;
    bool Expects(int enemy) const override;
    void Received(int enemy) override;

private:
    std::optional<int> form_;  // that was taken in this battle, and may not be stored yet
    std::int64_t WinGold(std::int64_t gold);

    const LevelControl& level_;
    std::set<int> met_;  // in this battle: that may not be stored yet
};

}  // namespace kelvrax
