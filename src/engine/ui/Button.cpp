#include "engine/ui/Button.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/PressScale.h"

namespace kelvrax::engine {

void Button::Click() {
    if (!interactable_ || Clock::RealNow() < restsUntil_) return;
    const auto listeners = listeners_;  // one of them may end this button
    for (const auto& listener : listeners) listener();
}

// A whole screen that can be tapped stays as it is.
bool Button::Shrinks() const {
    return GetNode().Grey() == 0 && GetNode().Size().x < Canvas::Size().x;
}

void Button::OnPointerDown(const PointerEvent&) {
    if (!interactable_) return;
    if (Shrinks()) GetNode().GetOrAdd<PressScale>().Press();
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
    const auto* held = GetNode().Get<PressWatcher>();
    if (!held || !held->HasActed()) Click();
    auto* watcher = self && interactable_ ? GetNode().Get<PressWatcher>() : nullptr;
    if (watcher) watcher->OnClicked();
}

}  // namespace kelvrax::engine
