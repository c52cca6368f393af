// A running battle: its world, its fighters, its waves. The scene's procedure owns it and drives it.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/Clock.h"

namespace kelvrax {

class LevelControl {
public:
    static std::unique_ptr<LevelControl> Create(int worldId, const std::vector<int>& fightTowerIds);
    virtual ~LevelControl() = default;

    virtual void OnEnter() = 0;
    virtual void Update(engine::FrameTime frame) = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
};

}  // namespace kelvrax
