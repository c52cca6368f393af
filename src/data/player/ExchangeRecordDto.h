// One exchange of a gift for another, as the server has confirmed it.
#pragma once

#include "framework/storage/StoredRecord.h"

namespace kelvrax {

struct ExchangeRecordDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_ExchangeRecordDto";
    std::string exchangeId;
    std::int64_t exchangeVersion = 0;  // ms; the newest one tells from where to ask the server for more
    std::string sourceItem;
    std::int32_t sourceAmount = 0;
    std::string targetItem;
    FIELDS_AFTER(StoredRecord, exchangeId, exchangeVersion, sourceItem, sourceAmount, targetItem)
};

}  // namespace kelvrax
