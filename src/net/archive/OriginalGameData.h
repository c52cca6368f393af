// A copy of the player's whole file, as it is kept elsewhere: in the cloud, on the game server, by a store channel.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/Record.h"

namespace kelvrax {

struct OriginalGameData {
    using Documents = std::map<std::string, std::vector<rec::Bytes>>;  // of each collection

    std::string DeviceUniqueIdentifier;  // that it was made on
    std::int32_t VersionNo = 0;          // the file's data version then
    std::string UserId;
    std::int64_t Time = 0;  // ms of the device's clock; 0: copies of earlier versions have none
    Documents Collations;
    FIELDS(DeviceUniqueIdentifier, VersionNo, UserId, Time, Collations)

    rec::Bytes Player() const;    // the record of MemberInfoDto; empty: the copy has none
    bool IsSavedByLater() const;  // version of the game
    std::string ToJson() const;
    static OriginalGameData ToObject(std::string_view json);
};

class AssembleDataUtil {
public:
    // Rankings and what came by mail are no part of a copy.
    static const std::vector<std::string> ExcludedTableName;

    static OriginalGameData::Documents AssembleDictionaryData(
        const std::vector<std::string>& excluded = ExcludedTableName);
    static OriginalGameData Assemble();  // the file as it is now

    // Packed for the cloud; these two from any thread. Damaged bytes throw.
    static rec::Bytes AssembleSaveData(const OriginalGameData& data);
    static OriginalGameData ReadSaveData(std::string_view bytes);
};

}  // namespace kelvrax
