// The team for a challenge against another player. It is remembered for the season when the player starts with it.
#pragma once

#include <functional>

#include "heroes/team/SlimeChoiceDataHandler.h"

namespace kelvrax {

class ChallengeTeam : public SlimeChoiceDataHandler {
public:
    using Start = std::function<void(const std::vector<int>& towerIds)>;
    using Team = std::vector<MultiTowerSelectDataDto>;

    std::vector<MultiTowerSelectDataDto> GetSelectedTower() const override { return chosen_; }
    void SaveSelectedTower(int towerId, int place) override;
    bool StartBattle(const std::vector<int>& towerIds) override;

protected:
    ChallengeTeam(std::string mode, Team last, Start start);  // slimes that have gone since are left out
    virtual void Remember(const Team& team) = 0;

private:
    const std::string mode_;
    const Start start_;
    Team chosen_;
};

}  // namespace kelvrax
