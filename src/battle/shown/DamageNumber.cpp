#include "battle/shown/DamageNumber.h"

namespace kelvrax {

void DamageNumber::OnShow() {
    EntityLogicEx::OnShow();
    SetFade(1);
    anchor_ = {};
}
void DamageNumber::OnHide() {
    Data().Slot.reset();
    GetNode().SetScale(1);
    EntityLogicEx::OnHide();
}

engine::Vec3 DamageNumber::Anchor() const {
    if (Data().ParentTransform) anchor_ = Data().ParentTransform->WorldPosition();
    return anchor_;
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
    if (!icon_) return;
    constexpr float Icon = 56, Gap = 2;
    const float width = text_->PreferredSize().x;
    icon_->SetPosition({-(width + Gap) / 200, 0});
    text_->GetNode().SetPosition({(Icon + Gap) / 200, 0});
}

}  // namespace kelvrax
