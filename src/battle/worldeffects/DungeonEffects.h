// The rules of a dungeon's difficulty, out of its rows: each is a block of its own, whose numbers grow with the
// difficulty. Rows of the kind "Circle" take turns from one difficulty to the next.
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace kelvrax {

class WorldEffectBase;
class LevelControl;
struct DRSettingFbmWorldEffect;

std::unique_ptr<WorldEffectBase> CreateDungeonEffect(int dungeonsId, int difficulty, LevelControl& level);

namespace WorldEffectSettingUtil {

using RealValues = std::vector<std::pair<std::string, float>>;  // "atk": 0.1, in the row's order
RealValues GetRealValueDic(const DRSettingFbmWorldEffect& setting, int difficulty);
std::vector<std::string> CalcDescription(int dungeonsId, int difficulty);  // a line for each rule that has one

}  // namespace WorldEffectSettingUtil
}  // namespace kelvrax
