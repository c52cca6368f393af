// What the game server is asked about the materials that it keeps.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/Endpoint.h"

namespace kelvrax::MaterialRemoteApi {

// Each change is applied once, however often it arrives.
inline constexpr Endpoint<AssetChangeHisDto, AssetInfoDto> ChangeMaterials{"/asset/grantEx", Signed};
inline constexpr Endpoint<std::vector<AssetChangeHisDto>, std::vector<AssetInfoDto>> ChangeMore{"/asset/changeMore",
                                                                                                Signed};
inline constexpr Endpoint<AssetGetReq, std::vector<AssetInfoDto>> Gets{"/asset/get", AsJson};

// Hand balances over from the device to the server, once for each player.
inline constexpr Endpoint<std::vector<AssetInitReq>, std::vector<AssetInfoDto>> InitMaterials{"/asset/initEx", Signed};
inline constexpr Endpoint<std::vector<AssetInitReq>, std::vector<AssetInfoDto>> MaterialLocalToRemote{
    "/asset/localToRemote", Signed};

// For the server inside the game, when it has lost some of its file: balances of which the player's file knows more.
inline constexpr Endpoint<std::vector<AssetInfoDto>, std::vector<AssetInfoDto>> TakeLaterOver{"/asset/takeLaterOver",
                                                                                              Signed};

// How far the player's file has come. The server inside the game remembers it, so that it knows when the end of the
// file is missing, as after a crash that has damaged it.
struct FileState {
    std::string file;  // names it, also in its copies
    std::int32_t version = 0;
    FIELDS(file, version)
};
struct FileLoss {
    std::int64_t since = 0;  // ms of the device's clock; 0: nothing is missing
    FIELDS(since)
};
inline constexpr Endpoint<FileState, FileLoss> TellFile{"/asset/file", Signed};

// For the server inside the game, too, when the player goes on from a copy of their file: what it has kept since that
// moment is undone.
struct RestoreAsk {
    std::vector<AssetInfoDto> balances;  // as the copy knows them; others began later
    std::vector<std::string> orders;     // that were delivered by then
    std::int64_t time = 0;               // of the copy, in ms of the device's clock; 0: it says none
    FileState state = {};                // of the file now
    FIELDS(balances, orders, time, state)
};
inline constexpr Endpoint<RestoreAsk> Restore{"/asset/restore", Signed};

inline constexpr Endpoint<GetDailyDropCountReq, std::vector<DailyDropCountDto>> GetDailyDropCounts{
    "/asset/getDailyDropCounts", AsJson};
inline constexpr Endpoint<std::vector<AssetCodeInfo>, std::vector<AssetCodeInfo>> CheckUniqCodes{"/asset/checkCodes",
                                                                                                 AsJson};

}  // namespace kelvrax::MaterialRemoteApi
