// What a node of the guild's talent tree says, in the texts that the server sends, and what the tables add to it.
#pragma once

#include <optional>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/GuildRows.h"
#include "net/guild/GuildWarApi.h"

namespace kelvrax {

namespace GuildConfigTalentInfoHelper {

struct Cost {
    int materialId = 0;
    std::int64_t count = 0;
    bool IsValid() const { return materialId > 0 && count > 0; }
};
Cost TryParseConsumeMaterial(const std::string& text);  // "50303&500"
std::optional<int> GetFirstIntOrNull(const std::string& text);
std::optional<double> GetVariableAsDoubleOrNull(const std::string& text);

}  // namespace GuildConfigTalentInfoHelper

struct GuildWarTalentTreeAdditionalConfig {  // how a node looks, and what it is worth unless the season says so
    enum : int { Attribute, Mechanic };

    int AdditionalAttributeId = 0, AdditionalType = Attribute;
    std::string Name, Describe, IconName;
    int TalentId = 0;  // these three of an attribute
    std::string TalentAddType;
    double DefaultAttribute = 0;
    std::string DefaultVariable;  // of a mechanic
};

class DataSettingGuildWarTalentTree : public DataBase {
public:
    const DRSettingGuildWarTalentTree4Talent* GetTalent(int id) const { return talents_.GetDataRow(id); }
    const DRSettingGuildWarTalentTree4Mechanics* GetMechanics(int id) const { return mechanics_.GetDataRow(id); }
    std::optional<GuildWarTalentTreeAdditionalConfig> TryGetAdditionalConfig(int type, int id) const;
    std::optional<GuildWarTalentTreeAdditionalConfig> ConfigOf(const GuildConfigTalentInfo& node) const;

private:
    Table<DRSettingGuildWarTalentTree4Talent> talents_{*this};
    Table<DRSettingGuildWarTalentTree4Mechanics> mechanics_{*this};
};
REGISTER_DATA(DataSettingGuildWarTalentTree);

}  // namespace kelvrax
