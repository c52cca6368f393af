// The worlds of every difficulty, by their id or by mode and chapter.
#pragma once

#include "data/tables/assets/DataScene.h"
#include "data/tables/rows/WorldRows.h"
#include "framework/GameMode.h"

namespace kelvrax {

struct GameWorldData {
    explicit GameWorldData(const DRGameWorld& row)
        : Id(row.Id),
          SceneId(row.SceneId),
          WallId(row.WallId),
          WorldName(row.Name),
          Row(row),
          Scene(GetData<DataScene>().GetSceneData(row.SceneId)) {}
    int Id, SceneId, WallId;
    const std::string& WorldName;
    const DRGameWorld& Row;
    const SceneData* Scene;  // none: there is no such scene
};

class DataGameWorld : public DataBase {
public:
    const GameWorldData* getGameWorldData(int worldId) const { return worlds_.Find(worldId); }
    const std::vector<GameWorldData>& GetAllGameWorldData() const { return worlds_.All(); }

    // A mode goes by its name, "Hard"; a world there by its chapter.
    std::vector<const GameWorldData*> GetAllGameWorldDataByMode(const std::string& mode) const;
    const GameWorldData* GetGameWorldDtoByMode(const std::string& mode, int realWorldId) const;
    int GetGameWorldCount(const std::string& mode) const { return static_cast<int>(byMode_[mode].size()); }
    const DRGameWorld* GetMaxGameWorld(GameMode mode) const;  // the last chapter; null when the mode has none

private:
    void OnLoad() override;

    Table<DRGameWorld> rows_{*this};
    Groups<&DRGameWorld::GameMode> byMode_{rows_};
    Views<DRGameWorld, GameWorldData> worlds_{rows_};
};
REGISTER_DATA(DataGameWorld);

}  // namespace kelvrax
