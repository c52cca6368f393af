// A chapter on the page of its pass, with what it brings to everybody and to who has bought the pass.
#include "commerce/passes/ChapterPassView.h"
#include "data/player/rewards/RewardUtil.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {
namespace {

using State = ChapterPassRewardState;

struct ChapterPassReward {
    RewardsDto Reward;
    State State = State::ChapterLocked;
};

// One reward of a chapter, drawn purely from the state that its row has worked out for it.
class ChapterPassRewardItem final : public ItemView<ChapterPassReward> {
    UI_NODE(Node, rewardAnim);
    UI_NODE(Button, rewardNode);
    UI_NODE(Node, lockNode);
    UI_NODE(Node, receivedNode);

    void OnInit() override {
        Click(rewardNode, [this] {
            // The state is read at the tap, so an item that has been given other data acts on what
            // it shows now. In the other states the tap explains the reward instead.
            if (Data().State == State::Claimable) return Owner<LadderList>().Claim();
            ShowRewardDetail(Data().Reward);
        });
    }
    void OnShow() override {
        const State state = Data().State;
        ShowRewardIn(rewardNode.GetNode(), Data().Reward);
        rewardAnim.SetActive(state == State::Claimable);
        // The two locks look alike here: chapter not reached, or pass not bought.
        lockNode.SetActive(state == State::ChapterLocked || state == State::PurchaseLocked);
        receivedNode.SetActive(state == State::Claimed);
    }
};
REGISTER_ITEM(ChapterPassRewardItem);

class ChapterPassRow final : public ItemView<LadderRow> {
    UI_NODE(Label, progress);
    UI_NODE(List<ChapterPassReward>, FreeRewards);
    UI_NODE(List<ChapterPassReward>, ExculusiveRewards);
    UI_NODE(Node, mask);

    void OnInit() override { mask.SetTouchable(false); }  // what it covers still tells what it is
    void OnShow() override {
        progress.SetTerm("章节 {0}", Data().step.id);
        Show(FreeRewards, ChapterPassRewardType::Free);
        Show(ExculusiveRewards, ChapterPassRewardType::Premium);
        // With a need of 5 the mask lies over the row at 4 reached and goes at 5.
        mask.SetActive(Data().step.need > Data().reached);
    }
    void Show(List<ChapterPassReward>& list, ChapterPassRewardType type) {
        const LadderStep& step = Data().step;
        // A chapter is taken per track, so one state serves all rewards of the list.
        const State state = ChapterPassController::GetRewardState(Owner<ChapterPassView>().PassId(), step.id, type);
        list.Clear();
        // The type is also the index into the rewards of the step, so the enum must keep Free at 0
        // and Premium at 1.
        for (const RewardsDto& reward : RewardUtil::Read(step.rewards[static_cast<std::size_t>(type)]))
            list.Add({reward, state});
    }
};
REGISTER_ITEM(ChapterPassRow);

}  // namespace
}  // namespace kelvrax
