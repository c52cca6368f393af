/*
 * Computes where enemies and slimes stand, from the arguments and the constant tables here alone.
 * Each calculator has one entry that picks a way by name and falls back to fixed places when the
 * name is another or the rectangle is missing. Grid and line share one division of the hall: its
 * height is cut into three parts more than there are rows or slimes, and the lowest place begins
 * two parts up.
 */
#include "battle/modes/HallPlaces.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <stdexcept>

#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr engine::Vec3 FirstEnemy{3.75f, -2.8f};
constexpr float HallWidth = 11, ColumnWidth = 1.5f, SlimeWidth = 1.9f;

// Only text is lowered, so name must be given in lower case. The letter is taken as unsigned
// because tolower isn't defined for negative values.
bool IsNamed(std::string_view text, std::string_view name) {
    return std::ranges::equal(text, name, {}, [](unsigned char letter) { return std::tolower(letter); });
}

struct Slot {
    int place, order;  // counted from below; who stands lower is drawn later
};
// The key is the number of slimes, and the slots follow the order of the heroes. Of three, the
// first stands in the middle, the second lowest and the third highest.
const std::map<int, std::vector<Slot>> Lines{{1, {{0, 3}}}, {2, {{1, 3}, {0, 4}}}, {3, {{1, 4}, {0, 5}, {2, 3}}}};

const std::map<int, std::vector<TowerPositionInfo>> OwnPlaces{
    {1, {{{-3.75f, -2.8f}, 3}}},
    {2, {{{-4.664f, 7.3f}, 3}, {{-4.664f, 5.57f}, 4}}},
    {3, {{{-4.664f, 5.4f}, 4}, {{-4.664f, 4}, 5}, {{-4.664f, 7}, 3}}}};

}  // namespace

engine::Vec3 EnemyPositionCalculator::CalcEnemyPosition(std::string_view refreshType, int raws, int positionId,
                                                        const std::optional<engine::Rect>& battleRect, int waveIndex) {
    if (IsNamed(refreshType, "grid")) {
        if (battleRect) return CalcEnemyPositionAsGrid(raws, positionId, *battleRect);
        engine::Log::Warning("未给定战斗区域，无法计算出怪物位置");
    }
    return CalcEnemyPositionDefault(waveIndex);
}
// Without rows there is one.
engine::Vec3 EnemyPositionCalculator::CalcEnemyPositionAsGrid(int raws, int positionId,
                                                              const engine::Rect& battleRect) {
    raws = std::max(raws, 1);
    // Ids fill a column upwards before the next one to the left begins. With 3 rows, id 4 is
    // column 1, row 1; in a hall 12 high it stands 1.5 left of the right edge and 12 / 6 * 3 = 6
    // above the bottom.
    const auto column = static_cast<float>(positionId / raws), row = static_cast<float>(positionId % raws);
    return {battleRect.Right() - ColumnWidth * column,
            battleRect.y + battleRect.h / static_cast<float>(raws + 3) * (row + 2)};
}
engine::Vec3 EnemyPositionCalculator::CalcEnemyPositionDefault(int waveIndex) {
    // Wave 2 stands at x = 3.75 + 11 * 2 = 25.75.
    return FirstEnemy + engine::Vec3{HallWidth * static_cast<float>(waveIndex), 0};
}

std::vector<TowerPositionInfo> SlimePositionCalculator::CalcPositions(std::string_view positionType,
                                                                      const std::optional<engine::Rect>& battleRect,
                                                                      int slimeCount, float slimeScale) {
    return IsNamed(positionType, "line") && battleRect ? CalcPositionsInLine(*battleRect, slimeCount, slimeScale)
                                                       : CalcDefaultPositions(slimeCount, slimeScale);
}
std::vector<TowerPositionInfo> SlimePositionCalculator::CalcPositionsInLine(const engine::Rect& battleRect,
                                                                            int slimeCount, float slimeScale) {
    const auto line = Lines.find(slimeCount);
    // A number without a line throws, whereas CalcDefaultPositions logs it and returns no places.
    if (line == Lines.end()) throw std::invalid_argument(fmt::format("尚未支持配置{}个史莱姆", slimeCount));
    // One slime of scale 1 in a hall 12 high: half is 0.95 and step is 3, so its middle is 0.95
    // from the left edge and 2 * 3 + 0.95 = 6.95 above the bottom.
    const float half = slimeScale * SlimeWidth / 2, step = battleRect.h / static_cast<float>(slimeCount + 3);
    std::vector<TowerPositionInfo> places;
    for (const auto& [place, order] : line->second)
        places.push_back({{battleRect.x + half, battleRect.y + static_cast<float>(place + 2) * step + half},
                          order,
                          engine::Vec3{1, 1, 1} * slimeScale});
    return places;
}
std::vector<TowerPositionInfo> SlimePositionCalculator::CalcDefaultPositions(int count, float slimeScale) {
    const auto own = OwnPlaces.find(count);
    if (own == OwnPlaces.end()) {
        engine::Log::Error("尚未支持跟多的slime数量: {}", count);
        return {};
    }
    // A copy, since the scale differs by call and the table is shared.
    std::vector<TowerPositionInfo> places = own->second;
    for (TowerPositionInfo& place : places) place.Scale = engine::Vec3{1, 1, 1} * slimeScale;
    return places;
}

}  // namespace kelvrax
