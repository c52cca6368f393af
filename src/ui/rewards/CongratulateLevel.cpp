#include "ui/rewards/CongratulateLevel.h"

#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {

REGISTER_FORM(CongratulateLevel);

void CongratulateLevel::OnOpen() {
    rewardList.Clear();
    PlaySound(EnumSound::tf_getreward);
    bannerAnim.Play("animation");
    RevealInSteps(*this,
                  {{1, "title"}, {1, "headNode"}, {5, "level1"}, {7, "reach"}, {20, "tabBtn"}, {21, "rewardNode"}});
    DoDelay(26.0f / 30, [this] { rewardList.Show(Param().RewardsDtos); }).SetRealTime();
}

void CongratulateLevel::OnCloseClick() {
    UICongratulateCommonParam param = Param();
    param.Action = {};  // of other pop-ups: who opens this one hears of it by the event
    CloseWithRewards(*this, std::move(param));
}

}  // namespace kelvrax
