// What a battle of the boss challenge leaves in the player's file, besides what its bars pay.
#pragma once

#include <cstdint>
#include <string>

namespace kelvrax {

struct Loadout;

namespace BossRecords {

int Chosen();
// The attempt is paid, counts for quests, and stands in the file as a battle that was broken off: when the game is
// closed, the next start reports it so. Returns how it was paid; empty: there was nothing left to pay it with.
std::string Begin(int boss, int seconds);

struct Progress {
    std::int64_t damage = 0;
    int bars = 0, secondsLeft = 0, casts = 0, shots = 0;
    std::string rewards = {};
};
void Remember(const Progress& now);
void CountGiantAttack();

void Pay(int gold, int gems);
void RecordKill(int boss, std::int64_t milliseconds, const Loadout& with);  // the fastest one counts
void TellEnd(const std::string& rewards, int secondsLeft);  // to the statistics, when the player has seen the result

}  // namespace BossRecords
}  // namespace kelvrax
