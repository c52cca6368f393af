// What the enemies of a world may leave behind
#include "data/player/MemberInfo.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/worlds/DataWorldDrop.h"
#include "ui/Form.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {
namespace {

class WorldDrop final : public Form<int> {  // of this world
    UI_NODE(Label, _textModel);
    UI_NODE(Label, _textCharacterIndex);
    UI_NODE(List<RewardsDto>, rewardContext);

    void OnOpen() override {
        const DRWorldDrop* row = GetData<DataWorldDrop>().FindOneByWorldId(Param());
        _textModel.SetTerm("Common/" + MemberInfo::Get().DifficultyMode);
        _textCharacterIndex.GetNode().SetActive(row);
        if (row) _textCharacterIndex.SetTerm("Common/CH", row->RealWorldId);
        rewardContext.Show(row ? RewardUtil::Read(row->Rewards, false) : std::vector<RewardsDto>());
        for (const View* reward : rewardContext.Views())  // how many there are is a matter of luck
            Markup::Find(reward->GetNode(), "txtNum")->SetActive(false);
    }
};
REGISTER_FORM(WorldDrop);

}  // namespace
}  // namespace kelvrax
