// A box that so many spins of a wheel bring: a step of its LadderList. A tap takes all that are reached, or shows what
// will be in it.
#include "data/player/rewards/RewardUtil.h"
#include "ui/ladders/LadderList.h"

namespace kelvrax {
namespace {

class WheelBoxItem final : public LadderItem {
    UI_NODE(Node, light);
    UI_NODE(Node, noRevice);
    UI_NODE(Node, openBox);
    UI_NODE(Label, jinDu);
    UI_NODE(Button, clickBox);
    UI_NODE(Node, info);
    UI_NODE(Button, mask);
    UI_NODE(List<RewardsDto>, rewards);

    void OnInit() override {
        Click(clickBox, [this] {
            if (Data().canClaim) return Owner<LadderList>().Claim();
            if (!Data().isClaimed) Preview();
        });
        Click(mask, [this] { info.SetActive(false); });  // wherever that tap goes
    }
    void OnShow() override {
        light.SetActive(Data().canClaim);
        noRevice.SetActive(!Data().isClaimed);
        openBox.SetActive(Data().isClaimed);
        info.SetActive(false);
        jinDu.SetText(std::to_string(Data().step.need));
    }

    void Preview() {
        info.SetActive(true);
        rewards.Show(RewardUtil::Read(Data().step.rewards.front()));
    }
};
REGISTER_ITEM(WheelBoxItem);

}  // namespace
}  // namespace kelvrax
