/*
 * Looks up and adds up what the stars of slimes cost and bring, and lists the cores that can be
 * drawn. The id of a star's row is its star level, so a total takes the rows with ids up to the
 * level asked for. The reward type parts the rows into sockets ("Entry") and bonuses ("Bonus").
 * The totals are not cached but added up from the table at each call.
 */
#include "data/tables/heroes/DataSettingSlimeStarUpEntryLoader.h"

#include "data/tables/catalogue/DataRestrictedModule.h"

namespace kelvrax {
namespace {

constexpr int GrievousWound = 1070;  // the talent of cores that may still be shut

}  // namespace

double DataSettingSlimeStarUpEntryLoader::GetBonusOf(const Star& star, const std::string& rarityLevel) {
    // Pointers to members pick the column by the rarity's name; the map is built once, at the
    // first call.
    static const std::map<std::string, double Star::*> columns = {{"B", &Star::BonusB},
                                                                  {"A", &Star::BonusA},
                                                                  {"S", &Star::BonusS},
                                                                  {"SS", &Star::BonusSS},
                                                                  {"SSS", &Star::BonusSSS}};
    const auto column = columns.find(rarityLevel);
    // An unknown rarity brings 0, and a negative cell counts as 0, so GetBonus cannot shrink as
    // stars are added.
    return column == columns.end() ? 0 : std::max(0.0, star.*column->second);
}

double DataSettingSlimeStarUpEntryLoader::GetChanceOf(const Star& star, SlimeStarUpEntryQualityEnum quality) {
    constexpr double Star::*columns[] = {&Star::EntryCommon, &Star::EntryGood,   &Star::EntryRare,
                                         &Star::EntryEpic,   &Star::EntryLegend, &Star::EntryMyth};
    // Qualities count from 1 and the array from 0: Common reads the first column, Myth, which is
    // 6, the last. The caller has to pass one of the six, as the index is not checked.
    return std::max(0.0, star.*columns[static_cast<int>(quality) - 1]);
}

const DRSettingSlimeStarUpConfig* DataSettingSlimeStarUpEntryLoader::GetSettingSlimeStarUpConfigDto(
    std::string_view rewardType, int socketId) const {
    // Should two rows share type and socket, the first in the table counts.
    for (const Star& star : stars_)
        if (star.RewardType == rewardType && star.SocketId == socketId) return &star;
    return nullptr;
}

std::vector<const DRSettingSlimeStarUpConfig*> DataSettingSlimeStarUpEntryLoader::GetSettingSlimeStarUpConfigDtos(
    std::string_view rewardType) const {
    std::vector<const Star*> stars;
    for (const Star& star : stars_)
        if (star.RewardType == rewardType) stars.push_back(&star);
    return stars;
}

int DataSettingSlimeStarUpEntryLoader::GetMaxStarLevel() const {
    int highest = 0;
    // This is the highest id and not the number of rows; an empty table gives 0.
    for (const Star& star : stars_) highest = std::max(highest, star.Id);
    return highest;
}

std::vector<const DRSettingSlimeStarUpEntry*> DataSettingSlimeStarUpEntryLoader::GetSettingSlimeStarUpEntryDtos(
    SlimeStarUpEntryQualityEnum quality) const {
    // Asked at each draw, so a change of the release needs no new load.
    const bool withWounds = GetData<DataRestrictedModule>().IsRelease("GrievousWound");
    std::vector<const Core*> drawn;
    for (const Core& core : entries_)
        if (core.Quality == rec::NameOf(quality) && (withWounds || core.TalentId != GrievousWound))
            drawn.push_back(&core);
    return drawn;
}

int DataSettingSlimeStarUpEntryLoader::GetSlimeStarUpUsedFragmentNum(int starLevel) const {
    int shards = 0;
    // With costs of 10, 20 and 30 for stars 1 to 3, level 2 gives 30. A level below the first star
    // gives 0.
    for (const auto& star : stars_)
        if (star.Id <= starLevel) shards += star.SlimeCost;
    return shards;
}

std::set<int> DataSettingSlimeStarUpEntryLoader::GetSlimeStarUpEntrySocketIds(int starLevel) const {
    std::set<int> sockets;
    // The set keeps a socket once, even if several stars name it.
    for (const auto& star : stars_)
        if (star.Id <= starLevel && star.RewardType == "Entry") sockets.insert(star.SocketId);
    return sockets;
}

double DataSettingSlimeStarUpEntryLoader::GetBonus(const std::string& rarityLevel, int starLevel) const {
    double bonus = 0;
    for (const auto& star : stars_)
        if (star.Id <= starLevel && star.RewardType == "Bonus") bonus += GetBonusOf(star, rarityLevel);
    return bonus;
}

}  // namespace kelvrax
