/*
 * Turns the named nodes of a layout into places and boxes on the field. The layout is made on
 * first use and kept; Part finds a piece of it, OnField shifts a node by as far as the wall has
 * walked, and AreaOf builds a box from two such corners. The public questions are answered from
 * these, so their results move along with the wall and should be asked for again rather than
 * stored while it walks. A missing required piece throws; a place asked for by name may be absent.
 */
#include "battle/controls/BattleAreaControl.h"

#include <cmath>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "engine/base/Log.h"
#include "engine/ui/Markup.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

// A ray whose part along an axis is smaller than this counts as parallel to the edges across that
// axis, which avoids dividing by almost nothing.
constexpr float Parallel = 0.0001f;

}  // namespace

// Kinds of battle are told apart only after the battle has been made.
const engine::Node& BattleAreaControl::Layout() const {
    // A battle's own area goes before the mode. The name matters only until the layout exists: a
    // change of mode after that has no effect.
    const std::string name = !level_.BattleAreaName().empty()         ? "BattleArea." + level_.BattleAreaName()
                             : level_.GetGameMode() == GameMode::Hell ? "BattleArea.Hell"
                                                                      : "BattleArea";
    if (!layout_) layout_ = engine::Markup::Game().Make(name);
    if (!layout_) throw std::runtime_error("there is no layout of the battlefield");
    return *layout_;
}
const engine::Node& BattleAreaControl::Part(std::string_view name) const {
    const engine::Node* part = Layout().Find(name);
    if (!part) throw std::runtime_error("the battlefield's layout lacks " + std::string(name));
    return *part;
}
// Who walks takes the field along.
engine::Vec3 BattleAreaControl::OnField(const engine::Node& node) const {
    // The layout's wall marks where it began. If that is at x = -8 and the wall now stands at 12,
    // it has walked 20, and a point laid out at 5 is on the field at 25. Height doesn't shift;
    // without a wall nothing does.
    const EntityPlayer* wall = level_.Towers().entityPlayer();
    const engine::Node* began = wall ? Layout().Find("wall") : nullptr;
    const float walked = began ? wall->GetNode().WorldPosition().x - began->WorldPosition().x : 0;
    return {node.WorldPosition().x + walked, node.WorldPosition().y, 0};
}
engine::Rect BattleAreaControl::AreaOf(const engine::Node& node) const {
    // The low corner must be the left and lower one, or width and height turn negative and the
    // tests against the box's edges fail.
    const engine::Node *low = node.Find("low"), *high = node.Find("high");
    if (!low || !high) throw std::runtime_error("an area of the battlefield lacks its corners");
    const engine::Vec3 from = OnField(*low), to = OnField(*high);
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}
engine::Rect BattleAreaControl::GetBattleAreaBounds() const {
    return AreaOf(Layout());
}

// ---- where enemies come in

std::pair<float, float> BattleAreaControl::GetEnemyAreaY() const {
    const engine::Rect area = AreaOf(Part("EnemyArea"));
    return {area.y, area.Top()};
}
engine::Vec3 BattleAreaControl::GetEnemySpawnPos(int enemyId) const {
    const engine::Node& enemies = Part("EnemyArea");
    if (const engine::Node* own = enemies.Find(std::to_string(enemyId))) return OnField(*own);
    const engine::Rect area = AreaOf(enemies);
    return {area.Right(), RandomUtils::Range(area.y, area.Top())};
}
engine::Vec3 BattleAreaControl::GetMissileSpawnPos(int index) const {
    constexpr int Sixths[] = {1, 2, 4, 5};
    const engine::Rect area = AreaOf(Part("EnemyArea"));
    // An index outside 0 to 2 takes the last height. In an area from y = -3 with height 6, the
    // four are at -2, -1, 1 and 2; three sixths, the middle at 0, is left out.
    const int sixths = index >= 0 && index < 3 ? Sixths[index] : Sixths[3];
    return {area.Right(), area.y + area.h / 6 * static_cast<float>(sixths)};
}
std::vector<engine::Vec3> BattleAreaControl::GetEquallySpacedPoints(int n) const {
    const engine::Rect area = AreaOf(Part("EnemyArea"));
    // A single point goes to the middle, as the spacing below would divide by n - 1 = 0. With n =
    // 3 and heights from 0 to 6 the points are at 0, 3 and 6; with n = 0 there are none.
    if (n == 1) return {{area.Right(), area.Center().y}};
    std::vector<engine::Vec3> points;
    for (int i = 0; i < n; ++i)
        points.emplace_back(area.Right(), area.y + area.h * static_cast<float>(i) / static_cast<float>(n - 1));
    return points;
}

// ---- where skills land

std::optional<engine::Vec3> BattleAreaControl::GetPosInBattleAreaByName(std::string_view name) const {
    const engine::Node* place = Layout().Find(name);
    return place ? std::optional(OnField(*place)) : std::nullopt;
}
engine::Vec3 BattleAreaControl::GetAutoSkillPos(int skillId) const {
    const engine::Node& skills = Part("SkillArea");
    const engine::Node* own = skills.Find(std::to_string(skillId));
    // A skill without a point of its own shares the common one, which the layout must then have.
    return OnField(own ? *own : Part("SkillArea/common"));
}

bool BattleAreaControl::IsPositionInBattleArea(engine::Vec3 place) const {
    const engine::Rect area = GetBattleAreaBounds();
    return place.x >= area.x && place.x <= area.Right() && place.y >= area.y && place.y <= area.Top();
}

float BattleAreaControl::GetRayIntersectionDistance(engine::Vec3 start, float angleZ) const {
    const engine::Rect area = GetBattleAreaBounds();
    // Degrees become radians. The direction has length 1, so each way below is already a distance.
    const float angle = angleZ * 0.017453292f, dx = std::cos(angle), dy = std::sin(angle);
    float nearest = -1;
    const auto meet = [&](float way, bool within) {
        // Only edges ahead count, and only where the ray crosses them within the box. From (2, 2)
        // at 0 degrees in a box of 10 by 5 from the origin, the left edge gives -2 and is dropped,
        // the right one gives 8. A start exactly on an edge doesn't meet that edge.
        if (way > 0 && within && (nearest < 0 || way < nearest)) nearest = way;
    };
    if (std::abs(dx) > Parallel)
        for (const float x : {area.x, area.Right()}) {
            const float way = (x - start.x) / dx, y = start.y + dy * way;
            meet(way, y >= area.y && y <= area.Top());
        }
    if (std::abs(dy) > Parallel)
        for (const float y : {area.y, area.Top()}) {
            const float way = (y - start.y) / dy, x = start.x + dx * way;
            meet(way, x >= area.x && x <= area.Right());
        }
    return nearest;
}

}  // namespace kelvrax
