// What a bought pass has brought stays the player's, also when nobody claimed it before its event was over. It is noted
// while that runs, and given once the player is home (commerce/passes/UnclaimedRewards.cpp).
//   const bool known = BoughtPass::Add(ArenaPass::Rewards);
#pragma once

#include "data/player/ladders/Ladder.h"

namespace kelvrax {

class BoughtPass {
public:
    // next: one with the same key whose run may have to wait until the other one's is over.
    static bool Add(std::function<Ladder()> find, std::function<Ladder()> next = {});

    static void Note(std::string_view key = "");  // some of it was claimed just now; none: one was bought
    static void Leave(std::string_view key, const std::string& order,
                      const Ladder::Rewards& rewards);              // beside its steps
    static void Postpone(std::string_view key, std::int64_t time);  // ms; its run waits until another one is over
    static bool HasUnclaimed();                                     // of passes that are over
    static engine::Task<Ladder::Rewards> GiveUnclaimed();           // what was given, to be shown
    static std::vector<std::string> Given(std::string_view key);    // the codes of what that has last given
};

}  // namespace kelvrax
