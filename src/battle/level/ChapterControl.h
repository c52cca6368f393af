// A battle of the chapters: all waves of a world, which opens the next one when it is won. A fallen team may rise once.
#pragma once

#include "battle/LevelControl.h"
#include "battle/level/BattleTasks.h"

namespace kelvrax {

class ChapterControl : public LevelControl {
public:
    using LevelControl::LevelControl;

    void OnEnter() override;
    // A defeat may offer one revival first; the battle waits for it.
    void Gameover(EnumGameOverType type, bool pause) override;
    void CompleteWaveEndCallback(int waveIndex) override;
    void Leave() override;

    // Of the offer one is called, once; both go on with the battle.
    void ReviveSlime(bool paid);  // with all hit points, or half of them; the wave begins anew
    void DeclineRevival();
    int RevivalSilver(bool paid) const;  // that comes with it

    int BestIdLast = 0;  // the world's best wave before this battle

private:
    void Begin() override;
    void OnKilled(const EntityEnemy& enemy) override { tasks_.Killed(enemy); }
    void OnWaveWon(int waveIndex) override;
    void End(EnumGameOverType type, bool pause);
    void TellEnd(EnumGameOverType type);
    void ShowResult(EnumGameOverType type, bool unlocked);
    bool IsHarder() const;

    BattleTasks tasks_{*this};
};

}  // namespace kelvrax
