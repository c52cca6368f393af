// A chest with one to five stars. Each missing star is a chance that it gets one more; the more it has, the better its
// prize. What is drawn is stored first, together with what the chest was given for:
//   co_await StarChest::Open(1, "200", [] { … });          goes on when the player has seen the prize
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct StarChestUIDto {
    int InitialLevel = 1, FinalLevel = 1;
    std::vector<bool> StarUpgradeResult;  // of each chance
    std::vector<RewardsDto> StarChestRewards;
    explicit operator bool() const { return !StarChestRewards.empty(); }
};

class StarChest {
public:
    static constexpr int MAX_STAR_LEVEL = 5;

    // The same player and code give the same; without a code it is the next one of that level. False: nobody knows what
    // is in it yet, and nothing has changed.
    static engine::Task<StarChestUIDto> Draw(int level, std::string code, std::function<void()> with = {});
    static engine::Task<> Show(StarChestUIDto chest);
    static engine::Task<> Open(int level, std::string code, std::function<void()> with = {});

    // Sold, as part of the running transaction. It opens once the server says what is in it, after a restart too.
    static void Owe(int level, std::string code);
    static engine::Task<> OpenOwed();
};

}  // namespace kelvrax
