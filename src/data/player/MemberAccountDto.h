// Whose player's file this is: the account at the store channel, the member on the server, the device it was last
// opened on.
#pragma once

#include "framework/storage/StoredRecord.h"

namespace kelvrax {

struct MemberAccountDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_MemberAccountDto";
    std::int64_t MemberId = 0;
    std::string UserId;  // only in old files; GoogleUserId took its place
    std::string AreaCode;
    std::string GoogleUserId;  // the store channel's, or a guest's own id
    std::string Channel;
    std::string GuestId;
    std::string ArchiveId;  // names this save on the server, and seeds its draws; never changes
    std::string OriginalGoogleUserId;
    std::string DeviceMode;
    std::string DeviceId;
    FIELDS_AFTER(StoredRecord, MemberId, UserId, AreaCode, GoogleUserId, Channel, GuestId, ArchiveId,
                 OriginalGoogleUserId, DeviceMode, DeviceId)
};

}  // namespace kelvrax
