// Whatever stands, flies or bursts in a battle, by id; the stage of entities shows it.
#pragma once

#include "data/tables/assets/PooledAsset.h"

namespace kelvrax {

// Joins each entity's row to its asset path and its pool group, and gives the stage of entities
// the groups in use and a lookup by id. An entity's constructor looks its group up in groups_ of
// DataEntity, so the groups must be in place before the entities are built.
struct EntityAsset : PooledAsset {
    explicit EntityAsset(const DREntity& row);
};
using EntityGroupData = PooledGroup;

class DataEntity : public DataBase {
public:
    const EntityAsset* GetEntityData(int id) const { return entities_.Find(id); }
    std::vector<const EntityGroupData*> GetAllEntityGroupData() const {
        return Referred(entities_.All(), &PooledAsset::Group);
    }

private:
    friend struct EntityAsset;
    void OnLoad() override {
        ShowFrom(engine::Stage::Entities(), GetAllEntityGroupData(), [this](int id) { return GetEntityData(id); });
        engine::Stage::Entities().SetLayers(
            {"Ground", "Enemy", "Wall", "Hero", "Projectile", "Effect", "Drop", "Number"});
    }

    Table<DREntity> rows_{*this};
    Table<DREntityGroup> groupRows_{*this};
    Views<DREntityGroup, PooledGroup> groups_{groupRows_};
    Views<DREntity, EntityAsset> entities_{rows_};
};
REGISTER_DATA(DataEntity);

// Stands below the class because it reads groups_, which needs the whole of DataEntity declared.
// An unknown asset or group throws.
inline EntityAsset::EntityAsset(const DREntity& row)
    : PooledAsset{row.Id, row.Name, GetData<DataAssetPath>().GetAssetsPathByAssetsId(row.AssetId),
                  GroupOf(GetData<DataEntity>().groups_.Find(row.EntityGroupId), "EntityGroup", row.EntityGroupId)} {}

}  // namespace kelvrax
