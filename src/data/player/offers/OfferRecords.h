// What was bought or claimed of single offers: chapter gifts, the travel package, the packs of the slime town.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

// Chapter gifts that were bought, by their rows' ids
struct MemberOrderChapterRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_MemberOrderChapterRecord";
    std::string OrderChapterRecord;
    FIELDS_AFTER(StoredRecord, OrderChapterRecord)
};
struct MemberOrderHardChapterRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_MemberOrderHardChapterRecord";
    std::string OrderHardChapterRecord;
    FIELDS_AFTER(StoredRecord, OrderHardChapterRecord)
};
struct MemberOrderHellChapterRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_MemberOrderHellChapterRecord";
    std::string OrderHellChapterRecord;
    FIELDS_AFTER(StoredRecord, OrderHellChapterRecord)
};

struct TravelPackageEventRewardRecord : StoredRecord {  // a pack of the travel package that was taken
    static constexpr const char* Stored = "Vantor_TravelPackageEventRewardRecord";
    std::int32_t TravelPackageId = 0;
    FIELDS_AFTER(StoredRecord, TravelPackageId)
};

// How far an offer of the slime town is; the homeland pack is the only one that knows of a town without its pack.
enum TownPackState { TownPackLocked = 0, TownUnlocked = 1, TownPackOffered = 3, TownPackOver = 4, TownPackBought = 5 };

namespace MemberDataManager {

// By the mode's name, "Hard", and the id of the gift's row
void AddMemberOrderChapterGift(const std::string& difficultyMode, const std::string& gift);
bool HasMemberOrderChapterGift(const std::string& difficultyMode, const std::string& gift);
bool DeleteMemberOrderChapterGift(const std::string& difficultyMode, const std::string& gift);  // false: none was there

void ResetTravelPackage();

void UnLockHomelandPack(int homelandRevivalState);  // TownUnlocked or TownPackOffered
void UnLockEvolutionAndBlessingPack();

}  // namespace MemberDataManager
}  // namespace kelvrax
