// What the mini-games have in tables: the steps that points lead to, the gifts of their shops, and the ground at golf.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/GalaRows.h"
#include "data/tables/rows/PackRows.h"
#include "engine/physics/Solid.h"

namespace kelvrax {

class DataIslandPointsReward : public DataBase {
public:
    const auto& FindAll(const std::string& game) const { return games_[game]; }  // lowest first

private:
    Table<DRIslandPointsReward> rows_{*this};
    // The second column is what puts a game's steps in rising order; without it FindAll could not
    // promise the lowest first.
    Groups<&DRIslandPointsReward::MiniGameEnum, &DRIslandPointsReward::TotalCondition> games_{rows_};
};
REGISTER_DATA(DataIslandPointsReward);

class DataMiniGameStoreLoader : public DataBase {
public:
    using Row = DRSettingMiniGameStore;

    const Row* GetMiniGameStoreInfo(int id) const { return rows_.GetDataRow(id); }
    const Row* GetMiniGameStoreInfoByStoreId(int storeId) const { return byStore_.Find(storeId); }
    // Walks the game's group and keeps the rows of one type, so the result stays in the order of
    // the Sort column. The type has to match exactly, and a type that no row has gives an empty
    // list.
    std::vector<const Row*> GetMiniGameStoreInfoByType(const std::string& game, std::string_view type) const {
        std::vector<const Row*> rows;
        for (const Row* row : games_[game])
            if (row->Type == type) rows.push_back(row);
        return rows;
    }

private:
    Table<Row> rows_{*this};
    // Several free gifts may lack a store id alike, so the index has to accept repeats. Such gifts
    // are to be looked up by their row id instead.
    Index<&Row::StoreId> byStore_{rows_, Repeated::FirstCounts};  // free ones have none
    Groups<&Row::MiniGameEnum, &Row::Sort> games_{rows_};
};
REGISTER_DATA(DataMiniGameStoreLoader);

class DataMiniGameGolfAttribute : public DataBase {
public:
    engine::Surface GePhysicsMaterial2D(const std::string& terrain) const {
        const DRSettingGolfAttribute* row = byTerrain_.Find(terrain);
        // A terrain without a row gets a default Surface, so callers need no check for null.
        return row ? engine::Surface{row->Friction, row->Bounciness} : engine::Surface{};
    }
    const auto& All() const { return rows_.GetAllDataRows(); }

private:
    Table<DRSettingGolfAttribute> rows_{*this};
    Index<&DRSettingGolfAttribute::TerrainType> byTerrain_{rows_, Repeated::FirstCounts};
};
REGISTER_DATA(DataMiniGameGolfAttribute);

}  // namespace kelvrax
