// The team for a challenge in the arena. It is remembered for the season when the player starts with it.
#pragma once

#include <functional>

#include "heroes/team/SlimeChoiceDataHandler.h"

namespace kelvrax {

class SlimeChoicePvpChallengeHandler final : public SlimeChoiceDataHandler {
public:
    using Start = std::function<void(const std::vector<int>& towerIds)>;
    explicit SlimeChoicePvpChallengeHandler(Start start) : start_(std::move(start)) {}

    int GetSlimeCount() const override;  // as many as the arena allows and the player has
    std::vector<MultiTowerSelectDataDto> GetSelectedTower() const override { return chosen_; }
    void SaveSelectedTower(int towerId, int place) override;
    bool StartBattle(const std::vector<int>& towerIds) override;

private:
    static std::vector<MultiTowerSelectDataDto> InitSelection();

    const Start start_;
    std::vector<MultiTowerSelectDataDto> chosen_ = InitSelection();
};

}  // namespace kelvrax
