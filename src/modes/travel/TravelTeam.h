// The slimes that travel, and how the player chooses them. The team of the last travel is offered again, in the same
// difficulty.
#pragma once

#include <functional>

#include "data/player/Value.h"
#include "heroes/team/SlimeChoiceDataHandler.h"

namespace kelvrax {

struct TravelModeSlimeDto {
    std::string gameMode;  // of the chapter, by its name
    std::vector<MultiTowerSelectDataDto> slimeList;
    FIELDS(gameMode, slimeList)

    std::vector<int> Ids() const;
};
inline const Value<TravelModeSlimeDto> TravelTeam{"travel.mode.slime.info"};

class SlimeChoiceTravelDataHandler final : public SlimeChoiceDataHandler {
public:
    using Start = std::function<void(const std::vector<int>& towerIds)>;
    SlimeChoiceTravelDataHandler(GameMode gameMode, Start onStart);

    int GetSlimeCount() const override { return SlimeCount(gameMode_); }
    static int SlimeCount(GameMode gameMode);
    std::vector<MultiTowerSelectDataDto> GetSelectedTower() const override { return selections_; }
    void SaveSelectedTower(int towerId, int place) override;
    bool StartBattle(const std::vector<int>& towerIds) override;
    bool IsFromTravel() const override { return true; }

private:
    const GameMode gameMode_;
    const Start onStart_;
    std::vector<MultiTowerSelectDataDto> selections_;
};

}  // namespace kelvrax
