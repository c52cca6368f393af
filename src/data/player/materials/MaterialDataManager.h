// Everything that the player owns by number: gems, keys, tickets, stones, shards. Some the device keeps, some the game
// server; what is shown of the latter is the server's last word and the player's own changes that it hasn't confirmed
// yet. Coins are no material: they stand in MemberInfoDto.
#pragma once

#include <map>

#include "data/EnumMaterial.h"
#include "data/player/AppMetricaDataDto.h"
#include "data/player/materials/MaterialDto.h"

namespace kelvrax {

struct RewardsDto;

// Once for each material that a stored change touched.
struct MaterialChangedEventArgs {
    int MaterialId = 0;
    int TotalCount = 0;
};
struct RefreshSlimeTownMaterialEventArgs {};
struct ChangeArtifactKeyEventArgs {};

// Each single gain and spend, of coins too, for the history and the analytics.
struct MaterialFlowEventArgs {
    int MaterialId = 0;
    std::int64_t ChangedCount = 0;
    std::int64_t TotalCount = 0;
    AppMetricaDataDto Metrica;
};

class MaterialDataManager {
public:
    static constexpr const char* RemoteMaterialPrefix = "mt.";

    static void InitMaterial();  // once the player's file is open

    static int GetMaterialCount(int material, bool isNegative = false);  // below zero only when asked for

    static std::map<int, int> GetAllMaterials();  // balances of what the player has or had, also 0

    // Without a unique code, what the server keeps gets one of its own.
    static void AddMaterialCount(int material, std::int64_t count, const AppMetricaDataDto& metrica = {},
                                 const std::string& uniqCode = "");
    // Takes what is there and returns what was missing. For buying, ask the Wallet: it refuses what isn't covered.
    static int SubtractMaterialCount(int material, std::int64_t count, const AppMetricaDataDto& metrica = {},
                                     const std::string& uniqCode = "");
    static void SetMaterialCount(int material, int count);
    // The server's record; an older one than is stored is ignored.
    static void SetMaterialCount(int material, const AssetInfoDto& assetInfo, bool checkVersion = true);
    // A payment that the server has already taken.
    static void BookSpend(int material, std::int64_t count, const AppMetricaDataDto& metrica);
    // The server has made a change. Not every answer tells the new balance.
    static void Confirm(int material, std::int64_t change, const AssetInfoDto& balance);

    // Tickets that stand for watching an ad; those of today go first. Players without ads need none.
    static int GetAllAdTicketMaterialCount();
    static std::string GetAllAdTicketMaterialCountStr();
    static bool HasAdTicketMaterial();
    static void SubtractOneAdTicketMaterialCount(const AppMetricaDataDto& metrica);

    // For the analytics: "hard:60/soft_1h:2", and the same of what the bag holds
    static std::string GetRewardStr(const std::vector<RewardsDto>& rewards);
    static std::string getBackPack();

    static bool IsRemote(int material);
    static std::string AssetCode(int material) { return RemoteMaterialPrefix + std::to_string(material); }
    static int MaterialOf(const std::string& assetCode);  // 0: it is none
};

}  // namespace kelvrax
