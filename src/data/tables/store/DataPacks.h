// The packs that bring a slime, those for newcomers, and those for the slime town.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/PackRows.h"

namespace kelvrax {

// Finds packs by name through an index over its own table.
class IceSlimeSpecialPackageData : public DataBase {
public:
    const DRSettingIceSlimeSpecialPackage* FindByName(const std::string& name) const { return byName_.Find(name); }

private:
    Table<DRSettingIceSlimeSpecialPackage> packs_{*this};
    // Built from packs_, so it has to be declared after it: members are initialized in the order
    // of declaration.
    Index<&DRSettingIceSlimeSpecialPackage::Name> byName_{packs_};
};
REGISTER_DATA(IceSlimeSpecialPackageData);

class NewbiePackData : public DataBase {
public:
    // Refers to the text inside the day's row, without a copy, so it is good only as long as that
    // row.
    const std::string& RewardsOf(int day) const { return days_.GetDataRow(day)->Rewards; }  // counted from 1

private:
    Table<DRSettingNewbiePack> days_{*this};
};
REGISTER_DATA(NewbiePackData);

class SlimeTownPackData : public DataBase {
public:
    const DRSettingSlimeTownPack* FindByName(const std::string& name) const { return byName_.Find(name); }

private:
    Table<DRSettingSlimeTownPack> packs_{*this};
    // Needs packs_ to be constructed first, hence the order.
    Index<&DRSettingSlimeTownPack::Name> byName_{packs_};
};
REGISTER_DATA(SlimeTownPackData);

}  // namespace kelvrax
