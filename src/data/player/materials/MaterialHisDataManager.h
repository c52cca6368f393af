// A short history of what valuable materials came in and went out, for whoever has to find out what became of them. It
// stays in the player's file for a week.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "framework/storage/StoredRecord.h"

namespace kelvrax {

struct MaterialHisDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Materials_Dto_MaterialHisDto";
    std::int32_t MaterialId = 0;
    std::int64_t ChangedCount = 0, TotalCount = 0;
    std::int64_t UpdateSec = 0;  // 20240501235959
    std::string Screen;
    FIELDS_AFTER(StoredRecord, MaterialId, ChangedCount, TotalCount, UpdateSec, Screen)
};

class MaterialHisDataManager {
public:
    // Only of valuable ones, and only the first 201 after each sign-in.
    static void Add(int material, std::int64_t change, std::int64_t total, const AppMetricaDataDto& metrica);
    static void RemoveOld();
};

}  // namespace kelvrax
