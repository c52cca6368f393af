// The cards that bring tickets for auto-battles each day, better drops and faster travels; and what auto-battles have
// won that the player hasn't claimed yet. The server's word on the subscriptions comes through the home shop.
#pragma once

#include <array>

#include "data/player/Records.h"
#include "data/player/Value.h"
#include "framework/text/DateTimeUtility.h"

namespace kelvrax {

struct AutoBattleCardDto : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Store_dto_AutoBattleCardDto";
    std::string ProductId = "9901";
    std::int32_t Status = 0;  // above 0: it runs
    DateTime BuyTime = MinDateTime;
    std::optional<DateTime> EndTime;
    std::int32_t DailyCount = 0, UsedCount = 0;  // tickets of UsedDate
    DateTime UsedDate = MinDateTime;
    bool FromMail = false;
    std::string payFlag;
    FIELDS_AFTER(StoredRecord, ProductId, Status, BuyTime, EndTime, DailyCount, UsedCount, UsedDate, FromMail, payFlag)
};

struct AutoBattleToClaimDto : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Store_dto_AutoBattleToClaimDto";
    std::string Rewards, Extra;
    FIELDS_AFTER(StoredRecord, Rewards, Extra)
};

// How often the player has fought and travelled by himself
inline constexpr Value<int> AutoBattles{"auto.bt.c"}, AutoTravels{"auto.tv.c"};

struct AutoBattleCard {
    std::string_view ProductId;
    int DailyCount;
    int Gems;  // with each purchase; a refund takes them back
    int MaxBoost;
    float DropRate;
    bool Subscribable;
};

class AutoBattleCardDataManager {
public:
    static constexpr std::array<AutoBattleCard, 3> Cards{
        {{"9901", 10, 600, 5, 0, false}, {"9902", 35, 1500, 10, 0.05f, false}, {"9903", 100, 4500, 35, 0.1f, true}}};
    static constexpr int FreeDailyCount = 5;

    static bool IsNoLongerSubscribable(std::string_view productId);
    static float GetDropRateByProductId(std::string_view productId);
    static int GetMaxBoostByProductId(std::string_view productId);

    static float GetDropMultiple();  // of the chance that enemies drop something

    // As they are today: cards end by themselves, and each day counts its tickets anew.
    static std::vector<AutoBattleCardDto> CardInfo();
    static bool MayBeRenewed();  // one that goes on by itself has come to its end, and the server wasn't asked since

    struct Update {
        bool reset = false;  // today's tickets are there again
        std::optional<DateTime> buyTime, endTime;
        std::optional<std::string> payFlag;
    };
    // True when the card runs otherwise than before, or until another time.
    static bool UpdateCardStatus(const std::string& productId, int status, const Update& update);
    static void RemoveCard(const std::string& productId);

    static std::vector<AutoBattleToClaimDto> GetToClaimRewards();
    static void AddToClaims(AutoBattleToClaimDto toClaim);
    // Belongs into the grant of what it returns, so that neither happens without the other.
    static std::vector<AutoBattleToClaimDto> ClaimAll();
};

}  // namespace kelvrax
