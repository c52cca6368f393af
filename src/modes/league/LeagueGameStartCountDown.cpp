// Three, two, one: until then the league's first wave waits. Whoever begins at a later wave starts it himself.
#include "engine/motion/Tween.h"
#include "engine/motion/Waits.h"
#include "modes/league/ChampionLevelControl.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Holds a reference to the level and reports back through HasCutDown once the count is over. A
// quick start shows a button first; other modes count at once.
class LeagueGameStartCountDown final : public Form<Ref<ChampionLevelControl>> {
    UI_NODE(Node, startNode);
    UI_NODE(Button, btnStart);
    UI_NODE(Node, mask);
    UI_NODE(Node, countDownAnim);
    UI_NODE(Node, numGroup);
    UI_NODE(Label, numText);

    void OnInit() override {
        Click(btnStart, [this] { Run(StartCount()); });
    }
    void OnOpen() override {
        // Without a level there is nothing to wait for, and the count begins at once.
        const bool waits = Param() && Param()->StartMode() == ChampionStartModeEnum::Quick;
        for (Node* node : {&startNode, &mask}) node->SetActive(waits);
        for (Node* node : {&countDownAnim, &numGroup}) node->SetActive(false);
        if (!waits) Run(StartCount());
    }
    // Left empty so that the usual way of closing can't skip the count; the form closes itself at
    // the end of StartCount.
    void OnCloseClick() override {}

    // The game's speed makes no difference.
    Task<> StartCount() {
        // Hides the button first, so a second tap can't start a second count beside this one.
        for (Node* node : {&startNode, &mask}) node->SetActive(false);
        for (int number = 3; number > 0; --number) {
            SoundExtension::PlaySound(EnumSound::tf_FIGHT01);
            ShowNumber(number);
            co_await engine::RealSeconds(1);
        }
        SoundExtension::PlaySound(EnumSound::tf_FIGHT02);
        numGroup.SetActive(false);
        Burst();
        co_await engine::RealSeconds(1);
        // The level may have gone during the four seconds of waiting, so the reference is tested
        // again.
        if (Param()) Param()->HasCutDown = true;
        Close("");
    }
    void ShowNumber(int number) {
        numText.SetText(std::to_string(number));
        for (Node* node : {&countDownAnim, &numGroup}) node->SetActive(true);
        // The last number's fade ends just about when the next number comes. Whatever is left of
        // it must stop before alpha and scale are reset, or it would fade the new number too.
        engine::Tween::KillInside(numGroup);
        numGroup.SetAlpha(1);
        numGroup.SetScale(1.4f);
        engine::Tween::Scale(numGroup, 1, 0.2f).SetRealTime();
        const auto fade = [this] { engine::Tween::Fade(numGroup, 0, 1 / 3.f).SetRealTime(); };
        // Fills the second between two numbers: shrinking takes 0.2 s, the number stands until 2/3
        // s, then fades for 1/3 s.
        engine::Tween::Wait(2 / 3.f).SetRealTime().SetTarget(numGroup).OnDone(fade);
    }
    // Takes 0.6 s, which fits into the second StartCount waits before it closes the form.
    void Burst() {
        engine::Tween::Scale(countDownAnim, 2, 0.6f).SetRealTime();
        engine::Tween::Fade(countDownAnim, 0, 0.6f).SetRealTime();
    }
};
REGISTER_FORM(LeagueGameStartCountDown);

}  // namespace
}  // namespace kelvrax
