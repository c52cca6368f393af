// What the balls of the pinball bring, each once. A shot is noted with its payment and the least that it brings; what
// it brings in the end takes the place of the note in one transaction. What a closed game had in the air, the next
// start pays as noted.
//     paid.Use([&] { launch = PinballRewards::Launched(least); });
//     PinballRewards::GrantPoints(launch, PinballRewards::Kind::Bottom, 360);
#pragma once

#include <cstdint>

#include "engine/motion/Task.h"
#include "framework/storage/StoredRecord.h"

namespace kelvrax::PinballRewards {

enum class Kind { Bottom, Slot };  // of points: from a hole, from the slot machine

bool CanEnter();  // the server has set the table up; else the player hears that it hasn't

int CycleId();  // of the dragon nest's run; 0: not known

int Launched(std::int64_t leastPoints);                        // its number; part of the payment's transaction
void Ended(int launch);                                        // without anything
void GrantPoints(int launch, Kind kind, std::int64_t points);  // the server gets them
void Count(std::int64_t points);                               // screens show them; at the latest with the next visit
void GrantBalls(int launch, std::int64_t dragonBalls);
void ExpectSlot(int launch, std::int64_t leastPoints);  // of the round, by the first ball that the tiger has swallowed

void PayLeft();              // while nothing flies
engine::Task<bool> Flush();  // false: the server hasn't confirmed all of it

}  // namespace kelvrax::PinballRewards
