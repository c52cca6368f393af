// What a world does to the slimes of each element, and the numbers of its own rules.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/WorldRows.h"

namespace kelvrax {

// Value is a fraction already: the table's whole percentage was divided by 100 when the row was
// read, so do not divide again.
struct AttributeAddBuffData {
    int BuffId;
    float Value;  // 0.15: 15 % more; below 0: less
};

// Read from a JSON cell. FIELDS names each member again, so a new one has to go there as well as
// into its declaration.
struct WorldAttributeDetailData {
    float ForceMissRate = 0;
    int ImmuneControlExceptStun = 0, CurseStack = 0, CurseSecond = 0, EnemyDieNum = 0;
    float MummyCurseHp = 0, MummyCurseAttack = 0, FrozenSoilCureReduce = 0, FrozenSoilTenacityReduce = 0;
    FIELDS(ForceMissRate, ImmuneControlExceptStun, CurseStack, CurseSecond, EnemyDieNum, MummyCurseHp, MummyCurseAttack,
           FrozenSoilCureReduce, FrozenSoilTenacityReduce)
};

struct WorldSlimeAttributeData {
    explicit WorldSlimeAttributeData(const DRWorldSlimeAttribute& row);
    int WorldId;
    std::map<int, std::vector<AttributeAddBuffData>> DicAttributeAddBuff;  // of all five elements, 4004 to 4008
    // Unset when the row's cell is empty; check it before reading.
    std::optional<WorldAttributeDetailData> WorldAttributeDetail;
};

class DataWorldSlimeAttribute : public DataBase {
public:
    const WorldSlimeAttributeData* GetWorldEffect(int worldId) const { return worlds_.Find(worldId); }
    // Null for an unknown world as well as for an element outside the five. Otherwise it points
    // into the world's own data, so it must not outlive this component's worlds.
    const std::vector<AttributeAddBuffData>* GetBuffDataWorldIdAndElementId(int worldId, int elementId) const {
        const WorldSlimeAttributeData* world = GetWorldEffect(worldId);
        if (!world || !world->DicAttributeAddBuff.contains(elementId)) return nullptr;
        return &world->DicAttributeAddBuff.at(elementId);
    }

private:
    Table<DRWorldSlimeAttribute> rows_{*this};
    // Stays below rows_, because members are initialized in the order of their declaration and
    // this one takes rows_.
    Views<DRWorldSlimeAttribute, WorldSlimeAttributeData> worlds_{rows_};
};
REGISTER_DATA(DataWorldSlimeAttribute);

}  // namespace kelvrax
