/*
 * Runs the slime's part of a shot: the arrow sweeps until StopSwing, its angle is read, and
 * CheckAngleEffect plays word, sound and strike. The arrow's node itself holds the angle, so
 * GetCurrentAngle gives the chosen one only after StopSwing. ReStart brings the arrow back and
 * starts the next sweep.
 */
#include "minigames/golf/GolfPlayer.h"

#include "data/EnumSound.h"
#include "engine/base/Random.h"
#include "engine/device/Device.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Puppet.h"
#include "engine/motion/Waits.h"
#include "engine/ui/Markup.h"
#include "minigames/golf/GolfTuning.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float SwingMidTime = 0.76f, SwingSideTime = 0.16f;  // from one end to the other, and the rest there
constexpr float Strikes = 0.26f;                              // seconds after the club was lifted

}  // namespace

engine::Node& GolfPlayer::Part(std::string_view id) const {
    // The id must exist below the tee, as the result is used unchecked.
    return *engine::Markup::Find(GetNode(), id);
}

void GolfPlayer::ReStart() {
    Part("angleUI").SetActive(true);
    Part("pingjiAnimation").SetActive(false);
    StartSwing();
}

// It sweeps with one speed to either end, and then between them for ever.
void GolfPlayer::StartSwing() {
    StopSwing();
    engine::Node& arrow = Part("arrowTransform");
    // A tuned angle above 0 pins the arrow there, with no sweep at all.
    if (GolfTuning::Now().angle > 0) return arrow.SetAngle(GolfTuning::Now().angle);
    arrow.SetAngle(engine::Random::Range(GolfSwing::MinAngle, GolfSwing::MaxAngle));
    const float first = engine::Random::Range(0, 2) == 1 ? GolfSwing::MaxAngle : GolfSwing::MinAngle;
    // The share of the whole sweep still to go, which keeps the speed the same from any start: a
    // third of it takes about 0.25 seconds.
    const float part = std::abs(first - arrow.Angle()) / (GolfSwing::MaxAngle - GolfSwing::MinAngle);
    swing_ =
        engine::Tween::Rotate(arrow, first, part * SwingMidTime).SetEase(engine::Ease::Linear).OnDone([this, first] {
            // The sum of both ends less one end is the other: were they 10 and 80, 80 would give
            // 10.
            SwingOn(GolfSwing::MinAngle + GolfSwing::MaxAngle - first);
        });
}

void GolfPlayer::SwingOn(float to) {
    using engine::Tween;
    engine::Node& arrow = Part("arrowTransform");
    // The arrow must already stand here, as the loop begins with a rest and ends each round at
    // this angle.
    const float from = GolfSwing::MinAngle + GolfSwing::MaxAngle - to;
    swing_ = engine::Sequence::New()
                 .Interval(SwingSideTime)
                 .Append(Tween::Rotate(arrow, to, SwingMidTime).SetEase(engine::Ease::InOutSine))
                 .Interval(SwingSideTime)
                 .Append(Tween::Rotate(arrow, from, SwingMidTime).SetEase(engine::Ease::InOutSine))
                 .SetLoops(-1)
                 .SetTarget(arrow);
}

void GolfPlayer::StopSwing() {
    // Killing leaves the arrow where it is. The reference is empty before the first sweep.
    if (swing_) swing_->Kill();
}

float GolfPlayer::GetCurrentAngle() const {
    return Part("arrowTransform").Angle();
}

void GolfPlayer::ChangeSkin(int multiple) {
    // Any multiple but 10 and 5 gets the third club.
    const char* club = multiple == 10 ? "jin" : multiple == 5 ? "yin" : "tong";
    Part("slmAnimation").Get<engine::Puppet>()->SetSprite(engine::Sprites::Find(std::string("hero.101.") + club));
}

engine::Completion<> GolfPlayer::CheckAngleEffect(const GolfGrade& grade) {
    const engine::Completion<> hit;
    // Play keeps only the grade's address, so the grade must outlive the routine. The completion
    // is handed over as a copy, and setting that copy is what the caller waits for.
    StartRoutine(Play(&grade, hit));
    return hit;
}

engine::Task<> GolfPlayer::Play(const GolfGrade* grade, engine::Completion<> hit) {
    if (grade->IsPerfect()) {
        PlaySound(EnumSound::tf_GolfPerfectBonus);
        engine::Device::Vibrate();
    }
    ShowGrade(*grade);
    // The three waits add up to fireDelay, whatever soundAhead is: with 1 and 0.3 the sound comes
    // at 0.7, the club is lifted at 0.74 and hits at 1.
    co_await engine::Seconds(grade->fireDelay - grade->soundAhead);
    PlaySound(grade->IsPerfect() ? EnumSound::tf_GolfPerfectHit : EnumSound::tf_GolfHit);
    co_await engine::Seconds(grade->soundAhead - Strikes);
    Part("slmAnimation").Get<engine::Puppet>()->Play(grade->animation);
    co_await engine::Seconds(Strikes);
    Part("angleUI").SetActive(false);
    hit.Set();
}

void GolfPlayer::ShowGrade(const GolfGrade& grade) {
    constexpr float Frame = 1.0f / 30;
    engine::Node& burst = Part("pingjiAnimation");
    burst.SetActive(true);
    burst.Get<engine::Puppet>()->Play("zhizhen_" + std::string(grade.text));
    // The word of the shot before would otherwise still be there.
    for (std::size_t i = 0; i < burst.ChildCount(); ++i) burst.Child(i).SetActive(false);
    engine::Node& word = Part(grade.text);
    word.GetInChildren<engine::Particles>(true)->GetNode().SetActive(grade.isCheered);
    // Counted in thirtieths of a second: 15 frames are half a second. The grade's text names both
    // the animation and the word's node.
    engine::Tween::Wait(static_cast<float>(grade.effectFrames) * Frame).SetTarget(word).OnDone([&word] {
        word.SetActive(true);
    });
}

}  // namespace kelvrax
