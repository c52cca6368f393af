/*
 * Turns the drop texts of the tables into lists of DropItem at load and serves them by id. Coins
 * and equips come from the row itself, while materials and equip sets come from the row or from
 * the group that its key names. Equip sets are also resolved through a second map, read from JSON,
 * out of which one id is drawn at random.
 */
#include "data/tables/enemies/DataEnemyDropItem.h"

#include "data/tables/Cells.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "engine/record/Json.h"
#include "framework/RandomUtils.h"

namespace kelvrax {

std::pair<EnemyDataDropItem, EnemyDataDropItem> EnemyDataDropItem::SplitBossChallengeDropItem(
    const EnemyDataDropItem* source) {
    constexpr int certain = 10000;
    if (!source) return {};
    std::pair<EnemyDataDropItem, EnemyDataDropItem> split{*source, {}};
    // The first part keeps the source's coins, equips and equip sets. The second starts blank, so
    // it holds materials and nothing else.
    split.first.MaterialsList.clear();
    for (const DropItem& material : source->MaterialsList) {
        (material.ProbabilityBase == certain ? split.first : split.second).MaterialsList.push_back(material);
    }
    return split;
}

std::vector<DropItem> DataEnemyDropItem::ParseDropItems(std::string_view config) {
    std::vector<DropItem> drops;
    for (const std::string_view item : Pieces(engine::Trimmed(config), '#')) {
        // Stray separators do no harm: "1003,50,1,1##" still gives one drop.
        if (item.empty() || item.starts_with(',')) continue;
        const std::vector<int> fields = Numbers(item, ',');
        // Fewer than four numbers throw, further ones are ignored. "1001,2,30,100" becomes Id
        // 1001, Count 2, and a chance of 30 in 100.
        if (fields.size() < 4) throw rec::FormatError(fmt::format("'{}' is no drop", item));
        drops.push_back({fields[0], fields[1], fields[2], fields[3]});
    }
    return drops;
}

void DataEnemyDropItem::OnLoad() {
    drops_.clear();
    equipSets_.clear();
    for (const DREnemyDropItems& row : rows_) {
        EnemyDataDropItem& drop = drops_[row.Id];
        drop.CoinList = ParseDropItems(row.FallingCoins);
        drop.EquipsList = ParseDropItems(row.FallingEquips);
        const DREnemyDropItemGroups* group = groups_.Find(row.GroupKey);
        // The row's own cells count only when the key is blank after trimming. A key that finds no
        // group is logged and fills neither materials nor equip sets, but the coins and equips
        // read above stay.
        if (engine::Trimmed(row.GroupKey).empty()) {
            drop.MaterialsList = ParseDropItems(row.FallingMaterials);
            drop.EquipSetsList = ParseDropItems(row.FallingEquipSets);
        } else if (group) {
            drop.MaterialsList = ParseDropItems(group->FallingMaterials);
            drop.EquipSetsList = ParseDropItems(group->FallingEquipSets);
        } else {
            engine::Log::Error("Config for group key {} is not set in EnemyDropItemGroups", row.GroupKey);
        }
    }
    for (const DREnemyDropEquipSet& row : setRows_) equipSets_[row.Id] = rec::FromJson<std::vector<int>>(row.EquipIds);
}

const EnemyDataDropItem* DataEnemyDropItem::GetEnemyDataDropItem(int id) const {
    const auto found = drops_.find(id);
    return found == drops_.end() ? nullptr : &found->second;
}

int DataEnemyDropItem::GetRandomEquipQualityIdBySetId(int setId) const {
    const auto found = equipSets_.find(setId);
    // An unknown set and an empty one both end here, so Range is never asked for an index into an
    // empty list.
    if (found == equipSets_.end() || found->second.empty()) return -1;
    return found->second[RandomUtils::Range(0, static_cast<int>(found->second.size()))];
}

std::vector<std::string> DataEnemyDropItem::GetMaterialDropLimitItemKeys() const {
    std::vector<std::string> keys;
    for (const DREnemyDropItemLimit& row : limitRows_) {
        // A key on two rows is listed twice, although limits_ finds just one row for it.
        if (row.ItemKey.starts_with("m-")) keys.push_back(row.ItemKey);
    }
    return keys;
}

}  // namespace kelvrax
