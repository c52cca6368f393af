// How something that heroes bring onto the field is seen, beside its pictures. In its layout:
//   <seen sound="11122" seconds="2" end="80803"/>               it goes after two seconds; then
//   80803 <place in="Hell" xy="0 -40" size="1 1.2"/>             where the road lies elsewhere
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"
#include "framework/GameMode.h"

namespace kelvrax {

struct FieldLook final : engine::Component {
    int sound = 0, end = 0;
    float seconds = 0;  // 0: as long as it is wanted
};

// What lies flat, <lying scale="2">, is drawn below the feet of all who stand there, though the rest of its effect is
// above them; with wall="1" below the heroes' feet. What fighters wear lies below themselves.
class FlatLook final : public engine::Component {
public:
    bool onWall = false;

    void OnEnable() override;
};

struct FieldPlace final : engine::Component {  // its node stands so far from the entity's usual place
    GameMode in = GameMode::Normal;
    engine::Vec2 size{1, 1};
};

}  // namespace kelvrax
