// The chapter passes as the server sells them, and what the player has bought and taken of them. A pass that the server
// no longer sells keeps its records: they count again when it comes back.
#pragma once

#include "data/player/Records.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct ChapterPassRewardDto {
    std::int64_t id = 0;
    std::int32_t chapter = 0;
    std::string freeReward, premiumReward;
    FIELDS(id, chapter, freeReward, premiumReward)
};
struct ChapterPassProductDto {
    std::int64_t id = 0;
    std::string mode;  // "Normal", "Hard", "Hell"
    std::int32_t startChapter = 0, endChapter = 0;
    std::int32_t productId = 0;
    std::string productNameCns;
    double productPriceCns = 0;  // yuan
    std::optional<std::int32_t> bannerId;
    std::string entryRewards;  // what the page promises for it
    std::int32_t forceUpdateFlag = 0;
    std::optional<std::int64_t> forceUpdateTime;
    std::vector<ChapterPassRewardDto> rewards;
    FIELDS(id, mode, startChapter, endChapter, productId, productNameCns, productPriceCns, bannerId, entryRewards,
           forceUpdateFlag, forceUpdateTime, rewards)
};
struct ChapterPassInfoDto {
    std::vector<ChapterPassProductDto> products;
    FIELDS(products)
};

namespace ChapterPassApi {

struct InfoAsk {
    std::optional<std::string> channel;
    FIELDS(channel)
};
inline constexpr Endpoint<InfoAsk, ChapterPassInfoDto> GetChapterPassInfo{"/chapterPass/getChapterPassInfo", AsForm,
                                                                          10};

}  // namespace ChapterPassApi

struct ChapterPassRewardConfigRecord {
    std::int64_t RewardId = 0;
    std::int32_t Chapter = 0;
    std::string FreeReward, PremiumReward;
    FIELDS(RewardId, Chapter, FreeReward, PremiumReward)
};
struct ChapterPassConfigRecord : StoredRecord {  // the last that the server told
    static constexpr const char* Stored = "Vantor_Data_ChapterPass_Dto_ChapterPassConfigRecord";
    std::int64_t PassId = 0;
    std::string Mode;
    std::int32_t StartChapter = 0, EndChapter = 0, ProductId = 0;
    std::string ProductNameCns;
    double ProductPriceCns = 0;
    std::optional<std::int32_t> BannerId;
    std::string EntryRewards;
    std::int32_t ForceUpdateFlag = 0;
    std::optional<std::int64_t> ForceUpdateTime;
    std::vector<ChapterPassRewardConfigRecord> Rewards;
    FIELDS_AFTER(StoredRecord, PassId, Mode, StartChapter, EndChapter, ProductId, ProductNameCns, ProductPriceCns,
                 BannerId, EntryRewards, ForceUpdateFlag, ForceUpdateTime, Rewards)
};

struct ChapterPassPurchaseRecord : StoredRecord {  // who has one owns the pass
    static constexpr const char* Stored = "Vantor_Data_ChapterPass_Dto_ChapterPassPurchaseRecord";
    std::int64_t PassId = 0;
    std::string ProductId;
    FIELDS_AFTER(StoredRecord, PassId, ProductId)
};
struct ChapterPassPendingPurchaseRecord : StoredRecord {  // its payment has begun
    static constexpr const char* Stored = "Vantor_Data_ChapterPass_Dto_ChapterPassPendingPurchaseRecord";
    std::int64_t PassId = 0;
    std::string ProductId;
    FIELDS_AFTER(StoredRecord, PassId, ProductId)
};
struct ChapterPassRewardRecord : StoredRecord {  // a reward that was taken
    static constexpr const char* Stored = "Vantor_Data_ChapterPass_Dto_ChapterPassRewardRecord";
    std::int64_t PassId = 0;
    std::int32_t Chapter = 0, RewardType = 0;
    FIELDS_AFTER(StoredRecord, PassId, Chapter, RewardType)
};
struct ChapterPassForceUpdateRecord : StoredRecord {  // the server's last wish to have the player's file
    static constexpr const char* Stored = "Vantor_Data_ChapterPass_Dto_ChapterPassForceUpdateRecord";
    std::int64_t PassId = 0, ForceUpdateTime = 0;
    FIELDS_AFTER(StoredRecord, PassId, ForceUpdateTime)
};

}  // namespace kelvrax
