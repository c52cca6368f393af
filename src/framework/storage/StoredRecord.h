// Base of every record in the player's file. A record type names its collection in a constant `Stored`,
// which never changes again: files on devices and copies on the server hold the records under it.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct StoredRecord {
    std::int32_t _id = 0;  // 0 until it is inserted
    FIELDS(_id)
};

}  // namespace kelvrax
