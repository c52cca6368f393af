// The packs that bring a slime, and those for the slime town.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/PackRows.h"

namespace kelvrax {

class IceSlimeSpecialPackageData : public DataBase {
public:
    const DRSettingIceSlimeSpecialPackage* FindByName(const std::string& name) const { return byName_.Find(name); }

private:
    Table<DRSettingIceSlimeSpecialPackage> packs_{*this};
    Index<&DRSettingIceSlimeSpecialPackage::Name> byName_{packs_};
};
REGISTER_DATA(IceSlimeSpecialPackageData);

class SlimeTownPackData : public DataBase {
public:
    const DRSettingSlimeTownPack* FindByName(const std::string& name) const { return byName_.Find(name); }

private:
    Table<DRSettingSlimeTownPack> packs_{*this};
    Index<&DRSettingSlimeTownPack::Name> byName_{packs_};
};
REGISTER_DATA(SlimeTownPackData);

}  // namespace kelvrax
