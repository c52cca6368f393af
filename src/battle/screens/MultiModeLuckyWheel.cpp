#include "battle/screens/MultiModeLuckyWheel.h"

#include "battle/screens/LuckBuffItem.h"
#include "engine/base/Clock.h"
#include "engine/motion/Sequence.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

using engine::Ease;
using engine::RealSeconds;
using engine::Tween;

namespace {

constexpr float Beat = LuckBuffItem::Beat;
constexpr int RotateNumber = 3;
constexpr float RotateSpeed = 320, MinSpeed = 100;  // degrees a second
constexpr float Deceleration = 360;                 // by so much less each second
constexpr float SurRotate = 180;                    // on the last degrees

}  // namespace

void MultiModeLuckyWheel::Reset() {
    GetNode().SetActive(true);
    for (Node* part : {&slimeWins, &enemyWins, &jnNum.GetNode()}) part->SetActive(false);
    for (Node* light : lights_) light->SetActive(false);
    turntableBtn.SetActive(true);
    imgMask.SetAlpha(1);
    bjgNode.SetAlpha(0);
    bjgNode.SetScale(0);
    zhuanpan.SetAngle(0);
}

Task<> MultiModeLuckyWheel::ShowWheelUI(RandomBuff drawn) {
    Reset();
    jnNum.SetText("+" + LuckBuffItem::ValueOf(drawn));
    engine::Sequence& comes = engine::Sequence::New();
    comes.Insert(10 * Beat, Tween::Scale(bjgNode, 1.2f, 5 * Beat).SetEase(Ease::InOutSine));
    comes.Insert(10 * Beat, Tween::Fade(bjgNode, 1, 5 * Beat).SetEase(Ease::InOutSine));
    comes.Insert(15 * Beat, Tween::Scale(bjgNode, 0.9f, 4 * Beat).SetEase(Ease::InOutSine));
    comes.Insert(19 * Beat, Tween::Scale(bjgNode, 1, 3 * Beat).SetEase(Ease::InOutSine));
    comes.SetTarget(bjgNode).SetRealTime();
    co_await RealSeconds(40 * Beat);

    SoundExtension::PlaySound(EnumSound::tf_WorldSevenWheel);
    co_await StartRoulette(drawn.BuffIndex);

    SoundExtension::PlaySound(EnumSound::tf_WorldSevenWheelReward);
    turntableBtn.SetActive(false);
    (drawn.BuffOwner == "Tower" ? slimeWins : enemyWins).SetActive(true);
    jnNum.GetNode().SetActive(true);
    ShowLight(*lights_[static_cast<std::size_t>(drawn.BuffIndex) % All]);
}

Task<> MultiModeLuckyWheel::StartRoulette(int selectedIndex) {
    float degrees = (RotateNumber - 1) * 360 - selectedIndex * 360.f / All, speed = RotateSpeed;
    while (degrees > 0) {
        co_await engine::Frames();
        const float seconds = engine::Clock::Frame().real;
        if (degrees < SurRotate) speed = std::max(speed - Deceleration * seconds, MinSpeed);
        const float step = std::min(seconds * speed, degrees);
        zhuanpan.SetAngle(zhuanpan.Angle() - step);
        degrees -= step;
    }
}

void MultiModeLuckyWheel::ShowLight(Node& light) {
    light.SetActive(true);
    light.SetAlpha(0);
    Tween::Fade(light, 1, 10 * Beat).SetRealTime();
    DoDelay(
        35 * Beat, [&light] { light.SetActive(false); }, 0, {}, true);
}

Task<> MultiModeLuckyWheel::HideWheelUI() {
    jnNum.GetNode().SetActive(false);
    Tween::Scale(bjgNode, 0, 10 * Beat).SetEase(Ease::InOutSine).SetRealTime();
    Tween::Fade(bjgNode, 0, 10 * Beat).SetRealTime();
    Tween::Fade(imgMask, 0, 10 * Beat).SetEase(Ease::InOutSine).SetRealTime();
    co_await RealSeconds(15 * Beat);
    GetNode().SetActive(false);
}

}  // namespace kelvrax
