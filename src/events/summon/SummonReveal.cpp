/*
 * Reveals prizes one at a time, with next_ as the index of the one to come. ShowNext clears the
 * stage and plays the hammer, ShowReward uncovers the prize and moves next_ on, and a tap leads to
 * the next one or, after the last, to the summary of ShowAll. Prizes and blessings belong together
 * by index. OnClose tells the caller, who may be waiting for it, that the form is gone.
 */
#include "events/summon/SummonReveal.h"

#include "data/player/rewards/RewardUtil.h"
#include "engine/motion/Sequence.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using engine::Tween;

class RelicLimitedSummonUIOne final : public Form<RelicLimitedSummonUIOneOpenParam> {
    UI_NODE(Button, btnClose);
    UI_NODE(Button, btnSkip);
    UI_NODE(Node, lightAnim);
    UI_NODE(Node, hammer);
    UI_NODE(List<RewardsDto>, itemNode);
    UI_NODE(Node, blessing);
    UI_NODE(Label, txtBless);
    UI_NODE(Node, tapHint);

    void OnInit() override {
        Click(btnSkip, [this] { ShowAll(); });
    }
    void OnOpen() override {
        // Leaves before anything reads a prize by index.
        if (Param().RewardsDtos.empty()) return Close("");
        next_ = 0;
        btnSkip.GetNode().SetActive(IsSeveral());
        ShowNext();
    }
    bool IsSeveral() const { return Param().RewardsDtos.size() > 1; }

    void ShowNext() {
        constexpr float Forging = 1.5f, Settling = 0.433f;
        itemNode.Clear();
        for (Node* later : {&lightAnim, &blessing, &tapHint}) later->SetActive(false);
        // When skipping, the prize is there at once and nothing is locked, so the player can tap
        // on immediately.
        if (Param().IsSkip) {
            PlaySound(EnumSound::tf_getreward);
            return ShowReward();
        }
        PlaySound(EnumSound::tf_RelicEventGacha);
        SetCanGoOn(false);
        Strike();
        DoDelay(Forging, [this] { ShowReward(); });
        // The prize appears after 1.5 seconds and taps count again after 1.933. A tap in between
        // would start the next prize while these delays are still due.
        DoDelay(Forging + Settling, [this] { SetCanGoOn(true); });
    }
    void SetCanGoOn(bool can) {
        btnClose.SetInteractable(can);
        btnSkip.SetInteractable(can);
        tapHint.SetActive(can);
    }
    // The hammer comes down three times.
    void Strike() {
        constexpr float Up = 0.3f, Down = 0.16f;
        auto& strikes = engine::Sequence::New();
        // A blow takes 0.3 + 0.16 seconds, so three take 1.38 and end before the prize appears at
        // 1.5.
        for (int i = 0; i < 3; ++i) {
            strikes.Append(Tween::Rotate(hammer, 50, Up).SetEase(engine::Ease::OutQuad));
            strikes.Append(Tween::Rotate(hammer, 0, Down).SetEase(engine::Ease::InQuad));
        }
        Tweens().Register(strikes);
    }

    void ShowReward() {
        itemNode.Show(std::vector{Param().RewardsDtos[next_]});
        // There may be fewer blessings than prizes; a prize without one hides the blessing.
        const bool isBlessed = next_ < Param().AddBless.size();
        txtBless.SetText(isBlessed ? fmt::format("+{}", Param().AddBless[next_]) : "");
        blessing.SetActive(isBlessed);
        lightAnim.SetActive(true);
        // Aiming 360 degrees past the present angle lets each round end where it began, so the
        // endless loop shows no jump.
        Tweens().Register(Tween::Rotate(lightAnim, lightAnim.Angle() + 360, 20).SetLoops(-1));
        if (Param().IsSkip) SetCanGoOn(true);
        ++next_;
    }

    void OnCloseClick() override {
        if (!IsSeveral()) return CloseAndFly(*this, {.Rewards = Param().RewardsDtos, .IsAni = true});
        // next_ already points behind the prize on show. With three prizes the first two taps
        // bring the second and third, and the third tap finds next_ at 3 and shows all.
        next_ < Param().RewardsDtos.size() ? ShowNext() : ShowAll();
    }
    void ShowAll() {
        ShowRewards(RewardUtil::BuildRelicSummonRewardsWithBless(Param().AddBless, Param().RewardsDtos));
        Close();
    }
    void OnClose() override {
        if (Param().OnClosed) Param().OnClosed();
    }

    std::size_t next_ = 0;
};
REGISTER_FORM(RelicLimitedSummonUIOne);

}  // namespace
}  // namespace kelvrax
