// What a battle of the chapters changes in the player's file, besides what he wins: how far he has come and what that
// opens, how often he has fought.
#pragma once

#include <cstdint>

#include "framework/GameMode.h"

namespace kelvrax {

struct Loadout;

namespace ChapterRecords {

int BestWave(int world);
int CountBattle(int world);  // it begins; returns how many there were in this world
void WaveWon(int world, int waveIndex);
void Reach(int world, int wave);
void Fought(const Loadout& loadout);  // a battle is over, won or lost

struct Next {
    int world = 0;  // the same one: there is no other that may be played
    bool wasOpen = false;
};
Next OpenNext(int world);
void CountWin(int world);
// Worlds that quests count are counted when the next one opens. Of the last one this many are missing.
std::int64_t Uncounted(GameMode mode, int realWorldId);

bool CanRevive();  // he knows what it is, and can pay for it
void Lost(int world, int waveIndex);
void EndTrials();  // whoever has lost with a slime that he tried out isn't offered it again

}  // namespace ChapterRecords
}  // namespace kelvrax
