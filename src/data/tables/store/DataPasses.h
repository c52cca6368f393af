// The layers of the battle passes of old files: the ultimate pass by groups, and the two tables of the older one. Who
// plays now gets passes from the server.
#pragma once

#include <map>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/PassRows.h"

namespace kelvrax {

class DataSettingPassUltimate : public DataBase {
public:
    using Layers = std::map<int, const DRSettingPassUltimate*>;  // by their number
    const std::map<int, Layers>& FindAll() const { return groups_; }
    const Layers* FindPassUltimatePassGroupId(int group) const {  // none: it has no layers
        const auto found = groups_.find(group);
        return found == groups_.end() ? nullptr : &found->second;
    }

private:
    void OnLoad() override;
    void OnUnload() override { groups_.clear(); }

    Table<DRSettingPassUltimate> rows_{*this};
    std::map<int, Layers> groups_;
};
REGISTER_DATA(DataSettingPassUltimate);

class DataSettingPassGroupConfig : public DataBase {
public:
    const std::vector<DRSettingPassGroupConfig>& FindAll() const { return groups_.GetAllDataRows(); }
    const DRSettingPassGroupConfig* FindSettingPassConfigByIndex(int id) const { return groups_.GetDataRow(id); }

private:
    Table<DRSettingPassGroupConfig> groups_{*this};
};
REGISTER_DATA(DataSettingPassGroupConfig);

// The levels of the older pass, in two generations.
class PassLevelData : public DataBase {
public:
    const std::vector<DRSettingPass3>& FindAll() const { return levels_.GetAllDataRows(); }
    const DRSettingPass3* FindOneByIndex(int index) const { return byIndex_.Find(index); }

protected:
    explicit PassLevelData(std::string table) : levels_(*this, std::move(table)) {}

private:
    Table<DRSettingPass3> levels_;
    Index<&DRSettingPass3::Index> byIndex_{levels_};
};

class DataSettingPass3 : public PassLevelData {
public:
    DataSettingPass3() : PassLevelData("SettingPass3") {}
};
REGISTER_DATA(DataSettingPass3);

class DataSettingPass4 : public PassLevelData {
public:
    DataSettingPass4() : PassLevelData("SettingPass4") {}
};
REGISTER_DATA(DataSettingPass4);

}  // namespace kelvrax
