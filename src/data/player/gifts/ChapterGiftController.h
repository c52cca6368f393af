// The packs that the shop offers for each chapter, once it has opened to the player, and until they are bought.
#pragma once

#include <string>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "data/tables/DataComponent.h"
#include "data/tables/rows/GiftRows.h"

namespace kelvrax {

class DataSettingChapterGift : public DataBase {
public:
    const DRSettingChapterGift* FindByStoreId(int storeId) const { return ofStore_.Find(storeId); }
    const std::vector<DRSettingChapterGift>& FindAll() const { return gifts_.GetAllDataRows(); }

private:
    Table<DRSettingChapterGift> gifts_{*this};
    Index<&DRSettingChapterGift::ProductId> ofStore_{gifts_};
};
REGISTER_DATA(DataSettingChapterGift);

struct ChapterGiftDto {
    int chapterId = 0;               // the gift's own id
    std::string chapterName, model;  // "Normal", "Hard", "Hell"
    std::vector<RewardsDto> rewardsDtos;
    int discount = 0;  // what it is worth, in percent of its price
    std::string productId;
};

class ChapterGiftController {
public:
    static std::vector<ChapterGiftDto> FindMemberChapterGiftDtos(const std::string& modelType);

    // What was bought, within the order's transaction.
    static std::vector<RewardsDto> ReviceRewards(int storeId, const std::string& orderId);
    static bool DeleteChapterRecord(int storeId);  // it is offered anew; false: it wasn't bought
};

}  // namespace kelvrax
