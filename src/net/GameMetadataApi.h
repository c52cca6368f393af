// Copies of the player's file on the game server, for another device or a lost one.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct GameEncryptData {
    std::string ArchiveId, Channel;
    std::string Archive;  // JSON of the collections; see EncryptType
    std::int64_t TotalCoin = 0;
    std::int32_t EncryptType = 0;                // 1: Archive is compressed
    std::map<std::string, std::string> ExtInfo;  // version, did, time
    FIELDS(ArchiveId, Channel, Archive, TotalCoin, EncryptType, ExtInfo)
};

struct ArchiveAsk {
    std::string archiveId;
    std::optional<std::int64_t> memberId;
    FIELDS(archiveId, memberId)
};

namespace GameMetadataApi {

inline constexpr Endpoint<Nothing, std::int32_t> GetTimesLimit{"/gameEncryptData/timesLimit", AsQuery, 10, "/api"};
inline constexpr Endpoint<Nothing, std::string> GetValidArchiveId{"/gameEncryptData/archiveId", AsQuery, 10, "/api"};
inline constexpr Endpoint<ArchiveAsk, GameEncryptData> Pull{"/gameEncryptData/pull", AsQuery, 10, "/api"};
inline constexpr Endpoint<GameEncryptData, std::int32_t> Push{"/gameEncryptData/push", AsJson, 10,
                                                              "/api"};  // 0: refused
inline constexpr Endpoint<ArchiveAsk> SetRecoverSuccess{"/gameEncryptData/recoverSuccess", AsForm, 10, "/api"};

}  // namespace GameMetadataApi

// The copy that a store channel keeps, in one piece.
struct OriginalGameDataReq {
    std::string userId, channel;
    std::optional<std::string> archive;  // always null
    std::string archiveZip, fileName;
    FIELDS(userId, channel, archive, archiveZip, fileName)
};

struct GameMetaAsk {
    std::string userId, channel;
    FIELDS(userId, channel)
};

namespace GameMetaData {

inline constexpr Endpoint<GameMetaAsk, std::optional<std::string>> Pull{"/gameMetaData/pullGameMetaZipData"};
inline constexpr Endpoint<OriginalGameDataReq> Push{"/gameMetaData/pushGameMetaZipData", AsJson};
inline constexpr Endpoint<GameMetaAsk> Delete{"/gameMetaData/deleteGameMetaData"};

}  // namespace GameMetaData

}  // namespace kelvrax
