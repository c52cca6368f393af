#include "data/tables/RemoteConfigDataManager.h"

#include "data/tables/TableOverrides.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

std::vector<RemoteConfigTableDto> Cells(const RemoteConfigDataManager::Texts& config,
                                        const std::map<std::string, RemoteConfigDataManager::Texts>& keyMap) {
    std::vector<RemoteConfigTableDto> cells;
    for (const auto& [test, entries] : keyMap) {
        const auto experiment = config.find("experiment_name_" + test);
        for (const auto& [key, value] : entries) {
            if (value.empty()) continue;
            for (const ABTestingTable& cell : rec::FromJson<std::vector<ABTestingTable>>(value)) {
                RemoteConfigTableDto record;
                record.TableName = cell.table_name;
                record.ColumnName = cell.column_name;
                record.RowId = cell.row_id;
                record.ParamValue = cell.param_value;
                if (experiment != config.end()) record.ExperimentName = experiment->second;
                cells.push_back(std::move(record));
            }
        }
    }
    return cells;
}

bool IsSameCell(const RemoteConfigTableDto& a, const RemoteConfigTableDto& b) {
    return a.TableName == b.TableName && a.ColumnName == b.ColumnName && a.RowId == b.RowId;
}

}  // namespace

void RemoteConfigDataManager::AddAbGroupDto(AbGroupDto abGroup) {
    abGroup._id = 0;
    DBComponent::Insert(abGroup);
}

std::vector<AbGroupDto> RemoteConfigDataManager::GetAllAbGroupDto(AbGroupType type) {
    return DBComponent::Find<AbGroupDto>([&](const AbGroupDto& group) {
        return group.Type == rec::NameOf(type) || (group.Type.empty() && type == AbGroupType::RemoteConfig);
    });
}

void RemoteConfigDataManager::DeleteAbGroupDto(const AbGroupDto& abGroup) {
    DBComponent::Delete<AbGroupDto>(abGroup._id);
}

void RemoteConfigDataManager::UpdateRemoteConfigTableDto(const Texts& remoteConfigMap,
                                                         const std::map<std::string, Texts>& keyMap) {
    try {
        const std::vector<RemoteConfigTableDto> cells = Cells(remoteConfigMap, keyMap);
        DBComponent::Transaction(
            [&] {
                std::vector<RemoteConfigTableDto> stored = DBComponent::FindAll<RemoteConfigTableDto>();
                for (RemoteConfigTableDto cell : cells) {
                    const auto known = std::find_if(stored.begin(), stored.end(),
                                                    [&](const auto& other) { return IsSameCell(cell, other); });
                    if (known != stored.end()) {
                        cell._id = known->_id;
                        DBComponent::UpdateOne(cell);
                    } else {
                        DBComponent::Insert(cell);
                        stored.push_back(cell);  // the same cell once more in this configuration: the last value counts
                    }
                }
            },
            false);
    } catch (const std::exception& error) {
        engine::Log::Exception("更新本地数据失败", error);
    }
}

std::vector<RemoteConfigTableDto> RemoteConfigDataManager::GetRemoteConfigTable() {
    try {
        return DBComponent::FindAll<RemoteConfigTableDto>();
    } catch (const std::exception& error) {
        engine::Log::Exception("reading replaced cells", error);
        return {};
    }
}

}  // namespace kelvrax
