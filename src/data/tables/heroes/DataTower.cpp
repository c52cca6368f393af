/*
 * Joins the tables about towers into finished levels at load and answers from them afterwards.
 * OnLoad has MakeLevels follow each tower's growth curve, and MakeLevel adds the evolution
 * materials and the additional attributes. levels_ covers all towers, towers_ only those in use,
 * so a tower can have levels and still not be found by GetTowerById. Additional attributes are
 * stored as ids for both kinds of server; the choice between them and the lookup of their rows
 * happen at each query.
 */
#include "data/tables/heroes/DataTower.h"

#include "data/tables/Cells.h"
#include "data/tables/heroes/DataSettingEquipmentAdditionalAttribute.h"
#include "data/tables/heroes/DataSettingSlimeAdditionalAttribute.h"
#include "engine/base/Log.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

// Ids are parted by '#': "12#7" gives 12 and 7. Empty pieces are skipped, so an empty cell gives
// no ids.
std::vector<int> GetBuffIdList(std::string_view cell) {
    std::vector<int> ids;
    for (const std::string_view piece : Pieces(cell, '#')) {
        if (!piece.empty()) ids.push_back(Number(piece));
    }
    return ids;
}

// The type decides which table the ids belong to. Any other type, such as 0, gives an empty list,
// which GetAllAdditionalById leaves out.
std::vector<AdditionalAttributeDto> Infos(int type, const std::vector<int>& ids) {
    if (type == AdditionalAttributeDto::Equipment)
        return GetData<DataSettingEquipmentAdditionalAttribute>().getEquipAdditionalAttributeInfos(ids);
    if (type == AdditionalAttributeDto::Slime)
        return GetData<DataSettingSlimeAdditionalAttribute>().getSlimeAdditionalAttributeInfos(ids);
    return {};
}

}  // namespace

int Tower::GetNextLevelCap(int lastEvolutionLevel) const {
    for (const auto& [number, level] : Levels) {
        // Strictly above, so that a tower just evolved at 20 is not stopped there again: with
        // materials at 20 and 40, 20 gives 40. Levels run upward, so the first match is the
        // nearest.
        if (number > lastEvolutionLevel && !level.EvolutionMaterials.empty()) return number;
    }
    // No evolution is left, so the cap is the last level. The count equals it only while the
    // levels run from 1 without gaps.
    return static_cast<int>(Levels.size());
}

void DataTower::OnLoad() {
    // This override replaces the base's loading, so the base has to be called for its own part to
    // be loaded.
    DataTowerSkills::OnLoad();
    levels_.clear();
    towers_.clear();
    for (const TowerData& tower : rows_) {
        // The assignment yields the map stored in levels_, so the Tower below is made from that
        // one and not from a temporary.
        const auto& levels = levels_[tower.Id] = MakeLevels(tower);
        if (tower.UseStatus == 1) towers_.emplace(tower.Id, Tower{tower, levels});
    }
}

std::map<int, TowerLevelData> DataTower::MakeLevels(const TowerData& tower) const {
    const auto& growth = growth_[tower.GrowthLevelId];
    // Without this check a wrong curve id would give a tower without a single level, noticed only
    // when one is asked for.
    if (growth.empty())
        throw std::runtime_error(fmt::format("Unknown growth level {} from tower {}", tower.GrowthLevelId, tower.Id));
    std::map<int, TowerLevelData> levels;
    for (const DRTowerLevelGrowth* row : growth) {
        // emplace keeps the row that came first, so a repeated level would otherwise be dropped
        // without a word.
        if (!levels.emplace(row->TowerLevel, MakeLevel(tower, *row)).second) {
            throw rec::FormatError(
                fmt::format("TowerLevelGrowth has level {} of curve {} twice", row->TowerLevel, tower.GrowthLevelId));
        }
    }
    return levels;
}

TowerLevelData DataTower::MakeLevel(const TowerData& tower, const DRTowerLevelGrowth& growth) const {
    TowerLevelData level{.TowerId = tower.Id,
                         .TowerLevel = growth.TowerLevel,
                         .ATK = growth.ATK,
                         .HP = growth.HP,
                         .ResumeCrystal = growth.ResumeCrystal};
    // These rows go by level alone and are shared by all towers, which is why the materials have
    // to be fitted to the tower here. A level without such a row needs no materials.
    if (const DRTowerLevelBreak* broken = breaks_.GetDataRow(level.TowerLevel)) {
        // 4009 stands for the stone of the slime's own element.
        level.EvolutionMaterials = broken->EvolutionMaterials;
        // The signs around the number keep the match to a whole id: for a tower with stone 4002,
        // "&4009#5" becomes "&4002#5", while "&14009#5" stays.
        StringUtility::Replace(level.EvolutionMaterials, "&4009#", fmt::format("&{}#", tower.ElementMaterialId));
    }
    const auto& additions = additions_[tower.Id];
    const auto addition = std::ranges::find(additions, level.TowerLevel, &DRTowerLevelSkill::TowerLevel);
    // Both variants are stored, because the server type is only consulted in
    // GetAdditionalByServerType. A level without a row keeps the defaults.
    if (addition != additions.end()) {
        level.AdditionalType = (*addition)->AdditionalType;
        level.AdditionalId = GetBuffIdList((*addition)->AdditionalId);
        level.AdditionalType4NewServer = (*addition)->AdditionalType4NewServer;
        level.AdditionalId4NewServer = GetBuffIdList((*addition)->AdditionalId4NewServer);
    }
    return level;
}

// Null, with an entry in the log, for unknown towers and for those not in use. The pointer goes
// into towers_, which the next load clears.
const Tower* DataTower::GetTowerById(int towerId) const {
    const auto found = towers_.find(towerId);
    if (found != towers_.end()) return &found->second;
    engine::Log::Error("Can not find tower id '{}'.", towerId);
    return nullptr;
}

const TowerData* DataTower::GetTowerByItemId(int itemId) const {
    const TowerData* tower = byItem_.Find(itemId);
    if (!tower) engine::Log::Error("Can not find tower data itemId '{}'.", itemId);
    return tower;
}

const std::vector<const TowerSkinData*>& DataTower::GetTowerSkinData(int towerId) const {
    // Only an unknown tower is logged; one that merely has no skins is not. The group is returned
    // in either case.
    if (!rows_.HasDataRow(towerId)) engine::Log::Error("Can not find tower skin data id '{}'.", towerId);
    return skins_[towerId];
}

std::vector<const TowerData*> DataTower::GetTowerDatasByRarityLevel(const std::string& rarityLevel,
                                                                    const std::vector<int>& excluded,
                                                                    const std::function<bool(int)>& isUnlocked) const {
    // A copy, since the entries dropped below must stay in the shared group.
    std::vector<const TowerData*> towers = byRarity_[rarityLevel];
    std::erase_if(towers, [&](const TowerData* tower) {
        // isUnlocked is asked only for "SS" and only for towers not excluded already, so for other
        // rarities it may be empty.
        return std::find(excluded.begin(), excluded.end(), tower->Id) != excluded.end() ||
               (rarityLevel == "SS" && !isUnlocked(tower->Id));
    });
    return towers;
}

std::vector<int> DataTower::GetTowerIdsByElementMaterialId(int elementMaterialId) const {
    std::vector<std::pair<int, int>> found;  // rarity, id
    for (const TowerData& tower : rows_) {
        if (tower.ElementMaterialId == elementMaterialId) found.emplace_back(tower.RarityLevelId, tower.Id);
    }
    // Sorting through reverse iterators puts the greatest first, by rarity and then by id: (3,
    // 12), (4, 5), (3, 20) become (4, 5), (3, 20), (3, 12).
    std::sort(found.rbegin(), found.rend());
    std::vector<int> ids;
    for (const auto& [rarity, id] : found) ids.push_back(id);
    return ids;
}

// Covers towers that are not in use as well, and throws for an unknown id where GetTowerById would
// return null.
const std::map<int, TowerLevelData>& DataTower::GetAllTowerLevelByTowerId(int towerId) const {
    const auto found = levels_.find(towerId);
    if (found == levels_.end()) throw std::runtime_error(fmt::format("Unknown tower id {}", towerId));
    return found->second;
}

const TowerLevelData& DataTower::GetTowerLevelData(int towerId, int level) const {
    const auto& levels = GetAllTowerLevelByTowerId(towerId);
    const auto found = levels.find(level);
    if (found == levels.end()) throw std::runtime_error(fmt::format("Tower {} has no level {}", towerId, level));
    return found->second;
}

// The second of the pair is a reference into the level passed in, so that level has to outlive the
// result; a temporary would leave it dangling.
std::pair<int, const std::vector<int>&> DataTower::GetAdditionalByServerType(const TowerLevelData& level) const {
    if (serverType_ == 2) return {level.AdditionalType4NewServer, level.AdditionalId4NewServer};
    // An unknown type is only logged and then treated like type 1.
    if (serverType_ != 1) engine::Log::Error("未知服务器类型:{} 使用默认大区数据", serverType_);
    return {level.AdditionalType, level.AdditionalId};
}

DataTower::ByLevel<AdditionalAttributeDto> DataTower::GetAllAdditionalById(int towerId) const {
    ByLevel<AdditionalAttributeDto> all;
    const Tower* tower = GetTowerById(towerId);
    if (!tower) return all;
    for (const auto& [number, level] : tower->Levels) {
        const auto [type, ids] = GetAdditionalByServerType(level);
        auto infos = Infos(type, ids);
        // Levels that add nothing get no key, so screens can walk the result without empty
        // entries.
        if (!infos.empty()) all.emplace(number, std::move(infos));
    }
    return all;
}

std::vector<AdditionalAttributeDto> DataTower::GetAllAdditionalByTowerLevel(int towerId, int level) const {
    ByLevel<AdditionalAttributeDto> all = GetAllAdditionalById(towerId);
    // For a level without additions, operator[] makes an empty list, where at() would throw.
    return std::move(all[level]);
}

DataTower::ByLevel<const DRSettingEquipmentAdditionalAttribute*> DataTower::GetAllEquipAdditionalById(
    int towerId) const {
    ByLevel<const DRSettingEquipmentAdditionalAttribute*> all;
    const Tower* tower = GetTowerById(towerId);
    if (!tower) return all;
    for (const auto& [number, level] : tower->Levels) {
        const auto [type, ids] = GetAdditionalByServerType(level);
        // Slime attributes are passed over, since their ids belong to another table. A level whose
        // ids all lack a row still gets a key, with an empty list.
        if (type != AdditionalAttributeDto::Equipment || ids.empty()) continue;
        all.emplace(number, GetData<DataSettingEquipmentAdditionalAttribute>().getEquipAdditionalAttributes(ids));
    }
    return all;
}

std::optional<std::string> DataTower::GetAdditionalVariable(int towerId, int level) const {
    const Tower* tower = GetTowerById(towerId);
    // The level is checked first because at() below throws for one that is missing.
    if (!tower || !tower->Levels.contains(level)) return std::nullopt;
    const auto [type, ids] = GetAdditionalByServerType(tower->Levels.at(level));
    if (type != AdditionalAttributeDto::Slime) return std::nullopt;
    const auto attributes = GetData<DataSettingSlimeAdditionalAttribute>().GetSlimeAdditionalAttributes(ids);
    // Only the first attribute counts, even if the level names several.
    return attributes.empty() ? std::nullopt : std::optional(attributes[0]->Variable);
}

std::vector<int> DataTower::GetUnlockAdditionalById(int towerId, int currentLevel) const {
    std::vector<int> ids;
    for (const auto& [level, attributes] : GetAllEquipAdditionalById(towerId)) {
        // The current level still counts: with entries at 5, 10 and 20, level 10 gives those of 5
        // and 10. Stopping here relies on the levels running upward.
        if (level > currentLevel) break;
        for (const DRSettingEquipmentAdditionalAttribute* attribute : attributes) ids.push_back(attribute->Id);
    }
    return ids;
}

}  // namespace kelvrax
