// The team for a chapter of the harder difficulties. Each difficulty has one of its own, stored with every pick.
#pragma once

#include "framework/GameMode.h"
#include "heroes/team/SlimeChoiceDataHandler.h"

namespace kelvrax {

class SlimeChoiceMultiModeHandler final : public SlimeChoiceDataHandler {
public:
    SlimeChoiceMultiModeHandler(GameMode mode, int sceneId) : mode_(mode), sceneId_(sceneId) {}

    int GetSlimeCount() const override { return mode_ == GameMode::Hell ? 3 : 2; }
    std::vector<MultiTowerSelectDataDto> GetSelectedTower() const override;
    void SaveSelectedTower(int towerId, int place) override;
    bool StartBattle(const std::vector<int>& towerIds) override;
    bool HasWorldEffects() const override;
    void ShowWorldEffectsDetail() override;

private:
    const GameMode mode_;
    const int sceneId_;
};

}  // namespace kelvrax
