/*
 * Moves the slime of a spring in three ways: a pop when springs are switched, a slow breath at
 * rest, and the bubbling when a wish falls in. The switch and the wish both end in Rest, which
 * sets the scale back to 1 and starts the breath. Breath and bubbling loop without end, so a new
 * movement first kills what still runs on the fountain.
 */
#include "town/fountain/SpringStage.h"

#include "data/player/town/HolySpringBuffController.h"
#include "engine/base/Clock.h"
#include "engine/motion/Sequence.h"

namespace kelvrax {
namespace {

using engine::Ease;
using engine::Tween;

// Left alone, a wish takes 0.45 + 1.3 + 0.45 = 2.2 seconds.
constexpr float Falls = 0.45f, Bubbles = 1.3f, Shines = 0.45f;  // seconds

}  // namespace

void SpringStage::PlaySwitchAnimation(int spring) {
    for (int other = 1; other <= HolySpringBuffController::Springs; ++other) Fountain(other).SetActive(other == spring);
    for (Node* effect : {&wish, &wishLight, &splash}) effect->SetActive(false);
    Node& fountain = Fountain(spring);
    Tween::KillOf(fountain);
    // Begins squeezed, and OutBack swings a little past full size before it settles.
    fountain.SetScale({0.7f, 0.5f, 1});
    Tween::Scale(fountain, 1, 0.27f).SetEase(Ease::OutBack).SetRealTime().OnDone([this, spring] { Rest(spring); });
}

void SpringStage::Rest(int spring) {
    Node& fountain = Fountain(spring);
    Tween::KillOf(fountain);
    fountain.SetScale(1);
    auto& breath = engine::Sequence::New();
    breath.Append(Tween::Scale(fountain, {1.015f, 0.985f, 1}, 1).SetEase(Ease::InOutSine));
    breath.Append(Tween::Scale(fountain, {1, 1, 1}, 1).SetEase(Ease::InOutSine));
    breath.SetLoops(-1).SetRealTime().SetTarget(fountain);
}

// Once skipped_ is set, the waits that remain end at once, so the later steps still run and clear
// up the effects.
Task<> SpringStage::Wait(float seconds) {
    const double until = engine::Clock::RealNow() + seconds;
    const auto isOver = [this, until] { return skipped_ || engine::Clock::RealNow() >= until; };
    co_await engine::Until(isOver);
}

Task<> SpringStage::PlaySummonAnimation(int spring, int material) {
    // Without this, a skip from the wish before would cut this one short too.
    skipped_ = false;
    Node& fountain = Fountain(spring);
    Markup::Set(wish, "src", fmt::format("item.{}", material));
    wish.SetActive(true);
    wish.MakeFrame().anchored = {0, 700};
    Tween::MoveAnchored(wish, {0, 130}, Falls).SetEase(Ease::InCubic).SetRealTime();
    co_await Wait(Falls);

    wish.SetActive(false);
    splash.SetActive(true);
    Tween::KillOf(fountain);
    auto& bubbling = engine::Sequence::New();
    bubbling.Append(Tween::Scale(fountain, {1.12f, 0.86f, 1}, 0.1f));
    bubbling.Append(Tween::Scale(fountain, {0.94f, 1.1f, 1}, 0.12f));
    bubbling.SetLoops(-1).SetRealTime().SetTarget(fountain);
    co_await Wait(Bubbles);

    wishLight.SetActive(true);
    wishLight.SetAlpha(1);
    wishLight.SetScale(0.2f);
    Tween::Scale(wishLight, 1.6f, Shines).SetRealTime();
    co_await Wait(Shines);

    for (Node* effect : {&wishLight, &splash}) effect->SetActive(false);
    Rest(spring);
}

}  // namespace kelvrax
