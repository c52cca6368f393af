#include "engine/ui/Button.h"

#include "engine/ui/PressScale.h"

namespace kelvrax::engine {

void Button::Click() {
    if (!interactable_) return;
    const auto listeners = listeners_;  // one of them may end this button
    for (const auto& listener : listeners) listener();
}

void Button::OnPointerDown(const PointerEvent&) {
    if (interactable_ && pressedScale_ != 1) GetNode().GetOrAdd<PressScale>().Press(pressedScale_);
}

void Button::OnPointerExit(const PointerEvent&) {
    if (auto* scale = GetNode().Get<PressScale>()) scale->Release();
}

void Button::OnPointerUp(const PointerEvent& event) { OnPointerExit(event); }

}  // namespace kelvrax::engine
