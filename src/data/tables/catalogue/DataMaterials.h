// Everything that a player can own by number: currencies, items, shards, chests, packs.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/CatalogueRows.h"

namespace kelvrax {

NAMED_ENUM(MaterialType, Currency, EquipMaterial, Chest, HourCoin, DailyPack, DailyShop, GiftBag, Inscription,
           ArtifactChest, Optional, RelicChest)

using MaterialsData = DRMaterials;

class DataMaterials : public DataBase {
public:
    const MaterialsData* GetMaterial(int id) const { return materials_.GetDataRow(id); }
    const std::vector<const MaterialsData*>& GetMaterialByType(MaterialType type) const {
        return byType_[std::string(rec::NameOf(type))];
    }
    const std::vector<const MaterialsData*>& RemoteMaterials() const {
        return byKeeper_[true];
    }  // the server counts them

private:
    Table<DRMaterials> materials_{*this};
    Groups<&DRMaterials::Type> byType_{materials_};
    Groups<&DRMaterials::FromRemote> byKeeper_{materials_};
};
REGISTER_DATA(DataMaterials);

}  // namespace kelvrax
