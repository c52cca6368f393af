// The rules of the battle pass: experience leads from layer to layer, each has a free reward and two that are bought,
// and after the last layer the ultimate track brings extra boxes.
#pragma once

#include "commerce/passes/BattlePassController.h"
#include "data/player/Value.h"
#include "data/player/ladders/Ladder.h"
#include "net/store/BattlePassApi.h"

namespace kelvrax {

enum class PassRewardState { Locked, Claimable, Claimed };  // Locked: not reached, or its track isn't bought

struct PassUltimateItemDto {  // a layer as it is for the player
    SettingPassUltimateDto SettingPassUltimate;
    std::array<PassRewardState, 3> States{};  // of each PassTrack
    int UnLockDiamond = 0;                    // the price of the next layer; 0: this is the last one
    bool IsReached = false, IsHighest = false;
    bool operator==(const PassUltimateItemDto&) const = default;
};

struct PassUltimateDto {
    std::vector<PassUltimateItemDto> Layers;
    int CanClaimMaxLayerNum = 0;  // the highest that was reached
    int NowClaimLayerNum = 0;     // the lowest with something to take, else the highest
    int NowMemberExp = 0;         // towards the next one
};

// What is special about the pass of a version, as the server has last said.
inline constexpr PerSeason<PassSettingRewardDto> PassSettings{"battle.pass.settings"};

class PassUltimateController {
public:
    using Rewards = std::vector<RewardsDto>;

    static constexpr int StoreIdPremium = 130, StoreIdUltimate = 131;
    static constexpr int MostExtraBoxes = 20;

    static int GetOpenExtraBoxExp();       // the price of an extra box
    static int GetPassUltimateExp();       // towards the next layer
    static int GetPassUltimateExtraExp();  // towards extra boxes
    static bool HasUsePassUltimateData();  // false: an old file is still in the older pass

    static bool Owns(int track);
    static std::string OrderOf(int track);  // that paid for it in this pass; empty: none did
    static PassUltimateDto FindMemberPassUltimate();
    static bool HasCanCliamRewards();

    static Rewards GetCanClaimRewards();  // what ReviceAllRewards would give
    static engine::Task<Rewards> ReviceAllRewards();
    // One whose reward the player chooses: asks for it first. These aren't taken with the others.
    static engine::Task<Rewards> ReviveReward(int layer, int track);
    static bool IsOptionalReward(std::string_view reward);

    // The first layer's reward as this pass has it. Who is given a skin that they own gets something else instead.
    static std::string checkHasSkinReturnReward(const std::string& reward, int track, bool isGiven);

    static engine::Task<bool> OrderPassUltimateLayerNum(int layer, int diamonds);  // false: nothing has changed

    static int DueExtraBoxes();
    static int ExtraWheel();                       // whose prizes are in the boxes
    static Rewards ReviceExtraRewards(int count);  // at most those that are due
    static void LeaveExtraBoxes();                 // the next pass begins: those that are due come by themselves
};

}  // namespace kelvrax
