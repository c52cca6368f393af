// The team for a challenge in the guild war.
#pragma once

#include "heroes/team/ChallengeTeam.h"

namespace kelvrax {

class SlimeChoiceGuildWarChallengeHandler final : public ChallengeTeam {
public:
    explicit SlimeChoiceGuildWarChallengeHandler(Start start);
    int GetSlimeCount() const override;

private:
    void Remember(const Team& team) override;
};

}  // namespace kelvrax
