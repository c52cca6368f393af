#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardsDto.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

std::string NameOf(const RewardsDto& reward) {
    std::string name;
    if (reward.PropCategory == "Material") name = AppMetricaDataManager::getPropNameStr(reward.Id());
    if (reward.PropCategory == "Equip") name = AppMetricaDataManager::getEquipNameStrByQuality(reward.Id());
    if (!name.empty()) return StringUtility::CamelCaseSpaceToSnakeCase(name);
    name = reward.PropCategory.empty() ? "item" : reward.PropCategory;
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name + "_" + reward.PropCode;
}

}  // namespace

std::string MaterialDataManager::GetRewardStr(const std::vector<RewardsDto>& rewards) {
    std::vector<std::pair<std::string, std::int64_t>> counts;  // in the order of the rewards
    for (const RewardsDto& reward : rewards) {
        const std::string name = NameOf(reward);
        const auto known = std::ranges::find(counts, name, &std::pair<std::string, std::int64_t>::first);
        if (known == counts.end())
            counts.emplace_back(name, reward.GetCount());
        else
            known->second += reward.GetCount();
    }
    std::string text;
    for (const auto& [name, count] : counts) text += fmt::format("{}{}:{}", text.empty() ? "" : "/", name, count);
    return text;
}

}  // namespace kelvrax
