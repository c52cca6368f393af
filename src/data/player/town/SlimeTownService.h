// The rules of the slime town: which buildings stand, what can be built or raised, and what each step changes. A
// construction ends by the server's clock, whether anybody looks or not.
#pragma once

#include "data/player/materials/Purchase.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/town/DataSlimeTown.h"

namespace kelvrax {

struct SlimeTownBuildingEventArgs {  // another state or level was stored
    int SlimeTownId = 0;
};

class SlimeTownService {
public:
    // As it is at this moment. A step whose time has run out is done.
    static SlimeTownInfoDto GetBuilding(int slimeTownId);
    static bool IsBuilt(int slimeTownId) { return GetBuilding(slimeTownId).TownLv > 0; }
    static std::int64_t Now();                                       // Unix seconds, as the records have them
    static const SlimeTownLevelData* GetNextLevel(int slimeTownId);  // none: there is no higher one

    // Stores what time has done, and opens the ruins that the levels of today open.
    static void Refresh();
    // What was paid for. Each belongs to the payment's transaction, and throws when the building isn't ready for it.
    static void StartBuilding(int slimeTownId);
    static void RaiseLevel(int slimeTownId);  // at once, also what is being built
    static void SetBuilding(const SlimeTownInfoDto& building);

    // Only one building is under construction at a time. `but`: one that doesn't count
    static bool CheckHasBuilding(int but = 0);
    static bool HomeNeedGetServerTime() { return CheckHasBuilding(); }
    static bool HasGateOpen(int slimeTownId);  // the player, or the tower of the wise, has come far enough
    static std::vector<Price> GetUpgradeCost(int slimeTownId, bool withDiamonds = false);
    static bool IsUpgradeMaterialFull(int slimeTownId);
    static bool CanShowUpgradeTip(int slimeTownId);
    static bool CanShowBuildTip(int slimeTownId);
    static bool HomeSlimeTownBtnRedPointShow();  // the town's own part of it; other features have dots below "town"
};

}  // namespace kelvrax
