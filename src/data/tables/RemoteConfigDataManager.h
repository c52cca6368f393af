// Experiments with groups of players, as stored on the device: the groups that this player has joined, and the cells of
// data tables that they replace.
#pragma once

#include <map>

#include "framework/storage/StoredRecord.h"

namespace kelvrax {

NAMED_ENUM(AbGroupType, Ad, RemoteConfig)

struct AbGroupDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_AbGroupDto";
    std::string Type, Key, Group, Value;  // AbGroupType by name, the test, the group in it, and both as one name
    FIELDS_AFTER(StoredRecord, Type, Key, Group, Value)
};

struct RemoteConfigTableDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_RemoteConfigTableDto";
    std::string TableName, ColumnName;
    std::int32_t RowId = 0;
    std::string ParamValue, ExperimentName;
    FIELDS_AFTER(StoredRecord, TableName, ColumnName, RowId, ParamValue, ExperimentName)
};

class RemoteConfigDataManager {
public:
    using Texts = std::map<std::string, std::string>;

    static void AddAbGroupDto(AbGroupDto abGroup);
    static std::vector<AbGroupDto> GetAllAbGroupDto(AbGroupType type);  // records without a type are of RemoteConfig
    static void DeleteAbGroupDto(const AbGroupDto& abGroup);

    // Stores the cells that a fetched configuration replaces, all or, when it can't be read, none. `keyMap` has its
    // keys by the test that they begin with. Cells that it doesn't mention stay replaced.
    static void UpdateRemoteConfigTableDto(const Texts& remoteConfigMap, const std::map<std::string, Texts>& keyMap);
    static std::vector<RemoteConfigTableDto> GetRemoteConfigTable();  // empty when they can't be read
};

}  // namespace kelvrax
