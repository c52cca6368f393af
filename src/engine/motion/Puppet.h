// A figure that moves: a hero, an enemy, a chest, a sign. It plays one clip at a time, by the name that the game has
// for an animation; the figure decides how that looks. On screens it stands on its rectangle's bottom edge, in the
// world on its node. Clips keep their times without a window, so a fight may wait for them.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/motion/ClipBook.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Playable.h"

namespace kelvrax::engine {

class Puppet : public Playable {
public:
    explicit Puppet(const Sprite* sprite = nullptr) : figure_(sprite) {}

    void SetSprite(const Sprite* sprite) { figure_ = Figure(sprite); }  // also for another skin: the clip goes on
    const Sprite* GetSprite() const { return figure_.GetSprite(); }
    void SetStart(std::string_view clip);  // what it does from the first frame on, by the clip's own name
    bool StartLoops() const;

    // `done` is called once, at the end of the (first) round; not when something else is played before. An empty name
    // is the start clip. What plays once is followed by standing idle, unless its last pose is meant to stay.
    void Play(std::string_view animation, bool loop = false, std::function<void()> done = {});
    void Clear();  // stands still, in the pose in which it was drawn
    void OnEvent(std::function<void(std::string_view event)> listener) { onEvent_ = std::move(listener); }

    bool Has(std::string_view animation) const;
    float Duration(std::string_view animation, bool loop = false) const;  // in seconds, at speed 1
    float Time() const { return static_cast<float>(time_); }              // of what is played, since it began
    void SetTime(float seconds) { time_ = seconds; }                      // without the events on the way

    void SetSpeed(float speed) { speed_ = speed; }
    float Speed() const { return speed_; }
    void SetClipSpeed(float speed) { clipSpeed_ = speed; }  // in addition, until something else is played
    void SetColor(Color color) { color_ = color; }
    Color GetColor() const { return color_; }
    void SetSize(float size) { size_ = size; }
    float Size() const { return size_; }
    void SetFlipped(bool flipped) { flipped_ = flipped; }

    // Where a part is now, in the node's coordinates, with its turn and size: for what sits on a head or in a hand.
    Affine PlaceOf(Clip::Part part) const;

    void OnEnable() override;
    void OnUpdate(FrameTime frame) override;
    void OnPaint(Painter& painter) override;

private:
    ClipBook::Choice Choose(std::string_view animation, bool loop) const;
    float PaceOf(const Clip& clip) const;
    void Begin(const ClipBook::Choice& choice, bool loop);
    float Length() const;
    void ReportEvents(double before);
    void EndRound();
    Clip::Poses Poses() const;
    Affine Stand() const;  // from the figure's coordinates to those of the node

    Figure figure_;
    std::string start_;
    const Clip* clip_ = nullptr;  // none: at rest
    double time_ = 0;             // some castles are left open for a week
    float pace_ = 1;              // how fast this figure plays this clip
    bool loop_ = false, playing_ = false;
    std::function<void()> done_;
    std::function<void(std::string_view)> onEvent_;

    float speed_ = 1, clipSpeed_ = 1, size_ = 1, offset_ = 0;
    bool flipped_ = false;
    Color color_;

    // A new clip takes over softly from what was seen last.
    Clip::Poses seen_ = Clip::Rest, left_ = Clip::Rest;
    std::int64_t seenIn_ = -10;  // frame
    float sliding_ = 1;          // how much of the change is over
};

}  // namespace kelvrax::engine
