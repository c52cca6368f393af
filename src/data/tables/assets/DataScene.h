// The scenes: what each shows, which procedure runs in it, and which world it fights in.
#pragma once

#include "data/tables/assets/DataAssetPath.h"

namespace kelvrax {

struct SceneData {
    explicit SceneData(const DRScene& row)
        : Id(row.Id),
          AssetPath(GetData<DataAssetPath>().GetAssetsPathByAssetsId(row.AssetId)),
          Procedure(row.Procedure),
          WorldId(row.WorldId) {}
    int Id;
    const std::string& AssetPath;
    const std::string& Procedure;
    int WorldId;
};

class DataScene : public DataBase {
public:
    const SceneData* GetSceneData(int id) const { return scenes_.Find(id); }
    const std::vector<SceneData>& GetAllSceneData() const { return scenes_.All(); }

private:
    Table<DRScene> rows_{*this};
    Views<DRScene, SceneData> scenes_{rows_};
};
REGISTER_DATA(DataScene);

}  // namespace kelvrax
