// What the forms around a battle are opened with.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace kelvrax {

class ChapterControl;
class LevelControl;
struct BattleRewardItem;
struct RewardsDto;

enum class EnumGameOverType : std::uint8_t { Success, Fail, Leave, Timeout };

struct UIGameOverFormOpenParam {
    EnumGameOverType Type = EnumGameOverType::Fail;
    int WorldId = 1;
    int RealWorldId = 0;
    int StarCount = 0;  // the wave reached
    int BestId = 1;     // the best one before
    int CoinNum = 0;
    int MonthlyCardCoinNum = 0;
    bool UnLock = false;
    engine::Ref<LevelControl> levelControl;
    std::shared_ptr<const BattleRewardItem> ExtraReward;  // of an auto battle
    bool AutoBattle = false;

    std::int64_t ExtraCoin() const;  // of the extra reward
};

struct UIGameReviveOpenParam {
    engine::Ref<ChapterControl> levelControl;
};

struct BossChallengeBoxDetial {    // what a box may hold
    std::string Name, Percentage;  // a term under "Home/"; "2.5%"
};

struct OpenBossChallengeBoxDetailParam {
    std::vector<BossChallengeBoxDetial> BossChallengeBoxDetialList;
};

struct UIGuildRaidSkillPreview {  // what a boss can do
    std::int64_t EnemyId = 0;
    int Stage = 1;      // of the boss's health
    int BossLevel = 0;  // 0: it has none
};

struct UICongratulateSweepParam {
    std::vector<RewardsDto> RewardsDtos;
    std::function<void()> Action;
};

}  // namespace kelvrax
