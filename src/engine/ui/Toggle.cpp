#include "engine/ui/Toggle.h"

#include "engine/ui/Button.h"
#include "engine/ui/Markup.h"

namespace kelvrax::engine {

void Toggle::OnCreate() {
    value_ = Markup::IsOn(GetNode());
    auto& button = GetNode().GetOrAdd<Button>();
    button.SetClicksOnce();
    button.AddClick([this] { Tap(); });
}

void Toggle::Tap() {
    if (!value_ || !group_) Set(!value_, true);
}

void Toggle::Set(bool value, bool notify) {
    if (value_ == value) return;
    value_ = value;
    Markup::SetOn(GetNode(), value);
    const Ref<Toggle> self = this;
    if (value && group_) group_->TurnOthersOff(*this, notify);
    if (!notify || !self) return;
    if (const auto listener = changed_) listener(value);
}

void Toggle::Join(ToggleGroup& group) {
    group_ = group;
    group.toggles_.emplace_back(this);
    if (value_) group.TurnOthersOff(*this, false);
}

void ToggleGroup::TurnOthersOff(const Toggle& chosen, bool notify) {
    const auto toggles = toggles_;  // listeners may add some
    for (const Ref<Toggle>& toggle : toggles)
        if (toggle && toggle.Get() != &chosen) toggle->Set(false, notify);
}

Toggle* ToggleGroup::Chosen() const {
    for (const Ref<Toggle>& toggle : toggles_)
        if (toggle && toggle->Value()) return toggle.Get();
    return nullptr;
}

}  // namespace kelvrax::engine
