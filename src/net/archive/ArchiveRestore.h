// Puts a copy in the place of the player's file: all of it, or nothing and false when that fails. The file goes on with
// the given version, and its account record names who has signed in now.
#pragma once

#include "net/archive/OriginalGameData.h"

namespace kelvrax {

class ArchiveRestore {
public:
    // For a copy that the player asked back; its archive id is for a file without an account record.
    static bool PullGooglePlayGameDataCallback4Trans(const OriginalGameData& archive, int version,
                                                     const std::string& archiveId = "");
    // For the copy of another device, or of an account that this file didn't belong to; the server hears of it.
    static bool PullGooglePlayGameDataCallback4AccountBelongs(const OriginalGameData& archive);
};

}  // namespace kelvrax
