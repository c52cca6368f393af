#include "battle/shown/DamageNumber.h"

#include <algorithm>
#include <cmath>

namespace kelvrax {
namespace {

constexpr engine::Vec2 PictureSize{0.8f, 0.4f};  // of those that are no text, in units of the world

// Beside its usual place, in sizes of the number. To the left there may be the heroes, so that side comes last.
constexpr engine::Vec2 Places[] = {{0, 0}, {0, 1}, {0, 2}, {1, 0.5f}, {1, 1.5f}, {0, 3}, {1, 2.5f}, {-1, 1.5f}};

}  // namespace

void DamageNumber::OnShow() {
    EntityLogicEx::OnShow();
    SetFade(1);
    anchor_ = aside_ = {};
    size_ = PictureSize;
    shown_.push_back(this);
}
void DamageNumber::OnHide() {
    std::erase(shown_, this);
    Data().Slot.reset();
    GetNode().SetScale(1);
    EntityLogicEx::OnHide();
}

engine::Vec3 DamageNumber::Anchor() const {
    if (Data().ParentTransform) anchor_ = Data().ParentTransform->WorldPosition();
    return anchor_ + aside_;
}

void DamageNumber::StandAt(engine::Vec3 offset) {
    aside_ = {};
    const engine::Vec3 usual = Anchor() + offset;
    const auto at = [&](engine::Vec2 place) { return engine::Vec3{place.x * size_.x, place.y * size_.y}; };
    aside_ = at(*std::ranges::min_element(Places, {}, [&](engine::Vec2 place) { return CoversAt(usual + at(place)); }));
    GetNode().SetWorldPosition(usual + aside_);
}
float DamageNumber::CoversAt(engine::Vec3 place) const {
    constexpr float Least = 0.1f;  // some fade in
    float covered = 0;
    for (const DamageNumber* other : shown_) {
        const engine::Vec3 apart = other->GetNode().WorldPosition() - place;
        const engine::Vec2 both = (size_ + other->size_) * 0.5f;
        const float width = both.x - std::abs(apart.x), height = both.y - std::abs(apart.y);
        if (other != this && width > 0 && height > 0) covered += width * height * std::max(other->fade_, Least);
    }
    return covered;
}

void DamageNumber::SetFade(float alpha) {
    fade_ = alpha;
    for (std::size_t i = 0; i < GetNode().ChildCount(); ++i) GetNode().Child(i).SetAlpha(alpha);
}

engine::Tween& DamageNumber::FadeTo(float alpha, float seconds) {
    return engine::Tween::To([this] { return fade_; }, [this](float now) { SetFade(now); }, alpha, seconds)
        .SetTarget(GetNode());
}

void DamageNumber::SetAmount(std::string amount) {
    if (!text_) return;
    text_->SetText(std::move(amount));
    Arrange();
}
void DamageNumber::SetMiss() {
    if (!text_) return;
    text_->SetTerm("Miss");
    Arrange();
}
void DamageNumber::Arrange() {
    constexpr float IconSize = 93, Gap = 2, Letters = 0.8f;  // share of a line's height
    const engine::Vec2 text = text_->PreferredSize();
    const float icon = icon_ ? IconSize * icon_->Scale().x + Gap : 0;
    size_ = {(text.x + icon) / 100, text.y * Letters / 100};
    if (!icon_) return;
    icon_->SetPosition({-(text.x + Gap) / 200, 0});
    text_->GetNode().SetPosition({icon / 200, 0});
}

}  // namespace kelvrax
