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
    rec::Bytes bytes;  // only sent to put it there
    FIELDS(key, sessionToken, bytes)
};

namespace QCloudApi {

inline constexpr Endpoint<Nothing, CosCredentialDto> GetCosCredential{"/qCloudCos/getCosCredential"};
inline constexpr Endpoint<CloudObject> PutObject{"/object/put", AsJson, 60, "/cloud"};
inline constexpr Endpoint<CloudObject, std::optional<rec::Bytes>> GetObject{"/object/get", AsJson, 60, "/cloud"};
inline constexpr Endpoint<CloudObject> DeleteObject{"/object/delete", AsJson, 60, "/cloud"};

}  // namespace QCloudApi

}  // namespace kelvrax
