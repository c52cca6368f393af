// What the team form asks the mode that the team is for: how many slimes it takes, who is chosen, what then happens.
// Each opening has a handler of its own, which keeps the selection.
//   OpenUIForm(EnumUIForm::SlimeTeam, MultiStartData{std::make_shared<SlimeChoiceMultiModeHandler>(GameMode::Hard,
//   1101)});
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/player/slimes/SlimeTeams.h"

namespace kelvrax {

class SlimeChoiceDataHandler {
public:
    virtual ~SlimeChoiceDataHandler() = default;

    virtual int GetSlimeCount() const = 0;
    virtual std::vector<MultiTowerSelectDataDto> GetSelectedTower() const = 0;
    // In place of whoever was there, and of the slime's old place; -1: the slime goes.
    virtual void SaveSelectedTower(int towerId, int place) = 0;
    virtual bool StartBattle(
        const std::vector<int>& towerIds) = 0;  // in the order of their places; true: the form closes
    virtual void OnCancel() {}                  // closed without a start

    virtual bool Allows(int /*towerId*/) const { return true; }  // others come last and can't be chosen
    virtual bool HasWorldEffects() const { return false; }
    virtual bool HasSeasonRules() const { return false; }  // in their place
    virtual void ShowWorldEffectsDetail() {}

    // The team goes away: who is away already comes last and can't be chosen.
    virtual bool IsFromTravel() const { return false; }
    virtual bool IsFromMining() const { return false; }
};

struct MultiStartData {
    std::shared_ptr<SlimeChoiceDataHandler> Handler;
    std::string BtnText = "Start";  // or "Save"
};

}  // namespace kelvrax
