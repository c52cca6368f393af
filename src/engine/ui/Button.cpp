#include "engine/ui/Button.h"

#include "engine/ui/PressScale.h"

namespace kelvrax::engine {

void Button::Click() {
    if (!interactable_) return;
    const auto listeners = listeners_;  // one of them may end this button
    for (const auto& listener : listeners) listener();
}

void Button::OnPointerDown(const PointerEvent&) {
    if (!interactable_) return;
    if (pressedScale_ != 1 && GetNode().Grey() == 0) GetNode().GetOrAdd<PressScale>().Press(pressedScale_);
    if (auto* watcher = GetNode().Get<PressWatcher>()) watcher->OnPressed();
}

void Button::OnPointerExit(const PointerEvent&) {
    if (auto* scale = GetNode().Get<PressScale>()) scale->Release();
    if (auto* watcher = GetNode().Get<PressWatcher>()) watcher->OnReleased();
}

void Button::OnPointerUp(const PointerEvent& event) {
    OnPointerExit(event);
}

void Button::OnPointerClick(const PointerEvent&) {
    const Ref<Button> self = this;
    Click();
    auto* watcher = self && interactable_ ? GetNode().Get<PressWatcher>() : nullptr;
    if (watcher) watcher->OnClicked();
}

}  // namespace kelvrax::engine
