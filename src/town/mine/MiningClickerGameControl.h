// The player's mine while its screen is open: what digging costs and brings. Whatever is dug is stored in one
// transaction with the tool, the finds and the depth; screens show it afterwards.
//   const auto dug = mine.Dig(MiningToolEnum::SuperBomb, place);
//   if (dug) Show(dug->places, dug->rewards);
#pragma once

#include <functional>
#include <optional>

#include "data/player/rewards/RewardsDto.h"
#include "engine/base/Ref.h"
#include "engine/motion/Task.h"
#include "events/StarChest.h"
#include "town/mine/MineField.h"

namespace kelvrax {

enum class MiningToolEnum { IronPickaxe = 1, SuperDrill, SuperBomb };

struct MiningTool {
    int material = 0;
    std::int32_t OreInfoDto::*adverts;  // watched today
    int perAdvert = 0;
    const char* report = "";

    static const MiningTool& Of(MiningToolEnum tool);
    int Count() const;  // that the player has
};

class MiningClickerGameControl : public engine::Trackable {
public:
    static constexpr int QuickMiningIronPickaxeReduceCount = 3;  // a row
    static constexpr int AdvertsADay = 2;                        // for each tool

    struct Dug {
        MineField::Places places;  // where something broke, in the tool's order
        std::vector<RewardsDto> rewards;
        int rows = 0;  // by which the line has sunk
    };

    MiningClickerGameControl();  // the first visit opens the mine

    const MineField& Field() const { return field_; }

    bool CanUseDaoju(MiningToolEnum tool) const { return MiningTool::Of(tool).Count() > 0; }
    std::optional<Dug> Dig(MiningToolEnum tool, MineField::Place place);  // none: the pickaxe can't get there

    // That many rows at once, whatever lies there. None: they couldn't be paid.
    engine::Task<std::optional<Dug>> DoQuickMining(int rows);

    // The chest at the next hundred metres, with what was in it.
    struct Claim {
        enum Code { Opened = 0, Claimed = 21, Refused = 22, RefusedAgain = 3, NotTold = 24 };  // Claimed: elsewhere
        int code = Opened;                                                                     // or that of the request
        StarChestUIDto chest = {};
    };
    static engine::Task<Claim> DoClaimDeepBox();

    static int GetAdRemainingTimes(MiningToolEnum tool);
    static std::vector<RewardsDto> DoAdSuccessAddMaterial(MiningToolEnum tool);

    // ---- the first visit: a field that is made for it, and never stored

    bool IsGuiding() const { return isGuiding_; }
    static bool GetNeedGuide() { return OreInfo.Get().GuideState == 0; }
    void BeginGuide();
    Dug DoPickaxeMiningGuide(MineField::Place place);
    void DoGuideOver();

private:
    void Load();

    MineField field_;
    bool isGuiding_ = false;
};

}  // namespace kelvrax
