// A duel between any two teams, as the arena would send it to players of their strength.
#pragma once

#include "battle/arena/Arena.h"
#include "battle/duel/Duel.h"

namespace kelvrax {

std::shared_ptr<PvpGameConfig> TrialDuelConfig(const Trial& attacker, const Trial& defender);

class TrialDuel final : public Duel {
public:
    TrialDuel(const Trial& attacker, const Trial& defender)
        : Duel(TrialDuelConfig(attacker, defender), GameMode::Pvp) {}
    DuelResult Result() const { return result_; }  // when it is over

private:
    void Settle(DuelResult result) override { result_ = result; }
    DuelResult result_{};
};

}  // namespace kelvrax
