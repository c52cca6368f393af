// The mini-games as the server runs them: one run after the other of each, with its shop, its pass and its prizes, and
// how the player stands in it. Games are called by their names: "Island", "Golf", "Bingo", "DragonNestMagicOrb". What a
// game itself asks the server stands beside this file.
#pragma once

#include "framework/storage/StoredRecord.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct MiniGameBaseInfo {  // times in ms, by the server's clock
    std::optional<std::int32_t> cycleId;
    std::optional<std::int64_t> startTime, endTime, closeTime, nextStartTime;  // close: what was earned is lost
    std::optional<std::int32_t> seasonIndex;
    std::optional<std::int64_t> seasonEndTime;
    std::string gameSettings;  // JSON of the game's own
    FIELDS(cycleId, startTime, endTime, closeTime, nextStartTime, seasonIndex, seasonEndTime, gameSettings)
};

struct ExchangeShopInfoDto {
    std::int32_t id = 0;  // new for each run
    std::string miniGameEnum;
    std::int32_t materialId = 0, materialNum = 0;
    std::int32_t voucherMaterialNum = 0;  // coins of the game for one
    std::int32_t maxExchangeNum = 0;      // 0: no limit
    std::int32_t limitService = 0;        // 1: the server counts, too
    std::int32_t sequence = 0;
    FIELDS(id, miniGameEnum, materialId, materialNum, voucherMaterialNum, maxExchangeNum, limitService, sequence)
};

struct MiniGamePointRewardDto {  // what more points bring once all steps are taken: a second kind follows the first
    std::int32_t id = 0;
    std::string miniGameEnum;
    std::int32_t loopNum1 = 0, loopNum2 = 0;  // so often; 0: for ever
    std::int32_t point1 = 0, point2 = 0;
    std::string rewards1, rewards2;
    FIELDS(id, miniGameEnum, loopNum1, loopNum2, point1, point2, rewards1, rewards2)
};

struct MiniGameWheelDto {  // a field of a wheel or slot machine
    std::int64_t id = 0;
    std::string miniGameEnum;
    std::int32_t wheelId = 0, wheelType = 0;
    std::string rewards;
    double probability = 0;
    FIELDS(id, miniGameEnum, wheelId, wheelType, rewards, probability)
};

struct MiniGamePassRewardDto {
    std::int64_t id = 0;
    std::int32_t versionId = 0, layerNum = 0, point = 0;
    std::string rewards1, rewards2;  // premium, ultimate
    FIELDS(id, versionId, layerNum, point, rewards1, rewards2)
};
struct MiniGamePassDto {
    std::int32_t versionId = 0;
    std::string miniGameEnum, premiumReward, ultimateReward;
    std::int32_t forceUpdateFlag = 0;
    std::string forceUpdateTime;
    std::vector<MiniGamePassRewardDto> passRewardList;
    FIELDS(versionId, miniGameEnum, premiumReward, ultimateReward, forceUpdateFlag, forceUpdateTime, passRewardList)
};

struct IslandRankingRewardDto {  // of the places from lowRank to highRank
    std::optional<std::int32_t> highRank, lowRank;
    std::string rewards;
    FIELDS(highRank, lowRank, rewards)
};

// All that is fixed about a game's run.
struct MiniGameDetailInfoResp : StoredRecord {
    static constexpr const char* Stored = "Vantor_MiniGameDetailInfoResp";
    std::string miniGameEnum;
    MiniGameBaseInfo baseInfo;
    std::optional<MiniGamePointRewardDto> pointRewardDto;
    std::vector<ExchangeShopInfoDto> exchangeShops;
    std::optional<std::int32_t> shopStatus;  // 1: coins can still be spent between two runs
    std::string entranceReward;
    std::vector<IslandRankingRewardDto> rankRewards;
    std::vector<MiniGameWheelDto> WheelList;
    std::optional<MiniGamePassDto> passRewardDto;
    std::string PassPremiumOrderId, PassUltimateOrderId, PassForceUpdateTime;  // the player's own; "0": none
    FIELDS_AFTER(StoredRecord, miniGameEnum, baseInfo, pointRewardDto, exchangeShops, shopStatus, entranceReward,
                 rankRewards, WheelList, passRewardDto, PassPremiumOrderId, PassUltimateOrderId, PassForceUpdateTime)
};

// How the player stands in the run of a game. Each game adds what is its own; of materials the balances count, not
// what stands here.
struct MiniGameInfoDto : StoredRecord {
    std::int32_t cycleId = 0, groupId = 0;  // group: whom the player is ranked with
    std::int64_t startTime = 0, endTime = 0, closeTime = 0;
    std::optional<std::int64_t> nextStartTime;
    std::int64_t currentPoint = 0;
    std::optional<std::int32_t> seasonIndex;
    std::optional<std::int64_t> seasonEndTime;
    std::optional<std::int32_t> todayDonationCount;  // of the player's guild
    FIELDS_AFTER(StoredRecord, cycleId, groupId, startTime, endTime, closeTime, nextStartTime, currentPoint,
                 seasonIndex, seasonEndTime, todayDonationCount)
};

struct IslandGameInfoDto : MiniGameInfoDto {
    static constexpr const char* Stored = "Vantor_IslandGameInfoDto";
    std::int32_t diceNum = 0, islandVoucher = 0;
    std::int32_t currentPosition = 0;  // square, 0 to 24
    FIELDS_AFTER(MiniGameInfoDto, diceNum, islandVoucher, currentPosition)
};

struct GolfGameInfoDto : MiniGameInfoDto {
    static constexpr const char* Stored = "Vantor_GolfGameInfoDto";
    std::int64_t golfClubs = 0, golfCoins = 0, golfStrengthPotion = 0, golfSpeedPotion = 0, golfBouncePotion = 0;
    std::int32_t maxDistance = 0;
    FIELDS_AFTER(MiniGameInfoDto, golfClubs, golfCoins, golfStrengthPotion, golfSpeedPotion, golfBouncePotion,
                 maxDistance)
};

struct BingoCellPos : StoredRecord {
    std::int32_t x = 0, y = 0;  // column and row, 0 to 4
    FIELDS_AFTER(StoredRecord, x, y)
};
struct BingoCellData : StoredRecord {
    enum CellState { Hidden, Opened, Bonus };  // bonus: by a knock on another one
    BingoCellPos pos;
    std::int32_t state = Hidden;
    std::string rewards;
    FIELDS_AFTER(StoredRecord, pos, state, rewards)
};
struct BinGuoLineRewardData : StoredRecord {
    enum ShellChestState { CannotReceive, Received, CanReceive };
    std::int32_t lineRewardIndex = 0, lineCount = 0, claimStatus = CannotReceive;
    std::string rewards;
    FIELDS_AFTER(StoredRecord, lineRewardIndex, lineCount, claimStatus, rewards)
};
struct BingoGameInfoDto : MiniGameInfoDto {
    static constexpr const char* Stored = "Vantor_BingoGameInfoDto";
    std::int64_t bingoHammer = 0;
    std::int32_t totalLineCount = 0;
    std::optional<std::int32_t> useNum;  // hammers for a knock on this board
    std::vector<BingoCellData> cells;
    std::vector<BinGuoLineRewardData> lineRewards;
    FIELDS_AFTER(MiniGameInfoDto, bingoHammer, totalLineCount, useNum, cells, lineRewards)
};

struct PinballChestRewardEntryDto {
    std::int32_t materialId = 0, materialCount = 0, weight = 0;
    FIELDS(materialId, materialCount, weight)
};
struct PinballChestSettingDto {
    std::int32_t chestTier = 0;  // 1: yellow, 2: purple
    std::int32_t hitCount = 0;   // that open it
    std::vector<PinballChestRewardEntryDto> rewardPool;
    FIELDS(chestTier, hitCount, rewardPool)
};
struct DragonNestGameInfoDto : MiniGameInfoDto {
    static constexpr const char* Stored = "Vantor_DragonNestGameInfoDto";
    std::int64_t magicOrbs = 0, dragonCoins = 0, dragonBalls = 0;
    std::vector<PinballChestSettingDto> pinballChests;
    FIELDS_AFTER(MiniGameInfoDto, magicOrbs, dragonCoins, dragonBalls, pinballChests)
};

namespace MiniGameApi {

// What the server refuses with.
enum Code { GoHome = 102, AlreadyTaken = 103, IsOver = 104, NotEnough = 412 };

inline constexpr Endpoint<Nothing, std::vector<MiniGameDetailInfoResp>> GetMiniGameConfigs{
    "/miniGame/getMiniGameConfigs"};
// The player joins the run with the first of these.
inline constexpr Endpoint<Nothing, std::optional<IslandGameInfoDto>> GetIslandGameInfo{"/miniGame/getIslandGameInfoV2"};
inline constexpr Endpoint<Nothing, std::optional<GolfGameInfoDto>> GetGolfGameInfo{"/miniGame/getAndJoinGolfGameInfo"};
inline constexpr Endpoint<Nothing, std::optional<BingoGameInfoDto>> GetBingoGameInfo{
    "/miniGame/getAndJoinBingoGameInfo"};
inline constexpr Endpoint<Nothing, std::optional<DragonNestGameInfoDto>> GetDragonNestGameInfo{
    "/miniGame/getAndJoinDragonNestGameInfo"};

}  // namespace MiniGameApi
}  // namespace kelvrax
