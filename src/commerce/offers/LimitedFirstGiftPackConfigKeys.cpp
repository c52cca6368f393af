/*
 * Reads the config of the welcome pack, from the remote configuration or from the snapshot kept
 * for the player's cycle, and judges whether it can be used. A remote config has to pass
 * ValidateConfig with tiers, stage, multiples and client version. The snapshot only has to pass
 * IsWhole, so a cycle once begun isn't ended by a higher minimum version. Both go through
 * ReadConfig, where blank, unreadable or refused text alike becomes an empty optional, and parsed
 * texts are kept so that frequent questions stay cheap.
 */
#include "commerce/offers/LimitedFirstGiftPackConfigKeys.h"

#include <charconv>
#include <map>

#include "data/player/Value.h"
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "engine/device/Device.h"
#include "engine/record/Json.h"
#include "net/RemoteConfiguration.h"

namespace kelvrax {
namespace {

using Config = LimitedFirstGiftPackRewardsConfig;
const Value<std::string> CycleConfig{"limited.first.gift.cycle.config"};  // JSON

// An empty text means either that no remote configuration is there yet or that it has no such
// entry.
std::string RemoteText() {
    const auto& composite = RemoteConfiguration::Instance().composite;
    if (!composite) return "";
    const auto entry =
        std::ranges::find(composite->gameConfigs, "LimitedFirstGiftPackCNS", &RemoteGameConfigKv::configKey);
    return entry == composite->gameConfigs.end() ? "" : entry->configValue;
}

// The home asks each second what is on offer, and what the player has begun.
const Config& ReadOnce(const std::string& text) {
    // One entry for each different text. A std::map doesn't move its entries when others are
    // added, so the reference handed out stays good. A text that can't be parsed throws before
    // anything is stored, and is tried again the next time.
    static std::map<std::string, Config> known;
    const auto found = known.find(text);
    return found != known.end() ? found->second : known.emplace(text, rec::FromJson<Config>(text)).first->second;
}

std::optional<Config> ReadConfig(const std::string& text, bool (*isValid)(const Config&)) {
    if (engine::Trimmed(text).empty()) return {};
    try {
        const Config& config = ReadOnce(text);
        // Only the parsing is remembered. The test runs on every call, so the same text can be
        // refused under one test and accepted under another, and the caller gets a copy.
        if (isValid(config)) return config;
    } catch (const std::exception& error) {
        engine::Log::Warning("Parse LimitedFirstGiftPackCNS failed: {}", error.what());
    }
    return {};
}

// At most four numbers; none: it is no version.
std::optional<std::array<int, 4>> ReadVersion(std::string_view text) {
    // Parts that aren't given stay 0, so "1.2" equals "1.2.0". A fifth number, an empty part as in
    // "1..2", a dot at the end or a letter make the whole text invalid.
    std::array<int, 4> version{};
    std::size_t part = 0;
    for (const char* at = text.data(); part < version.size(); ++part) {
        const auto [end, error] = std::from_chars(at, text.data() + text.size(), version[part]);
        if (error != std::errc() || version[part] < 0) return {};
        // Must come before the look at *end, which would otherwise read past the end of the text.
        if (end == text.data() + text.size()) return version;
        if (*end != '.') return {};
        at = end + 1;
    }
    return {};
}

// A reward counts if the table of its kind has a row for its id; an unknown kind is refused.
bool IsGift(const RewardsDto& reward) {
    const int id = reward.Id();
    const std::string& kind = reward.PropCategory;
    if (kind == "Material") return GetData<DataMaterials>().GetMaterial(id);
    if (kind == "Equip") return GetData<DataSettingEquipmentQuality>().FindDtoById(id);
    if (kind == "Artifact") return GetData<DataArtifactLoader>().GetArtifactBaseInfoById(id);
    if (kind == "Relic") return GetData<DataRelicLoader>().GetRelicBaseConfigById(id);
    return kind == "Slime" && GetData<DataTower>().GetTowerData(id);
}

std::vector<RewardsDto> ReadTier(const std::string& text) {
    return RewardUtil::ExpandGiftMaterialRewards(RewardUtil::Read(text));
}
bool ValidateTierRewardString(const std::string& text) {
    const auto rewards = engine::Trimmed(text).empty() ? std::vector<RewardsDto>() : ReadTier(text);
    // The test for empty is needed, since all_of is true for an empty list. A single unknown
    // reward refuses the whole tier.
    return !rewards.empty() && std::ranges::all_of(rewards, IsGift);
}

// Of materials only shards, and what stands for a piece of one's choice.
bool IsSupportedDisplayReward(const RewardsDto& reward) {
    // Past this line the reward is a material known to the table, so the next line can use its row
    // without a test.
    if (reward.PropCategory != "Material" || !IsGift(reward)) return IsGift(reward);
    const std::string& type = GetData<DataMaterials>().GetMaterial(reward.Id())->Type;
    if (type == "SlimeFragment" || type == "ArtifactFragment") return true;
    const auto options = OptionalRewardBuilder::BuildOptionalChooseList(reward.Id());
    static constexpr std::string_view shown[] = {"Equip", "Artifact", "Relic"};
    // The first option speaks for all of them: its kind decides whether the choice can be shown.
    return type == "Optional" && !options.empty() &&
           std::ranges::find(shown, options.front().PropCategory) != std::end(shown);
}

std::optional<RewardsDto> ParseSingleDisplayReward(const std::string& text) {
    const auto rewards = engine::Trimmed(text).empty() ? std::vector<RewardsDto>() : ReadTier(text);
    // Counted after ReadTier has expanded the text, so one entry that turns into several rewards
    // is refused as well.
    if (rewards.size() != 1 || !IsSupportedDisplayReward(rewards.front())) return {};
    return rewards.front();
}

bool HasStage(const Config& config) {
    const bool isKnown = config.topRank >= 0 && config.topRank <= static_cast<int>(LimitedFirstGiftPackTopRank::SS);
    const auto top = ParseSingleDisplayReward(config.topReward);
    // Either is enough: a reward that can be shown, or a slime known by slimeTowerId.
    return isKnown && (top || GetData<DataTower>().GetTowerData(config.slimeTowerId));
}

bool IsWhole(const Config& config) {  // it was valid when it was kept
    return !config.tier1.empty() && !config.tier2.empty() && !config.tier3.empty() && HasStage(config);
}

}  // namespace

std::optional<Config> LimitedFirstGiftPackConfigKeys::TryGetRemoteConfig() {
    return ReadConfig(RemoteText(), ValidateConfig);
}

// Judges the version apart from the rest, so a config with, say, a bad tier doesn't fail here. No
// text at all forbids nothing and gives true, while text that can't be read gives false.
bool LimitedFirstGiftPackConfigKeys::IsClientVersionAllowed() {
    const std::string text = RemoteText();
    if (engine::Trimmed(text).empty()) return true;
    const auto config = ReadConfig(text, [](const Config&) { return true; });
    return config && IsClientVersionAllowed(engine::Device::Version(), config->minClientVersion);
}

bool LimitedFirstGiftPackConfigKeys::IsClientVersionAllowed(std::string_view version, std::string_view minVersion) {
    const auto least = engine::Trimmed(minVersion);
    if (least.empty()) return true;
    const auto own = ReadVersion(engine::Trimmed(version)), needed = ReadVersion(least);
    // Compared number by number from the left, so 1.10 passes a minimum of 1.9, which it wouldn't
    // as text. If either version can't be read, the answer is no.
    return own && needed && *own >= *needed;
}

std::optional<Config> LimitedFirstGiftPackConfigKeys::TryGetCycleConfig() {
    return ReadConfig(CycleConfig.Get(), IsWhole);
}
// Nothing is tested on the way in, and reading it back asks only for IsWhole. The caller has to
// hand over a config that has passed ValidateConfig.
void LimitedFirstGiftPackConfigKeys::SaveCycleConfigSnapshot(const Config& config) {
    CycleConfig.Set(rec::ToJson(config));
}
void LimitedFirstGiftPackConfigKeys::ClearCycleConfigSnapshot() {
    CycleConfig.Remove();
}

std::optional<RewardsDto> LimitedFirstGiftPackConfigKeys::TryGetTopReward() {
    const auto config = TryGetCycleConfig();
    if (!config) return {};
    const TowerData* slime = GetData<DataTower>().GetTowerData(config->slimeTowerId);
    // A config that names only a slime gets one of its shards as top reward. A filled topReward
    // goes first, even if slimeTowerId is set as well.
    if (config->topReward.empty() && slime) return RewardUtil::GetMaterialReward(slime->ShardMaterialId, 1);
    return ParseSingleDisplayReward(config->topReward);
}

bool LimitedFirstGiftPackConfigKeys::ValidateConfig(const Config& config) {
    const int multiples[] = {config.tier1Multiple, config.tier2Multiple, config.tier3Multiple, config.buyAllMultiple};
    // The smallest multiple decides: 3, 5, 0 and 8 are refused because of the 0.
    return HasStage(config) && IsClientVersionAllowed(engine::Device::Version(), config.minClientVersion) &&
           ValidateTierRewardString(config.tier1) && ValidateTierRewardString(config.tier2) &&
           ValidateTierRewardString(config.tier3) && std::ranges::min(multiples) > 0;
}

std::string LimitedFirstGiftPackConfigKeys::BuildBuyAllRewardStr(const Config& config) {
    std::vector<RewardsDto> all;
    // All tiers are put into one list before merging, so that a reward found in two tiers is seen
    // together.
    for (const std::string* tier : {&config.tier1, &config.tier2, &config.tier3})
        std::ranges::move(ReadTier(*tier), std::back_inserter(all));
    return RewardUtil::ToConfigStr(RewardUtil::MergeRewards(all));
}

}  // namespace kelvrax
