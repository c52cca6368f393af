// The rules of the town's fountain: which springs are open, what a wish costs there, and which blessings can come of
// it.
#pragma once

#include "data/player/FixedRandom.h"
#include "data/player/materials/Purchase.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/town/DataSlimeTownBeliefLevel.h"

namespace kelvrax {

class HolySpringBuffController {
public:
    static constexpr int Springs = 3;  // the n-th opens together with the n-th place for a blessing
    static constexpr int Goddess = 3;  // the spring that grants one for good after so many wishes, at the latest
    static constexpr int Guarantee = 30;

    static bool IsOpen(int spring);
    static int MaxBeliefLevel();                                                  // at the fountain's level
    static HolySpringBeliefLevelDto GetSpringBeliefLevel(int spring, int level);  // with what makes the player luckier
    static std::vector<Price> GetCost(int spring, int wishes);
    static bool CanSummonBuff();  // somewhere, and pay for it
    static bool IsTodayGuildCanFreeSummon();

    // Every kind for good is at its limit. One without a limit never is.
    static bool IsPermanentBuffsReachedCap();
    static bool IsPermanentBuffDisplayReachedCap(const DRSlimeTownBuff& buff, float owned);  // as the player reads it
    static float GetMemberPermanentBuffValueByBuffId(int buffId);

    // One of a quality. `otherwise`: the quality that counts when no more of those for good can be had.
    static const DRSlimeTownBuff* GetRandomBuffByQuality(int quality, int otherwise, FixedRandom& random);
};

}  // namespace kelvrax
