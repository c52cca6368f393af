// Takes the part of a piece back to its first level, for what the others have cost.
#include "data/player/equipment/EquipLevels.h"
#include "data/player/equipment/EquipService.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/EquipMentItem.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// OnOpen fills the form from its parameter, the refund and the piece. The button then carries the
// change out, and the result reaches other screens through events, not through this form.
class LevelDown final : public Form<EquipLevelDownParam> {
    UI_NODE(List<EquipMentItemData>, MainEquipMent);
    UI_NODE(List<EquipMentItemData>, EquipMent);
    UI_NODE(List<RewardsDto>, Material);
    UI_NODE(Label, GoldMaterialNum);

    void OnInit() override {
        Click(Bind<Button>("ComfireLevelDown"), &LevelDown::OnComfireLevelDown, EnumSound::tf_equip);
    }
    void OnOpen() override {
        const auto& [refund, piece] = Param();
        // One record serves both lists. The first gets it with the level as it is. Then FixedLevel
        // becomes 1 on the same record, so the second shows the piece as it will be.
        EquipMentItemData icon{.Equip = piece, .Level = true, .CanClick = false};
        MainEquipMent.Show(std::vector{icon});
        icon.FixedLevel = 1;
        EquipMent.Show(std::vector{icon});
        Material.Show(std::vector{RewardUtil::GetMaterialReward(refund->materialId, refund->materialNum)});
        GoldMaterialNum.SetText("x" + NumberUtil::Short(static_cast<double>(refund->coin)));
    }
    void OnComfireLevelDown() {
        const MemberEquipDto& piece = *Param().memberEquipDto;
        std::vector<RewardsDto> refund = EquipLevels::ReduceLevel(piece.EquipmentPartId);
        // An empty refund counts as failure: a tip, no events, and the form closes with an empty
        // result, where success closes with "get".
        if (refund.empty()) {
            ShowTip("LevelDown Failed");
            return Close("");
        }
        RewardsDto lowered;
        lowered.PropCategory = "Equip";
        lowered.PropCode = std::to_string(piece.EquipmentQualityId);
        lowered.Num = 1;
        // Put in front of the materials, so that the reward list begins with the lowered piece.
        refund.insert(refund.begin(), lowered);
        ShowRewards(std::move(refund));
        Fire(PlayerUpgradationEquipArgs{piece.BackEquipId, piece.EquipmentPartId, 1, -1});
        Fire(LevelDownSuccessEventArgs{});
        Fire(RefreshPackEventArgs{});
        Close("get");
    }
};
REGISTER_FORM(LevelDown);

}  // namespace
}  // namespace kelvrax
