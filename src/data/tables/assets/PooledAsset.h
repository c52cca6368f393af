// What the stages show by id: an asset, and the group that pools its views. Items and entities have it in common.
#pragma once

#include "data/tables/assets/DataAssetPath.h"
#include "data/tables/assets/DataPoolParam.h"
#include "data/tables/assets/Referred.h"
#include "engine/app/Stage.h"

namespace kelvrax {

struct PooledGroup {
    template <class R>
    explicit PooledGroup(const R& row)
        : Id(row.Id), Name(row.Name), PoolParamData(GetData<DataPoolParam>().GetPoolParamData(row.PoolParamId)) {}
    int Id;
    const std::string& Name;
    const DRPoolParam* PoolParamData;  // none: the group keeps what groups keep by default
};

struct PooledAsset {
    int Id;
    const std::string &Name, &AssetPath;
    const PooledGroup* Group;
};

// Gives a stage its groups, and lets it find its rows here: `find` gives an asset for an id, or null.
template <class Find>
void ShowFrom(engine::Stage& stage, const std::vector<const PooledGroup*>& groups, Find find) {
    for (const PooledGroup* group : groups) {
        engine::PoolLimits limits;
        if (const DRPoolParam* row = group->PoolParamData) {
            limits = {.releaseInterval = row->InstanceAutoReleaseInterval,
                      .capacity = row->InstanceCapacity,
                      .expireTime = row->InstanceExpireTime};
        }
        stage.AddGroup(group->Name, limits);
    }
    stage.SetTable([find, row = engine::Stage::Row()](int id) mutable -> const engine::Stage::Row* {
        const PooledAsset* asset = find(id);
        if (asset) row = {asset->AssetPath, asset->Group->Name};
        return asset ? &row : nullptr;
    });
}

}  // namespace kelvrax
