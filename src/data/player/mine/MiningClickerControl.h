// What the mine gives without being dug: a first set of tools, pickaxes that are made over time, and what the guide
// promised to whoever left it early.
#pragma once

#include "engine/app/Events.h"
#include "engine/app/Session.h"

namespace kelvrax {

class MiningClickerControl : public engine::Singleton<MiningClickerControl> {
public:
    static constexpr int AutoAddIronPickaxeMaxUp = 60;
    static constexpr int PickaxeSeconds = 20 * 60;
    static constexpr int DeepBoxAddLayer = 100;  // metres between two chests
    static constexpr const char* GuideRewardGold = "1006&1";
    static constexpr const char* GuideRewardGem = "1001&30";

    static void CheckUnlockRewards();  // once, when the mine opens

    // A new day begins as soon as anybody notices. Whoever tells the screens of it pays no guide's rewards: there the
    // guide may be running.
    static void CheckAndResetOreInfoDto(bool needNotify);
    static void CheckGuideRewards();

    static int GrantElapsedIronPickaxeRecovery();  // how many were made
    static bool CheckCanClaimDeepBox();

private:
    void InitData() override;
    engine::Subscription unlocked_;
};

}  // namespace kelvrax
