// Takes a slime back to its first level, for the crystals that its levels have cost.
#include "data/player/slimes/SlimeLevels.h"
#include "data/player/slimes/Slimes.h"
#include "framework/AppMetricaUtility.h"
#include "framework/text/NumberUtil.h"
#include "framework/text/StringUtility.h"
#include "heroes/slimes/HomeSlimeLevel.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/SlimePicture.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

class SlimeLevelDown final : public Form<UISlimeLevelParam> {
    UI_NODE(Button, ComfireLevelDown);
    UI_NODE(Label, textNum);

    void OnInit() override { Click(ComfireLevelDown, &SlimeLevelDown::OnComfireLevelDown, EnumSound::tf_equip); }
    void OnOpen() override {
        // Looked up by id again, so that the crystals are counted from the player's present
        // record. The slime must be one of the player's, as the result is used without a check.
        const TowerDataDto& slime = *MemberDataManager::GetTowerInfoById(Param().TowerData->Data.Id);
        ShowSlimeOn(*this, "slimeContentList", slime);
        textNum.SetText("x" + NumberUtil::Short(static_cast<double>(SlimeLevels::CrystalsIn(slime))));
    }
    void OnComfireLevelDown() {
        // Read before Reset takes it away: a slime reset from level 30 is reported with 30 before
        // and 1 after.
        const int level = MemberDataManager::GetTowerInfoById(Param().TowerData->Data.Id)->CurrentLevel;
        std::vector<RewardsDto> crystals = SlimeLevels::Reset(Param().TowerData->Data.Id);
        // No crystals means that nothing was given back, so there is only a tip: no report, and
        // the level page stays open.
        if (crystals.empty()) {
            ShowTip("Reward has been claimed!");
        } else {
            Report(level);
            // The level page is optional in the parameter. It closes before the rewards are shown,
            // and this form closes last in either case.
            if (Param().homeSlimeLevel) Param().homeSlimeLevel->Close("");
            ShowRewards(std::move(crystals));
        }
        Close("get");
    }
    void Report(int levelBefore) const {
        const TowerData& slime = Param().TowerData->Data;
        ReportEvent("slime_action", {{"action", "reset"},
                                     {"slime_id", StringUtility::CamelCaseSpaceToSnakeCase(slime.NameId)},
                                     {"slime_lvl", 1},
                                     {"slime_lvl_before", levelBefore},
                                     {"slime_quality", slime.RarityLevel}});
    }
};
REGISTER_FORM(SlimeLevelDown);

}  // namespace
}  // namespace kelvrax
