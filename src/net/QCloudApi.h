// The store in the cloud that holds one object for each player: the archive of their file. Its requests carry a
// credential that the game server gives out for a short time.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct CosCredentialDto {
    std::string tmpSecretId, tmpSecretKey, sessionToken;
    std::string tmpKeyTime;  // "start;end" in Unix seconds
    FIELDS(tmpSecretId, tmpSecretKey, sessionToken, tmpKeyTime)
};

struct CloudObject {
    std::string key;  // "/gameEncryptData/CHANNEL/MEMBER"
    std::string sessionToken;
    rec::Bytes bytes;           // only sent to put it there
    std::int64_t replaces = 0;  // the number of the copy that it takes the place of; 0: there was none
    FIELDS(key, sessionToken, bytes, replaces)
};

struct CloudCopy {  // each one that is put there has another number
    std::int64_t number = 0;
    std::optional<rec::Bytes> bytes;  // none: there is no copy
    FIELDS(number, bytes)
};

namespace QCloudApi {

inline constexpr Endpoint<Nothing, CosCredentialDto> GetCosCredential{"/qCloudCos/getCosCredential"};
// Answers the new number. Refused as Outdated when another device has put a copy there meanwhile: it would be lost.
inline constexpr int Outdated = 409;
inline constexpr Endpoint<CloudObject, std::int64_t> PutObject{"/object/put", AsJson, 60, "/cloud"};
inline constexpr Endpoint<CloudObject, CloudCopy> GetObject{"/object/get", AsJson, 60, "/cloud"};
inline constexpr Endpoint<CloudObject> DeleteObject{"/object/delete", AsJson, 60, "/cloud"};

}  // namespace QCloudApi

}  // namespace kelvrax
