// The team for a challenge in the arena.
#pragma once

#include "heroes/team/ChallengeTeam.h"

namespace kelvrax {

class SlimeChoicePvpChallengeHandler final : public ChallengeTeam {
public:
    explicit SlimeChoicePvpChallengeHandler(Start start);
    int GetSlimeCount() const override;  // as many as the arena allows and the player has

private:
    void Remember(const Team& team) override;
};

}  // namespace kelvrax
