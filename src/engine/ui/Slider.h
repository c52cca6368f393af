// A knob on a track that a finger moves. Its values run from 0 to 1, or over a range of the game's own, in whole steps
// if need be.
#pragma once

#include <functional>

#include "engine/ui/PointerTarget.h"

namespace kelvrax::engine {

struct Sprite;

class Slider : public PointerTarget {
public:
    float Value() const { return value_; }
    void Set(float value, bool notify = false);
    void SetRange(float least, float most, bool whole = false);
    void SetChanged(std::function<void(float)> listener) { changed_ = std::move(listener); }
    void SetInteractable(bool interactable) { interactable_ = interactable; }

    void SetTrack(const Sprite* track) { track_ = track; }  // none: the usual one
    void SetColor(Color color) { color_ = color; }          // of what lies before the knob

    void OnPointerClick(const PointerEvent& event) override { Follow(event); }
    void OnDrag(const PointerEvent& event) override { Follow(event); }
    bool Drags(Vec2 way) const override { return interactable_ && std::abs(way.x) >= std::abs(way.y); }
    void OnPaint(Painter& painter) override;

private:
    void Follow(const PointerEvent& event);
    float Share() const { return most_ > least_ ? (value_ - least_) / (most_ - least_) : 1; }

    float value_ = 0, least_ = 0, most_ = 1;
    bool whole_ = false, interactable_ = true;
    std::function<void(float)> changed_;
    const Sprite* track_ = nullptr;
    Color color_ = Color::Hex(0x7fd45a);
};

}  // namespace kelvrax::engine
