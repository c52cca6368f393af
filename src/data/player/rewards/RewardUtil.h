// Rewards as tables and servers write them: "1002&500#4004&3" is 500 coins and 3 fire stones. An item is id & count,
// then perhaps a category, or any category and the chance in percent that it is there at all. Categories that nobody
// knows are materials.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/player/AppMetricaDataDto.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/equipment/EquipEnums.h"

namespace kelvrax {

struct DRSettingEquipmentQuality;

class RewardUtil {
public:
    // With icons, sorted for the player. Throws when an item isn't readable, or names a piece, slime or rune that
    // doesn't exist.
    static std::vector<RewardsDto> Read(std::string_view taskReward, bool needSort = true, bool randomOnce = false);
    static RewardsDto GetMaterialReward(int materialId, std::int64_t num);

    // Just ids and counts; items that can't be read are logged and skipped.
    static std::optional<std::pair<int, int>> ParseReward(std::string_view reward);
    static std::vector<std::pair<int, int>> ParseRewards(std::string_view rewards);

    static std::string ToConfigStr(const std::vector<RewardsDto>& rewards);
    static std::string CoverRewardStr(const std::vector<RewardsDto>& rewards) { return ToConfigStr(rewards); }
    static std::vector<RewardsDto> MergeRewards(
        const std::vector<RewardsDto>& rewards);  // one entry for each thing; runes stay apart
    static void Sort(std::vector<RewardsDto>& rewards);

    // ---- what rewards that name only a kind turn into. Nothing is given; the fixed draws go on where they were.

    static std::map<int, int> FindRandMaterial(int randomNum);  // for equipment; counts by material
    static std::string FindOneRandMaterialPropCode();           // one of them, for an offer; a new one each time
    static std::vector<RewardsDto> RandomStone(int randomNum, const std::string& seqId = "1");
    static const DRSettingEquipmentQuality& FindRandomEquipByMaterialId(int materialId);
    // What a box of random equipment can hold. No quality: the material is no such box.
    static std::optional<EquipmentQualityEnum> GetEquipmentQualityEnum(int materialId);
    static EquipSuperEnum GetEquipSuperEnum(int materialId);
    // Shards of any slimes of a rarity.
    static std::vector<RewardsDto> ConvertRandomSlimeFragment(const std::string& rarityLevel, int randomNum,
                                                              const std::string& randomKey);
    // The random shards of a list, and those that the player chooses (0: none) as shards of slimes. `All`: with
    // everything else of the list.
    static std::vector<RewardsDto> ConvertRandomOrChooseSlimeFragment(const std::vector<RewardsDto>& rewards,
                                                                      int chooseTowerId, const std::string& randomKey);
    static std::vector<RewardsDto> ConvertRandomOrChooseSlimeFragmentAll(const std::vector<RewardsDto>& rewards,
                                                                         int chooseTowerId,
                                                                         const std::string& randomKey);
    static std::vector<int> GetExcludeShardSlimeIds();  // slimes whose shards nobody draws
    static std::vector<RewardsDto> ExpandGiftMaterialRewards(const std::vector<RewardsDto>& rewards);  // gift boxes
    // The relics of a summoning, each behind the blessing that it brought. Only to be shown.
    static std::vector<RewardsDto> BuildRelicSummonRewardsWithBless(const std::vector<int>& addBless,
                                                                    const std::vector<RewardsDto>& rewards);
    // The same as Read, with copies of slimes as the shards that the player will get for them.
    static std::vector<RewardsDto> CoverRewardCheckSlime(std::string_view taskReward);

    // Gives them to the player, all or none, and returns what to show. With money or records of the caller's: see
    // Grant.
    static std::vector<RewardsDto> ReviceReward(std::vector<RewardsDto> rewards, const AppMetricaDataDto& metrica,
                                                const std::string& uniqCode = "");
    static std::vector<RewardsDto> ReviceReward(std::string_view rewards, const AppMetricaDataDto& metrica,
                                                const std::string& uniqCode = "") {
        return ReviceReward(Read(rewards), metrica, uniqCode);
    }

    // A refund, all or nothing. Returns what the player no longer had, with the counts that are missing.
    static std::vector<RewardsDto> ReduceReward(std::vector<RewardsDto> rewards, const AppMetricaDataDto& metrica,
                                                const std::string& uniqCode = "");

    // The server applies what it is told once for each code. "daily.box" gives "daily.box.1", then "daily.box.2" ...
    static std::string GetUniqCode(const std::string& key);
    // After an older copy of the player's file, or a new one, has taken its place: its counters begin again where the
    // server has been already, so codes get a mark of their own from now on.
    static void MarkRestored();
    // Gives those without a code this one, with a number behind it from the second of the same thing on.
    static void AssignUniqCode(std::vector<RewardsDto>& rewards, const std::string& uniqCode);
};

}  // namespace kelvrax
