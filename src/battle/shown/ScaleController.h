// Makes a fighter larger or smaller for several reasons at once. Each reason has a name; when it ends, the others stay.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

namespace kelvrax {

enum class ScaleMode { Override, Multiply, Additive, Exclusive };

class ScaleController {
public:
    explicit ScaleController(engine::Node& node) : node_(node), initial_(node.Scale()) {}

    void ApplyScaleModifier(const std::string& id, engine::Vec3 scale, float seconds, ScaleMode mode);
    void RemoveScaleModifier(const std::string& id, float seconds);
    bool Forget(const std::string& id);  // nothing is seen of it until the next change
    void Refresh() { Show(Combined(), 0); }
    void ResetToInitial();

private:
    struct Modifier {
        std::string id;
        engine::Vec3 scale;
        ScaleMode mode;
    };
    engine::Vec3 Combined() const;
    void Show(engine::Vec3 scale, float seconds);

    engine::Node& node_;
    engine::Vec3 initial_;
    std::vector<Modifier> modifiers_;
    engine::Ref<engine::Trackable> motion_;
};

}  // namespace kelvrax
