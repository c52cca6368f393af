#include "battle/shown/ScaleController.h"

#include <algorithm>

#include "engine/motion/Tween.h"

namespace kelvrax {
namespace {

engine::Vec3 Apply(engine::Vec3 to, engine::Vec3 scale, ScaleMode mode) {
    switch (mode) {
        case ScaleMode::Multiply:
            return {to.x * scale.x, to.y * scale.y, to.z * scale.z};
        case ScaleMode::Additive:
            return to + scale;
        default:
            return scale;
    }
}

}  // namespace

engine::Vec3 ScaleController::Combined() const {
    engine::Vec3 scale = initial_;
    for (const Modifier& modifier : modifiers_) {
        if (modifier.mode == ScaleMode::Exclusive) return modifier.scale;
        scale = Apply(scale, modifier.scale, modifier.mode);
    }
    return scale;
}

void ScaleController::ApplyScaleModifier(const std::string& id, engine::Vec3 scale, float seconds, ScaleMode mode) {
    const auto known =
        std::find_if(modifiers_.begin(), modifiers_.end(), [&](const Modifier& modifier) { return modifier.id == id; });
    if (known == modifiers_.end())
        modifiers_.push_back({id, scale, mode});
    else
        *known = {id, scale, mode};
    Show(Combined(), seconds);
}
void ScaleController::RemoveScaleModifier(const std::string& id, float seconds) {
    if (Forget(id)) Show(Combined(), seconds);
}
bool ScaleController::Forget(const std::string& id) {
    return std::erase_if(modifiers_, [&](const Modifier& modifier) { return modifier.id == id; }) > 0;
}
void ScaleController::ResetToInitial() {
    modifiers_.clear();
    Show(initial_, 0);
}

void ScaleController::Show(engine::Vec3 scale, float seconds) {
    if (auto* running = static_cast<engine::Tween*>(motion_.Get())) running->Kill();
    if (seconds <= 0)
        node_.SetScale(scale);
    else
        motion_ = engine::Tween::Scale(node_, scale, seconds);
}

}  // namespace kelvrax
