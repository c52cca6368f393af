// The diamond funds: whoever reaches a level of a fund takes its free reward, and who has bought its stage the paid one
// as well. They share the battle pass's icon, and a page with it.
#pragma once

#include "commerce/passes/PassUltimateController.h"
#include "data/player/pass/DiamondFunds.h"
#include "data/tables/store/DataSettingDiamondFund.h"

namespace kelvrax {

class DiamondFundController {
public:
    using Level = DRSettingDiamondFund;
    struct Stage {
        DiamondFundType Fund = DiamondFundType::Talent;
        int Number = 0;  // from 1
        std::string Key() const { return fmt::format("{}_{}", static_cast<int>(Fund), Number); }
        bool operator==(const Stage&) const = default;
    };
    static constexpr DiamondFundType AllFunds[] = {DiamondFundType::Talent, DiamondFundType::Chapter,
                                                   DiamondFundType::DragonLair};
    static constexpr const char* DragonLairFundModelEnum = "DragonLairFund";
    static constexpr const char* BattlePassModelEnum = "Battle Pass";

    // Nobody sells them yet: what was bought is noted all the same. Tests and developers switch them on.
    static inline bool IsFundEnabled = false;

    static bool IsBattlePassUnlocked();
    static bool IsDragonLairFundUnlocked();
    static bool CanOpenHub();

    static bool IsStageUnlocked(const Stage& stage);  // the one before has been climbed
    static bool IsStagePurchased(const Stage& stage);
    static bool TryMarkStageUnlockAnimationPlayed(const Stage& stage);  // true once: it has just opened

    static int StoreIdOf(const Stage& stage);  // 0: there is no such stage

    static Ladder LadderOf(const Stage& stage);  // track 0 is free
    static PassRewardState GetClaimState(const Level& level, bool paid);
    static std::optional<Stage> TryGetFirstClaimableFund();  // none: nothing can be taken
    static bool HasCanClaimRewards() { return TryGetFirstClaimableFund().has_value(); }

    // Letters name a stage by its material. False: it is something else. Belongs into the letter's transaction.
    static bool TryReceiveFromMail(int materialId);

    // The battle pass, or where it stands beside the funds.
    static void OpenBattlePassUi(std::optional<Stage> fund = {});
};

}  // namespace kelvrax
