/*
 * Turns the town's raw rows into typed levels and recipes, and answers lookups by building, level
 * or recipe id. OnLoad fills levels_ and recipes_ by appending, so OnUnload has to empty both
 * before another load. The lookups return pointers into these containers or into table rows, so
 * callers must not keep them past an unload.
 */
#include "data/tables/town/DataSlimeTown.h"

#include <algorithm>

#include "engine/record/Json.h"

namespace kelvrax {
namespace {

template <class T>
T Cell(const std::string& json) {
    // An empty cell gives zeros or an empty list and never reaches the parser.
    return json.empty() ? T{} : rec::FromJson<T>(json);
}

}  // namespace

SlimeTownLevelData::SlimeTownLevelData(const DRSlimeTownLevel& row)
    : UpgradeLevel(row.UpgradeLevel),
      UpgradeWorldLevel(Cell<SlimeTownWiseUpgrade>(row.UpgradeWorldLevel)),
      UpgradeTowerLevel(row.UpgradeTowerLevel),
      UpgradeMaterials(Cell<std::vector<SlimeTownMaterials>>(row.UpgradeMaterial)),
      UpgradeTime(static_cast<int>(row.UpgradeTime)),
      SkipDiamond(row.SkipDiamond),
      Outputs(Cell<SlimeTownMaterials>(row.Output)),
      Params(Cell<SlimeTownParams>(row.Params)),
      GainProps(Cell<SlimeTownGainProps>(row.GainProps)),
      UnlockBuildingIds(Cell<std::vector<int>>(row.UnlockBuildingId)) {}

// Keeps a pointer to the row, so the recipe is valid only as long as the table's rows stay in
// place.
SlimeTownAlchemyData::SlimeTownAlchemyData(const DRSettingSlimeTownAlchemy& row) : Row(&row) {
    const std::size_t mark = row.SourceQuality.find('#');
    // Both optionals stay unset without a '#'. Otherwise the first one splits the text: "7#20"
    // gives type "7" and quality "20".
    if (mark == std::string::npos) return;
    SourceType = row.SourceQuality.substr(0, mark);
    SourceQuality = row.SourceQuality.substr(mark + 1);
}

void DataSlimeTown::OnLoad() {
    for (const DRSlimeTownLevel& row : levelRows_) levels_[row.BuildingId].emplace_back(row);
    for (const DRSettingSlimeTownAlchemy& row : recipeRows_) recipes_.emplace_back(row);
    // The Id settles equal Sort values, as this sort alone would not keep their order.
    std::ranges::sort(recipes_, {},
                      [](const SlimeTownAlchemyData& recipe) { return std::pair(recipe.Row->Sort, recipe.Row->Id); });
}

void DataSlimeTown::OnUnload() {
    levels_.clear();
    recipes_.clear();
}

const SlimeTownLevelData* DataSlimeTown::GetSlimeTownLevelData(int slimeTownId, int level) const {
    const auto levels = levels_.find(slimeTownId);
    if (levels == levels_.end()) return nullptr;
    // Matches the level's number, not its position, so rows may have gaps or come in any order.
    const auto found = std::ranges::find(levels->second, level, &SlimeTownLevelData::UpgradeLevel);
    return found == levels->second.end() ? nullptr : &*found;
}

int DataSlimeTown::GetSlimeTownMaxLevel(int slimeTownId) const {
    const auto levels = levels_.find(slimeTownId);
    if (levels == levels_.end()) return 0;
    // The list can't be empty here, because OnLoad creates an entry only while adding a level to
    // it. With rows up to level 12 and a MaxLevel of 10 the result is 10; for a building that
    // GetSlimeTownData hides, the rows alone decide.
    const int highest = std::ranges::max(levels->second, {}, &SlimeTownLevelData::UpgradeLevel).UpgradeLevel;
    const DRSlimeTown* building = GetSlimeTownData(slimeTownId);
    return building ? std::min(highest, building->MaxLevel) : highest;
}

int DataSlimeTown::GetSlimeTownMaxBeliefLevel() const {
    // Stays 0 when the fountain has no rows.
    int most = 0;
    if (const auto levels = levels_.find(SlimeTownId::FountainOfWishes); levels != levels_.end())
        for (const SlimeTownLevelData& level : levels->second) most = std::max(most, level.Params.MaxBeliefLevel);
    return most;
}

const DRSlimeTown* DataSlimeTown::GetSlimeTownData(int slimeTownId) const {
    const DRSlimeTown* building = buildings_.GetDataRow(slimeTownId);
    return building && building->MaxLevel > 0 ? building : nullptr;
}

std::vector<const DRSlimeTown*> DataSlimeTown::GetActiveSlimeTownData() const {
    std::vector<const DRSlimeTown*> active;
    for (const DRSlimeTown& building : buildings_)
        if (building.MaxLevel > 0) active.push_back(&building);
    return active;
}

const SlimeTownAlchemyData* DataSlimeTown::GetSlimeTownAlchemyDataById(int id) const {
    const auto found =
        std::ranges::find_if(recipes_, [id](const SlimeTownAlchemyData& recipe) { return recipe.Row->Id == id; });
    return found == recipes_.end() ? nullptr : &*found;
}

}  // namespace kelvrax
