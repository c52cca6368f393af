// Settings that the game server sends with its common configuration: some replace values of the table SettingCommon,
// others belong to a single feature, which reads its own when the event comes.
#pragma once

#include <map>
#include <optional>

#include "data/CommonConfig.h"
#include "data/tables/DataComponent.h"
#include "data/tables/rows/CatalogueRows.h"

namespace kelvrax {

class DataSettingKeyValue : public DataBase {
public:
    void LoadRemoteConfig(const std::vector<RemoteCommonSetting>& settings);
    std::optional<std::string> GetValue(const std::string& key) const;
    std::optional<int> GetIntValue(const std::string& key) const;  // none, too, when it is no number

private:
    Table<DRSettingCommon> rows_{*this};
    Index<&DRSettingCommon::Key> byKey_{rows_, Repeated::FirstCounts};
    std::map<std::string, std::string> remote_;
};
REGISTER_DATA(DataSettingKeyValue);

struct RemoteGameConfigEventArgs {};

class RemoteGameConfigController {
public:
    static void Apply(const std::vector<RemoteGameConfigKv>& gameConfigs);  // all of them; what isn't sent is gone
    static const std::string& Get(const std::string& configKey);            // empty: the server has sent none
};

}  // namespace kelvrax
