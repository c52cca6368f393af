#include "ui/rewards/RewardQuality.h"

#include "data/player/equipment/MemberEquipDto.h"
#include "data/player/equipment/MemberInscriptionDto.h"
#include "data/player/equipment/RuneIdConvertDto.h"
#include "data/tables/equipment/DataSettingInscriptionLoader.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

std::string OfEquipment(int qualityId) {
    const auto piece = MemberEquipDto::Sample(qualityId);
    const std::string quality = piece ? piece->EquipmentQuality : "";
    return quality.substr(0, quality.find_first_of("123456789"));  // MYTH2 looks like MYTH
}

std::string OfSlime(int towerId) {
    static const std::map<std::string, std::string> qualities{
        {"B", "GOOD"}, {"A", "RARE"}, {"S", "EPIC"}, {"SS", "LEGEND"}, {"SSS", "MYTH"}};
    const TowerData* slime = GetData<DataTower>().GetTowerData(towerId);
    const auto found = slime ? qualities.find(slime->RarityLevel) : qualities.end();
    return found == qualities.end() ? "" : found->second;
}

}  // namespace

const SettingInscriptionDto* RuneIn(const RewardsDto& reward) {
    if (reward.PropCategory != "Inscription") return nullptr;
    const auto [rune, part] = RuneIdConvertDto::Of(reward.Id());
    return GetData<DataSettingInscriptionLoader>().GetById(rune, static_cast<EquipPartEnum>(part));
}

std::string QualityOf(const RewardsDto& reward) {
    if (reward.PropCategory == "Equip") return OfEquipment(reward.Id());
    if (const auto* rune = RuneIn(reward)) return QualityName(rune->Quality);
    return reward.PropCategory == "Slime" ? OfSlime(reward.Id()) : "";
}

std::string ColorOf(const std::string& quality) {
    static const std::map<std::string, std::string> colors{{"COMMON", "#e7e6e1"}, {"GOOD", "#8caf97"},
                                                           {"RARE", "#acd0ef"},   {"EPIC", "#bd95c3"},
                                                           {"LEGEND", "#f0e19f"}, {"MYTH", "#c18484"}};
    const auto color = colors.find(quality.substr(0, quality.find_first_of("123456789")));
    return color == colors.end() ? "#ffffff" : color->second;
}

const char* LightOf(std::string_view quality) {
    return quality == "MYTH" ? "#ff6a5c" : quality == "EPIC" ? "#b983ff" : "#ffd44a";
}

}  // namespace kelvrax
