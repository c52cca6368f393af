/*
 * Answers for settings that come from the server. DataSettingKeyValue puts the sent values before
 * the rows of its table, and RemoteGameConfigController keeps a separate map for single features.
 * Apply fills that map before it fires its event, so listeners already read the new values.
 */
#include "data/player/RemoteSettings.h"

#include "engine/app/Events.h"

namespace kelvrax {
namespace {

std::map<std::string, std::string> gameConfig;

}  // namespace

void DataSettingKeyValue::LoadRemoteConfig(const std::vector<RemoteCommonSetting>& settings) {
    // Keys that aren't sent this time keep their earlier remote value, unlike in Apply.
    for (const RemoteCommonSetting& setting : settings) remote_.insert_or_assign(setting.key, setting.value);
}

std::optional<std::string> DataSettingKeyValue::GetValue(const std::string& key) const {
    // A remote value wins even when it is empty.
    if (const auto remote = remote_.find(key); remote != remote_.end()) return remote->second;
    const DRSettingCommon* row = byKey_.Find(key);
    return row ? std::optional(row->Value) : std::nullopt;
}

std::optional<int> DataSettingKeyValue::GetIntValue(const std::string& key) const {
    const auto text = GetValue(key);
    int value = 0;
    return text && rec::SetText(rec::TypeOf<int>(), &value, *text) ? std::optional(value) : std::nullopt;
}

void RemoteGameConfigController::Apply(const std::vector<RemoteGameConfigKv>& gameConfigs) {
    gameConfig.clear();
    for (const RemoteGameConfigKv& config : gameConfigs) {
        if (!config.configKey.empty()) gameConfig.insert_or_assign(config.configKey, config.configValue);
    }
    Fire(RemoteGameConfigEventArgs{});
}

const std::string& RemoteGameConfigController::Get(const std::string& configKey) {
    static const std::string none;
    const auto found = gameConfig.find(configKey);
    // The reference is good only until the next Apply, which clears the map.
    return found == gameConfig.end() ? none : found->second;
}

}  // namespace kelvrax
