#include "data/tables/heroes/DataSettingSlimeStarUpEntryLoader.h"

namespace kelvrax {
namespace {

double BonusOf(const DRSettingSlimeStarUpConfig& star, const std::string& rarity) {
    using Star = DRSettingSlimeStarUpConfig;
    static const std::map<std::string, double Star::*> columns = {{"B", &Star::BonusB},
                                                                  {"A", &Star::BonusA},
                                                                  {"S", &Star::BonusS},
                                                                  {"SS", &Star::BonusSS},
                                                                  {"SSS", &Star::BonusSSS}};
    const auto column = columns.find(rarity);
    return column == columns.end() ? 0 : std::max(0.0, star.*column->second);
}

}  // namespace

int DataSettingSlimeStarUpEntryLoader::GetSlimeStarUpUsedFragmentNum(int starLevel) const {
    int shards = 0;
    for (const auto& star : stars_)
        if (star.Id <= starLevel) shards += star.SlimeCost;
    return shards;
}

std::set<int> DataSettingSlimeStarUpEntryLoader::GetSlimeStarUpEntrySocketIds(int starLevel) const {
    std::set<int> sockets;
    for (const auto& star : stars_)
        if (star.Id <= starLevel && star.RewardType == "Entry") sockets.insert(star.SocketId);
    return sockets;
}

double DataSettingSlimeStarUpEntryLoader::GetBonus(const std::string& rarityLevel, int starLevel) const {
    double bonus = 0;
    for (const auto& star : stars_)
        if (star.Id <= starLevel && star.RewardType == "Bonus") bonus += BonusOf(star, rarityLevel);
    return bonus;
}

}  // namespace kelvrax
