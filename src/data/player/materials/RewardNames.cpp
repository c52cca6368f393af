/*
 * Turns rewards and the contents of the bag into short texts of the form name:count, joined by
 * slashes. Both ways collect into Counts, where equal names are added up, and Text writes the
 * result.
 */
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

// Without a known name the category in small letters and the code stand in: "Equip" with code 12
// gives equip_12, an empty category item_12.
std::string NameOf(const RewardsDto& reward) {
    std::string name;
    if (reward.PropCategory == "Material") name = AppMetricaDataManager::getPropNameStr(reward.Id());
    if (reward.PropCategory == "Equip") name = AppMetricaDataManager::getEquipNameStrByQuality(reward.Id());
    if (!name.empty()) return StringUtility::CamelCaseSpaceToSnakeCase(name);
    name = reward.PropCategory.empty() ? "item" : reward.PropCategory;
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name + "_" + reward.PropCode;
}

using Counts = std::vector<std::pair<std::string, std::int64_t>>;  // in the order in which names came first

// Searches from the front instead of using a map, which would lose the order. The entries a 2, b
// 1, a 3 become a:5/b:1.
void Add(Counts& counts, const std::string& name, std::int64_t count) {
    const auto known = std::ranges::find(counts, name, &Counts::value_type::first);
    if (known == counts.end())
        counts.emplace_back(name, count);
    else
        known->second += count;
}

std::string Text(const Counts& counts) {
    std::string text;
    for (const auto& [name, count] : counts) text += fmt::format("{}{}:{}", text.empty() ? "" : "/", name, count);
    return text;
}

}  // namespace

std::string MaterialDataManager::GetRewardStr(const std::vector<RewardsDto>& rewards) {
    Counts counts;
    for (const RewardsDto& reward : rewards) Add(counts, NameOf(reward), reward.GetCount());
    return Text(counts);
}

std::string MaterialDataManager::getBackPack() {
    using namespace EnumMaterial;
    Counts counts;
    for (const auto& [material, count] : GetAllMaterials()) {
        const MaterialsData* row = GetData<DataMaterials>().GetMaterial(material);
        if (!row || row->PackAssetId == "1" || count < 1) continue;
        // Both kinds get the same name, so Add joins them: 3 of BossTicket and 2 of
        // BossTicketDayRefresh are written as 5.
        const int shown = material == BossTicketDayRefresh ? BossTicket : material;  // tickets are counted as one
        Add(counts, AppMetricaDataManager::getPropNameStr(shown), count);
    }
    return Text(counts);
}

}  // namespace kelvrax
