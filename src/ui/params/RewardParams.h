// What the pop-ups and flights of rewards are opened with.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/EnumSound.h"
#include "data/player/rewards/LevelBoxDto.h"
#include "engine/base/Geometry.h"

namespace kelvrax {

struct FlyRewardParam {
    engine::Vec2 BeginPos, EndPos;  // pixels of the screen
    RewardsDto Reward;
    std::function<void()> PlayBegin;                      // the first icon leaves for the counter
    std::function<void(std::int64_t inTheAir)> PlayEach;  // one has arrived
    std::function<void()> PlayEnd;
    bool IsHideMask = false;  // touches go through, and nothing is darkened
    EnumSound mEnumSound = EnumSound::tf_addcoin;
    float StartScale = 1, EndScale = 0.6f;
};

// Of CongratulateCommon. The rewards are the player's already, they are only shown: see ShowRewards.
struct UICongratulateCommonParam {
    std::vector<RewardsDto> RewardsDtos;
    bool IsAni = false;                    // what has a counter on the screen flies there from the pop-up
    std::string Sence;                     // "LevelBox": the level boxes hear of it
    std::function<void()> Action;          // once the player has seen it
    std::function<void()> FlyEndCallback;  // after each flight
    bool IsNewFlyReward = false;
    std::vector<FlyRewardParam> FlyRewardParams;  // these fly in place of the rewards, with IsNewFlyReward
    int GiftActId = 0;
    bool HasMergeRewards = false;  // the flights begin as if there were just one
    std::string Info;              // the term behind "Common/" of a line below the rewards
};

struct CongratulateMoreParam {
    std::vector<RewardsDto> Rewards;
    bool IsAni = false;
    std::function<void()> Action;
};

struct LevelBoxparam {
    LevelBoxDto levelBoxDto;
};

}  // namespace kelvrax
