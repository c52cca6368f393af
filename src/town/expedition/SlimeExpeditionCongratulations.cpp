// How well an expedition went, and what it has brought. It can be closed when all of it is there.
#include "engine/motion/Puppet.h"
#include "town/expedition/ExpeditionForms.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {
namespace {

class SlimeExpeditionCongratulations final : public Form<SlimeExpeditionCongratulationsData> {
    UI_NODE(engine::Puppet, MainAnim);
    UI_NODE(Node, normalSuccessObj);
    UI_NODE(Node, greatSuccessObj);
    UI_NODE(Node, superSuccessObj);
    UI_NODE(List<RewardsDto>, objList);
    UI_NODE(Button, btnClose);

    void OnInit() override {
        Click(btnClose, [this] { OnCloseClick(); });
    }

    void OnOpen() override {
        const int success = Param().SuccessType;
        normalSuccessObj.SetActive(success == SlimeExpeditionTaskDto::Good);
        greatSuccessObj.SetActive(success == SlimeExpeditionTaskDto::Great);
        superSuccessObj.SetActive(success == SlimeExpeditionTaskDto::Super);
        constexpr const char* clips[] = {"normal2", "normal2", "great2", "super2"};
        MainAnim.Play(clips[std::clamp(success, 0, 3)]);
        PlaySound(EnumSound::tf_LuckyWheelReward);
        objList.Clear();
        const auto showRewards = [this] { objList.Show(Param().RewardsList); };
        RevealInSteps(*this, {{24, "rewardsTmpObj"}, {32, "", showRewards}, {36, "btnClose"}});
        flying_ = Unseen(Param().RewardsList);
    }
    void OnClose() override { flying_ = {}; }

    // Coins and gems fly to their counters; the map knows where its box is.
    void OnCloseClick() override {
        if (!btnClose.GetNode().Active()) return;
        const auto closed = Param().closed;
        const auto from = RewardRow(*this, 1).Next();
        CloseAndFly(*this, {.Rewards = Param().RewardsList, .IsAni = true});
        if (closed) closed(from);
    }

    Unseen flying_;
};
REGISTER_FORM(SlimeExpeditionCongratulations);

}  // namespace
}  // namespace kelvrax
