// The team for the league's season. The choice is kept when the player starts with it; who closes the form keeps the
// old one.
#pragma once

#include <functional>
#include <optional>

#include "heroes/team/SlimeChoiceDataHandler.h"
#include "modes/league/ChampionController.h"

namespace kelvrax {

class SlimeChoiceChampionHandler final : public SlimeChoiceDataHandler {
public:
    explicit SlimeChoiceChampionHandler(std::function<void()> started) : started_(std::move(started)) {}

    int GetSlimeCount() const override { return ChampionController::TeamSize(); }
    std::vector<MultiTowerSelectDataDto> GetSelectedTower() const override { return chosen_; }
    void SaveSelectedTower(int towerId, int place) override;
    bool StartBattle(const std::vector<int>& towerIds) override;
    bool Allows(int towerId) const override { return ChampionController::CheckSlime(towerId, false); }
    bool HasSeasonRules() const override;
    void ShowWorldEffectsDetail() override;

private:
    static std::vector<MultiTowerSelectDataDto> InitSelection();

    const std::function<void()> started_;
    std::vector<MultiTowerSelectDataDto> chosen_ = InitSelection();
};

}  // namespace kelvrax
