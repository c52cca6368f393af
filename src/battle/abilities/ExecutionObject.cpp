#include "battle/abilities/ExecutionObject.h"

#include "framework/AssetUtils.h"

namespace kelvrax {

engine::Vec2 CtrlPoint::InTangent() const {
    return type == BezierPointType::corner ? engine::Vec2() : inTangent.Vector();
}
engine::Vec2 CtrlPoint::OutTangent() const {
    if (type == BezierPointType::corner) return {};
    const engine::Vec2 in = inTangent.Vector(), out = outTangent.Vector();
    constexpr float Shortest = 0.0316f;
    if (type == BezierPointType::bezierCorner || in.Length() <= Shortest) return out;
    return in * (-out.Length() / in.Length());
}

std::shared_ptr<const ExecutionObject> ExecutionObject::Load(const std::string& name) {
    auto loaded = AssetUtils::Load<ExecutionObject>(name);
    return loaded ? std::make_shared<const ExecutionObject>(std::move(*loaded)) : nullptr;
}

}  // namespace kelvrax
