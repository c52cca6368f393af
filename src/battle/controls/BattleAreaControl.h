// Where things are on the field: the area of the fight, where enemies come in, where skills land. The layouts
// "BattleArea", "BattleArea.Hell" and those of a battle's own area say it, in the world's units; an area is the box
// between its `low` and `high`.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Node.h"

namespace kelvrax {

class LevelControl;

class BattleAreaControl {
public:
    explicit BattleAreaControl(const LevelControl& level) : level_(level) {}

    engine::Vec3 GetEnemySpawnPos(int enemyId) const;  // at the right edge, unless it has a point of its own
    engine::Vec3 GetMissileSpawnPos(int index) const;  // four of them, none in the middle
    std::pair<float, float> GetEnemyAreaY() const;     // from where to where enemies come
    std::vector<engine::Vec3> GetEquallySpacedPoints(int n) const;  // along the right edge, from below
    std::optional<engine::Vec3> GetPosInBattleAreaByName(std::string_view name) const;
    engine::Vec3 GetAutoSkillPos(int skillId) const;
    bool IsPositionInBattleArea(engine::Vec3 place) const;
    engine::Rect GetBattleAreaBounds() const;
    // From there to the edge of the area; -1: it isn't met
    float GetRayIntersectionDistance(engine::Vec3 start, float angleZ) const;

private:
    const engine::Node& Layout() const;
    engine::Vec3 OnField(const engine::Node& node) const;
    engine::Rect AreaOf(const engine::Node& node) const;
    const engine::Node& Part(std::string_view name) const;

    const LevelControl& level_;
    mutable std::unique_ptr<engine::Node> layout_;
};

}  // namespace kelvrax
