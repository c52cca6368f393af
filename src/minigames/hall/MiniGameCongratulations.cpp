// What a round of pinball, or the chest of a golf hole, has just brought. The player has it already.
#include "data/player/rewards/RewardUtil.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

class MiniGameCongratulations final : public Form<std::vector<RewardsDto>> {
    UI_NODE(Button, maskBtn);
    UI_NODE(List<RewardsDto>, rewardRoot);

    void OnInit() override {
        Click(maskBtn, [this] {
            if (canClose_) Close("get");
            return canClose_;
        });
    }
    void OnOpen() override {
        canClose_ = false;
        rewardRoot.Show(RewardUtil::MergeRewards(Param()));
        if (Row().name != "GolfCongratulations") PlaySound(EnumSound::tf_getreward);  // its chest was heard already
        RevealInSteps(*this, {{6, "titleGroup"}, {9, "rewardGroup"}, {15, "", [this] { canClose_ = true; }}});
    }

    bool canClose_ = false;
};
REGISTER_FORM(MiniGameCongratulations);

}  // namespace
}  // namespace kelvrax
