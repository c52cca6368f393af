// The team for a challenge in the guild war. It is remembered for the season when the player starts with it.
#pragma once

#include <functional>

#include "heroes/team/SlimeChoiceDataHandler.h"

namespace kelvrax {

class SlimeChoiceGuildWarChallengeHandler final : public SlimeChoiceDataHandler {
public:
    using Start = std::function<void(const std::vector<int>& towerIds)>;
    explicit SlimeChoiceGuildWarChallengeHandler(Start start) : start_(std::move(start)) {}

    int GetSlimeCount() const override;
    std::vector<MultiTowerSelectDataDto> GetSelectedTower() const override { return chosen_; }
    void SaveSelectedTower(int towerId, int place) override;
    bool StartBattle(const std::vector<int>& towerIds) override;

private:
    static std::vector<MultiTowerSelectDataDto> InitSelection();

    const Start start_;
    std::vector<MultiTowerSelectDataDto> chosen_ = InitSelection();
};

}  // namespace kelvrax
