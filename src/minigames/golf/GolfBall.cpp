/*
 * Plays back a flight that was worked out beforehand; nothing here decides where the ball goes.
 * SetCourse has to come first, since it collects the holes and the splashes that the rest looks
 * up. Fly then resets the clock, OnUpdate places the ball by the time passed and plays the touches
 * that are due, and ShowEnd completes what Fly returned once the last effect has had its time.
 */
#include "minigames/golf/GolfBall.h"

#include <numbers>

#include "data/EnumSound.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Puppet.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Markup.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

using engine::Markup;
using engine::Vec2;

constexpr const char* Tails[] = {"trailNormal", "trailPerfect", "trailStrong", "propSpeedEffect", "speedEffectObj"};

}  // namespace

// ---- holes

void GolfHole::NearHole() {
    engine::Node& flag = *Markup::Find(GetNode(), "flgHoleObj");
    // OnUpdate calls this in each frame that the ball is near, so the raised flag itself serves as
    // the mark that it is done.
    if (flag.Active()) return;
    flag.SetActive(true);
    flag.SetScale({1, 0, 1});
    engine::Tween::Scale(flag, 1, 0.3f).SetEase(engine::Ease::OutBack);
}

void GolfHole::ShowHoleEffect() {
    PlaySound(EnumSound::tf_GolfHoleInOne);
    for (const auto& [id, clip] : {std::pair("slmEffect", "ddz_hdbq_dz_ani"), {"caidaiEffect", ""}}) {
        engine::Node& part = *Markup::Find(GetNode(), id);
        part.SetActive(true);
        part.Get<engine::Puppet>()->Play(clip);
    }
}

// The flag is not lowered here.
void GolfHole::ReStart() {
    for (const char* id : {"slmEffect", "caidaiEffect"}) Markup::Find(GetNode(), id)->SetActive(false);
}

// ---- the ball

engine::Node& GolfBall::Part(std::string_view id) const {
    return *Markup::Find(GetNode(), id);
}

void GolfBall::SetCourse(engine::Node& course) {
    course_ = course;
    holes_.clear();
    // Stops at the first number that is missing, so holes have to be numbered from 1 without gaps:
    // Hole1, Hole2 and Hole4 give two. ShowEnd finds a hole by its number less one.
    for (int id = 1; engine::Node* hole = Markup::Find(course, "Hole" + std::to_string(id)); ++id)
        holes_.push_back(hole->GetOrAdd<GolfHole>());
    for (const char* effect : {"grass", "water", "sand", "tree", "bounce"}) {
        // Hung on the course and not on the ball, so a splash stays where it happened while the
        // ball flies on.
        engine::Node& splash = course.Add(Markup::Game().Make(std::string("golf.") + effect));
        splash.SetActive(false);
        effects_[effect] = splash;
    }
}

void GolfBall::ReStartGame() {
    isMoving_ = false;
    flight_ = {};
    GetNode().SetAlpha(1);
    GetNode().SetPosition(Vec2{0, 0.5f});
    for (const char* tail : Tails) Part(tail).SetActive(false);
    for (const auto& hole : holes_) hole->ReStart();
}

engine::Completion<> GolfBall::Fly(GolfFlight flight, const GolfSwing& swing) {
    flight_ = std::move(flight);
    // Each flight gets a fresh completion, or the next one would count as ended from the start.
    ended_ = {};
    time_ = 0;
    nextTouch_ = 0;
    isMoving_ = true;
    DoStart(swing);
    return ended_;
}

void GolfBall::DoStart(const GolfSwing& swing) {
    const bool isPerfect = GolfGrade::Of(swing.angle).IsPerfect();
    // The normal trail is for swings that are neither perfect nor strong; a perfect strong swing
    // shows both other trails.
    Part("trailNormal").SetActive(!isPerfect && !swing.strength);
    Part("trailPerfect").SetActive(isPerfect);
    Part("trailStrong").SetActive(swing.strength);
    Part("propSpeedEffect").SetActive(true);
    Part("speedEffectObj").SetActive(swing.speed);
    bouncePotion_ = swing.bounce;
}

void GolfBall::OnUpdate(engine::FrameTime frame) {
    if (!isMoving_) return;
    const Vec2 before = Place();
    time_ += frame.dt;
    const Vec2 place = flight_.At(time_);
    GetNode().SetPosition(place);
    // A frame without time would divide by zero, so the tails then keep their last direction.
    if (frame.dt > 0) TurnTails((place - before) * (1 / frame.dt));
    // A long frame can cover several touches, and nextTouch_ lets each play once. This relies on
    // touches being sorted by time.
    for (; nextTouch_ < flight_.touches.size() && flight_.touches[nextTouch_].at <= time_; ++nextTouch_)
        Touched(flight_.touches[nextTouch_]);
    for (std::size_t i = 0; i < holes_.size(); ++i) {
        constexpr float Near = 5;
        if ((place - holes_[i]->GetNode().Position().Flat()).Length() < Near) holes_[i]->NearHole();
    }
    // Comes last, so that touches due in the final frame are played before the end is shown.
    if (time_ >= flight_.Seconds()) ShowEnd();
}

// They lie behind the ball, and are the longer the faster it is.
void GolfBall::TurnTails(Vec2 way) {
    // At a speed of 30 the tails are half transparent; from 60 on they are fully drawn.
    constexpr float Full = 60;
    const float speed = way.Length(), angle = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    for (const char* id : Tails) {
        engine::Node& tail = Part(id);
        tail.SetAngle(angle);
        tail.SetAlpha(std::min(speed / Full, 1.0f));
    }
}

void GolfBall::Touched(const GolfFlight::Touch& touch) {
    // The first touch of any kind puts out the speed streaks, while the trail stays until the end.
    for (const char* streak : {"propSpeedEffect", "speedEffectObj"}) Part(streak).SetActive(false);
    if (touch.terrain == "Tree") {
        PlaySound(EnumSound::tf_GolfTree);
        Splash("tree", touch.place);
    } else if (touch.terrain == "Rock") {
        PlaySound(EnumSound::tf_GolfRock);
    } else if (touch.isHard) {
        const bool isPad = touch.terrain == "BouncePad";
        PlaySound(isPad ? EnumSound::tf_GolfBounce : EnumSound::tf_GolfGround);
        if (!isPad) Splash("grass", touch.place);
        if (touch.counts && bouncePotion_) Splash("bounce", touch.place);
    }
}

void GolfBall::Splash(const std::string& effect, Vec2 place) {
    // There is one node for each effect, so a second splash moves it and starts it over. A name
    // that SetCourse did not make throws here.
    engine::Node& splash = *effects_.at(effect);
    splash.SetPosition(place);
    splash.SetActive(true);
    engine::Particles::ReplayIn(splash);
}

void GolfBall::ShowEnd() {
    isMoving_ = false;
    for (const char* tail : Tails) Part(tail).SetActive(false);
    // How long the end is shown: nothing for a plain stop, 0.5 s for sand or water, and 2 s for a
    // hole, which replaces the shorter time.
    float seconds = 0;
    const Vec2 place = Place();
    if (flight_.end == "Sand" || flight_.end == "Water") {
        const bool isWater = flight_.end == "Water";
        PlaySound(isWater ? EnumSound::tf_GolfWater : EnumSound::tf_GolfSand);
        Splash(isWater ? "water" : "sand", {place.x, 0});
        if (isWater) GetNode().SetAlpha(0);
        seconds = 0.5f;
    }
    // Hole numbers start at 1, and 0 means that none was hit.
    if (flight_.holeId > 0) {
        PlaySound(EnumSound::tf_Hole);
        holes_[static_cast<std::size_t>(flight_.holeId) - 1]->ShowHoleEffect();
        seconds = 2;
    }
    // The callback holds its own copy of the completion, so a new Fly that replaces ended_ cannot
    // make it complete the wrong flight.
    engine::Tween::Wait(seconds).SetTarget(*this).OnDone([ended = ended_] { ended.Set(); });
}

}  // namespace kelvrax
