// What the draws of an event bring, and how likely: the chances by which the server draws.
#include "data/player/rewards/RewardUtil.h"
#include "events/summon/SummonForm.h"
#include "ui/rewards/ShowOdds.h"

namespace kelvrax {
namespace {

class SummonRules final : public SummonForm {
    UI_NODE(List<RewardProbItemVo>, rewardParent);

    void OnRefresh() override {
        std::vector<RewardProbItemVo> odds;
        const EventBaseDto* config = Summon().Config();
        for (const DrawConfigDto& prize : config ? config->drawConfigs : std::vector<DrawConfigDto>())
            for (const RewardsDto& reward : RewardUtil::Read(prize.reward))
                odds.push_back({static_cast<float>(prize.probability / 100), reward});
        rewardParent.Show(odds);
    }
};
REGISTER_FORM(SummonRules);

}  // namespace
}  // namespace kelvrax
