// Which battle pass runs: the server has a new one every three weeks, which begins for everybody with nothing reached,
// claimed or bought. The game asks at the sign-in and on a new day. Old files may be in a pass of the game's own
// tables; that one is played to its end.
#pragma once

#include <array>
#include <map>

#include "data/player/pass/BattlePass.h"
#include "engine/motion/Task.h"
#include "framework/text/DateTimeUtility.h"

namespace kelvrax {

struct SettingBattlePassDto : StoredRecord {  // a layer of the server's pass
    static constexpr const char* Stored = "Vantor_Data_Pass_Dto_SettingBattlePassDto";
    std::int32_t LayerNum = 0, Exp = 0, Diamond = 0;
    std::string FreeReward, PremiumReward, UltimateReward;
    FIELDS_AFTER(StoredRecord, LayerNum, Exp, Diamond, FreeReward, PremiumReward, UltimateReward)
};

struct SettingPassUltimateDto {          // the same, wherever it comes from
    int LayerNum = 0;                    // from 0
    int Exp = 0;                         // from the layer before; used up by it
    int Diamond = 0;                     // the same in gems
    std::array<std::string, 3> Rewards;  // of each PassTrack
    bool operator==(const SettingPassUltimateDto&) const = default;
};

class BattlePassController {
public:
    using Layers = std::map<int, SettingPassUltimateDto>;

    static Layers GetSettingPassAdaptOld();  // of the player's pass; none: there is no pass
    static bool HasActiveBattlePass();
    static bool CheckCanUnlock() { return HasActiveBattlePass(); }

    static engine::Task<> CheckUnlockToGetNewRemoteBattlePassInfo();  // at the sign-in
    static engine::Task<> GetNewRemoteBattlePassInfo();               // it begins when the player unlocks passes
    static engine::Task<> CheckAndGetRemoteBattlePassInfo();          // after the end of theirs they begin the next
    // False: the pass of an old file still runs.
    static engine::Task<bool> CheckAndResetNewBattlePass(DateTime now, DateTime lastLogin);

    static void CheckBattlePassRewards();  // the server once named materials where it meant pieces of equipment
};

}  // namespace kelvrax
