/*
 * Files the rows by pass group and layer number; if a layer repeats, its first row stays and a
 * warning is logged.
 */
#include "data/tables/store/DataPasses.h"

#include "engine/base/Log.h"

namespace kelvrax {

void DataSettingPassUltimate::OnLoad() {
    for (const DRSettingPassUltimate& row : rows_) {
        const bool isNew = groups_[row.PassGroupConfigId].emplace(row.LayerNum, &row).second;
        if (!isNew) engine::Log::Warning("检查 SettingPassUltimate 配置>>>>>>>>>>");
    }
}

}  // namespace kelvrax
