// Where enemies and slimes stand in the halls of a lair, whose rectangle the scene tells. A row of the scene names the
// way: enemies in a "grid", slimes in a "line"; else, and where there is no rectangle, they have places of their own.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

namespace kelvrax {

struct TowerPositionInfo {
    engine::Vec3 Position;
    int SortingOrder = 0;
    engine::Vec3 Scale = {1, 1, 1};
};

class EnemyPositionCalculator {
public:
    static engine::Vec3 CalcEnemyPosition(std::string_view refreshType, int raws, int positionId,
                                          const std::optional<engine::Rect>& battleRect, int waveIndex);
    // Columns from the right edge on, each with so many rows
    static engine::Vec3 CalcEnemyPositionAsGrid(int raws, int positionId, const engine::Rect& battleRect);
    static engine::Vec3 CalcEnemyPositionDefault(int waveIndex);
};

class SlimePositionCalculator {
public:
    static std::vector<TowerPositionInfo> CalcPositions(std::string_view positionType,
                                                        const std::optional<engine::Rect>& battleRect, int slimeCount,
                                                        float slimeScale);
    static std::vector<TowerPositionInfo> CalcPositionsInLine(const engine::Rect& battleRect, int slimeCount,
                                                              float slimeScale);
    static std::vector<TowerPositionInfo> CalcDefaultPositions(int count, float slimeScale);
};

}  // namespace kelvrax
