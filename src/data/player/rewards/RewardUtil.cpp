/*
 * Reads rewards from the text of tables and servers, writes them back, merges and sorts them, and
 * gives or takes them as a whole. In the text, '#' parts the items and '&' the fields of one. What
 * a reward looks like and how it is given or taken back is left to its RewardKind. Giving goes
 * through a Grant and taking back through a transaction of its own, both with codes by which the
 * server knows repeats.
 */
#include "data/player/rewards/RewardUtil.h"

#include <charconv>

#include "data/EnumMaterial.h"
#include "data/player/Value.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardKind.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/TextParts.h"
#include "framework/storage/DBComponent.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

// Part of each code that GetUniqCode makes, once it is set.
const Value<std::string> RestoreMark{"archive.restore.mark"};

// Gives at least one part, an empty one for empty text, so callers may look at the first without
// asking. The parts point into the text and are valid only as long as it is.
std::vector<std::string_view> Split(std::string_view text, char at) {
    std::vector<std::string_view> parts;
    for (std::size_t end; (end = text.find(at)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

template <class T = int>
std::optional<T> Number(std::string_view text) {
    T number = 0;
    return rec::SetText(rec::TypeOf<T>(), &number, text) ? std::optional(number) : std::nullopt;
}

// For text that must be a number: the error names the whole item, which is easier to find in a
// table than the bad field.
template <class T = int>
T NumberOf(std::string_view text, std::string_view item) {
    const auto number = Number<T>(text);
    if (!number) throw std::invalid_argument(fmt::format("'{}' is no reward", item));
    return *number;
}

int Renamed(int material) {  // ids that old tables and servers still write
    using namespace EnumMaterial;
    switch (material) {
        case HeartofCrystalOld:
            return HeartofCrystal;
        case WaterOfSacrificeOld:
            return WaterOfSacrifice;
        case EmeraldWaterEssenceOld:
            return EmeraldWaterEssence;
        case TearOfTheGoddessOld:
            return TearOfTheGoddess;
        case LeaguePointOld:
            return LeaguePoint;
        default:
            return material;
    }
}

// A server may name things that only a newer version of the game has: the others in the list can still be shown. Giving
// them fails.
void CompleteToShow(RewardsDto& reward) {
    // Only these three categories may lack their entry, and the reward then keeps the icon and
    // place it had. For others the error goes on to the caller.
    try {
        RewardKind::Of(reward).Complete(reward);
    } catch (const std::invalid_argument& error) {
        const std::string& category = reward.PropCategory;
        if (category != "Material" && category != "Artifact" && category != "Relic") throw;
        engine::Log::Exception("A reward is shown without its picture", error);
    }
}

}  // namespace

// An item is id and count, then optionally a category as the third field: "7&3" is three of
// material 7, "20&1&Equip" one piece of equipment. Four fields mean a material with a chance at
// the end. An item that can't be read throws, so one bad item fails the whole list; blank text is
// an empty list.
std::vector<RewardsDto> RewardUtil::Read(std::string_view taskReward, bool needSort, bool randomOnce) {
    std::vector<RewardsDto> rewards;
    if (engine::Trimmed(taskReward).empty()) return rewards;
    for (const std::string_view item : Split(taskReward, '#')) {
        const auto fields = Split(item, '&');
        if (fields.size() < 2) throw std::invalid_argument(fmt::format("'{}' is no reward", item));
        RewardsDto reward;
        reward.PropCode = fields[0];
        // The id must be a number for other categories too, although only materials use the number
        // itself, to swap old ids for new ones.
        const int id = NumberOf(fields[0], item);
        reward.SetCount(NumberOf<std::int64_t>(fields[1], item));
        reward.RandomOnce = randomOnce;
        const bool hasCategory = fields.size() == 3 && fields[2] != "Material";
        if (hasCategory)
            reward.PropCategory = fields[2];
        else
            reward.PropCode = std::to_string(Renamed(id));
        // A category that nobody takes is read as a material, with its id left as written.
        if (!RewardKind::Find(reward)) reward.PropCategory = "Material";
        // The chance is in percent and drawn at each reading: with 30, the item stays when the
        // draw is below 30. Two readings of one text can therefore differ, so keep the result if
        // it must stay the same.
        if (fields.size() == 4 && engine::Random::Range(0, 100) >= NumberOf(fields[3], item)) continue;
        CompleteToShow(reward);
        rewards.push_back(std::move(reward));
    }
    if (needSort) Sort(rewards);
    return rewards;
}

// Throws when there is no such material, unlike Read, which lets it through to be shown.
RewardsDto RewardUtil::GetMaterialReward(int materialId, std::int64_t num) {
    RewardsDto reward;
    reward.PropCode = std::to_string(materialId);
    reward.SetCount(num);
    RewardKind::Of(reward).Complete(reward);
    return reward;
}

// Looks at the first two fields only: "7&3&Equip" gives 7 and 3. Old ids are not swapped for new
// ones here.
std::optional<std::pair<int, int>> RewardUtil::ParseReward(std::string_view reward) {
    const auto fields = Split(reward, '&');
    const auto id = Number(fields[0]);
    const auto count = fields.size() > 1 ? Number(fields[1]) : std::nullopt;
    if (!id || !count) return std::nullopt;
    return std::pair(*id, *count);
}

// More lenient than Read: a bad item is logged and left out, and the rest still counts.
std::vector<std::pair<int, int>> RewardUtil::ParseRewards(std::string_view rewards) {
    std::vector<std::pair<int, int>> parsed;
    for (const std::string_view item : Split(rewards, '#')) {
        if (item.empty()) continue;
        if (const auto reward = ParseReward(item))
            parsed.push_back(*reward);
        else
            engine::Log::Warning("奖励字符串格式错误: {}", item);
    }
    return parsed;
}

// The category is written for materials too, so an item has three fields and Read can take it
// back: "7&3&Material#20&1&Equip". Codes and icons are not kept.
std::string RewardUtil::ToConfigStr(const std::vector<RewardsDto>& rewards) {
    std::string text;
    for (const RewardsDto& reward : rewards) {
        text +=
            fmt::format("{}{}&{}&{}", text.empty() ? "" : "#", reward.PropCode, reward.GetCount(), reward.PropCategory);
    }
    return text;
}

// Counts of the same category and code are added up in the first of them, which keeps its other
// fields, its UniqCode among them. Inscriptions stay apart even when their codes are equal.
std::vector<RewardsDto> RewardUtil::MergeRewards(const std::vector<RewardsDto>& rewards) {
    std::vector<RewardsDto> merged;
    for (const RewardsDto& reward : rewards) {
        const auto same = std::ranges::find_if(merged, [&](const RewardsDto& other) {
            return reward.PropCategory != "Inscription" && other.PropCategory == reward.PropCategory &&
                   other.PropCode == reward.PropCode;
        });
        if (same == merged.end())
            merged.push_back(reward);
        else
            same->SetCount(same->GetCount() + reward.GetCount());
    }
    Sort(merged);
    return merged;
}

void RewardUtil::Sort(std::vector<RewardsDto>& rewards) {
    // Stable, so rewards with the same number keep the order in which they came.
    std::ranges::stable_sort(rewards, {}, &RewardsDto::SequenceNumber);
}

// Puts each blessing right before the reward at the same place: points 5 and 3 with rewards A, B,
// C show as 5, A, 3, B, C. Points beyond the last reward are not shown.
std::vector<RewardsDto> RewardUtil::BuildRelicSummonRewardsWithBless(const std::vector<int>& addBless,
                                                                     const std::vector<RewardsDto>& rewards) {
    constexpr int BlessingIcon = 14619;
    std::vector<RewardsDto> shown;
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        if (i < addBless.size()) {
            RewardsDto& blessing = shown.emplace_back();
            blessing.PropCode = "0";  // no material: points of the event
            blessing.SetCount(addBless[i]);
            blessing.Resources = BlessingIcon;
        }
        shown.push_back(rewards[i]);
    }
    return shown;
}

std::vector<RewardsDto> RewardUtil::ReviceReward(std::vector<RewardsDto> rewards, const AppMetricaDataDto& metrica,
                                                 const std::string& uniqCode) {
    Grant grant(metrica, uniqCode);
    grant.Add(std::move(rewards));
    return grant.Commit();
}

std::vector<RewardsDto> RewardUtil::ReduceReward(std::vector<RewardsDto> rewards, const AppMetricaDataDto& metrica,
                                                 const std::string& uniqCode) {
    // Under the code that a reward was given with, the server would take its refund for a repeat.
    for (RewardsDto& reward : rewards)
        if (!reward.UniqCode.empty()) reward.UniqCode = "refund." + reward.UniqCode;
    // Fills in only the codes that are still empty. A uniqCode from the caller gets no prefix, so
    // it has to differ from the one that the rewards were given with.
    AssignUniqCode(rewards, uniqCode.empty() ? "refund." + NumberUtil::getUUID() : uniqCode);

    std::vector<RewardsDto> missing;
    // One transaction for the whole list, as a reward that nobody can give throws, and those
    // before it must not stay taken.
    DBComponent::Transaction([&] {
        for (const RewardsDto& reward : rewards) {
            const std::int64_t count = RewardKind::Of(reward).TakeBack(reward, metrica);
            // A copy of the reward, with only the part that the player no longer had.
            if (count > 0) missing.emplace_back(reward).SetCount(count);
        }
    });
    return missing;
}

// The counter is kept for each key: the fifth call might give "shop.4", or "shop.4.x9" with the
// mark "x9". The mark keeps codes apart even when a counter comes to the same number again.
std::string RewardUtil::GetUniqCode(const std::string& key) {
    const int count = KeyValueDataManager::GetAndIncrease(key);
    const std::string mark = RestoreMark.Get();
    return fmt::format("{}.{}{}{}", key, count, mark.empty() ? "" : ".", mark);
}

// A new mark takes the place of the last one and changes the further codes of all keys at once.
void RewardUtil::MarkRestored() {
    RestoreMark.Set(NumberUtil::GenShortUuid());
}

// Numbers repeats of one category and code: with "q", two of material 7 and one of 8 get "q",
// "q.2" and "q". Rewards that have a code keep it and are not counted. An empty uniqCode changes
// nothing, and GrantScope then makes codes up for materials.
void RewardUtil::AssignUniqCode(std::vector<RewardsDto>& rewards, const std::string& uniqCode) {
    if (uniqCode.empty()) return;
    std::map<std::string, int> counts;
    for (RewardsDto& reward : rewards) {
        if (!reward.UniqCode.empty()) continue;
        const int count = ++counts[reward.PropCategory + "." + reward.PropCode];
        reward.UniqCode = count == 1 ? uniqCode : fmt::format("{}.{}", uniqCode, count);
    }
}

}  // namespace kelvrax
