// A duel between any two teams, as the arena would send it to players of their strength.
#pragma once

#include "battle/duel/Duel.h"
#include "battle/training/Arena.h"

namespace kelvrax {

std::shared_ptr<PvpGameConfig> TrialDuelConfig(const Trial& attacker, const Trial& defender);

class TrialDuel final : public Duel {
public:
    TrialDuel(const Trial& attacker, const Trial& defender, std::shared_ptr<const DuelConfig> config, GameMode mode);
    static GameMode ModeOf(const Trial& attacker) {
        return attacker.guildTalents.empty() ? GameMode::Pvp : GameMode::GuildWar;
    }
    DuelResult Result() const { return result_; }  // when it is over

private:
    void Settle(DuelResult result) override { result_ = result; }
    int Home() const override { return 0; }
    DuelResult result_{};
};

}  // namespace kelvrax
