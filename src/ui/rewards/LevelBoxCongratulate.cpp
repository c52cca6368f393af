#include "ui/rewards/LevelBoxCongratulate.h"

#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {

REGISTER_FORM(LevelBoxCongratulate);

void LevelBoxCongratulate::OnOpen() {
    objContent.Clear();
    FitToRewards(scrollRect, objContent.GetNode(), std::ssize(Param().levelBoxDto.rewards));
    Reveal(*this, [this] { Run(ShowAddItems()); });
}

Task<> LevelBoxCongratulate::ShowAddItems() {
    for (const RewardsDto& reward : Param().levelBoxDto.rewards) {
        const Ref<View> view = objContent.Add(reward);
        PlaySound(EnumSound::tf_reward2);
        co_await engine::RealSeconds(0.1f);
        if (view) scrollRect.Show(view->GetNode());
    }
}

}  // namespace kelvrax
