// Lightning that has jumped from one fighter to the next: a jagged line that fades.
//   EntityChainLightning::Jump(Level(), from, next.HarmPoint().WorldPosition());
#pragma once

#include "battle/entities/EntityLogicEx.h"

namespace kelvrax {

class LevelControl;

class EntityChainLightning final : public EntityLogicEx {
public:
    static void Jump(LevelControl& level, engine::Vec3 from, engine::Vec3 to);
    void OnUpdate(engine::FrameTime frame) override;

protected:
    void OnShow() override;

private:
    struct Bolt final : engine::Component {
        void OnPaint(engine::Painter& painter) override;
        engine::Vec2 way;
        float reached = 0, left = 0;  // a share of its way; seconds
    };
    Bolt& bolt_ = GetNode().Add<Bolt>();
};

}  // namespace kelvrax
