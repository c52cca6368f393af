// The chapter passes: each belongs to a difficulty and some of its chapters. Who reaches a chapter takes its free
// reward, and who has bought the pass the premium one as well. They have no end. The server says which ones there are;
// without an answer the last that it told hold.
#pragma once

#include "data/player/ladders/Ladder.h"
#include "data/player/pass/ChapterPassRecords.h"

namespace kelvrax {

enum class ChapterPassRewardType { Free, Premium };  // also the tracks of its ladder
enum class ChapterPassRewardState { ChapterLocked, PurchaseLocked, Claimable, Claimed };
enum class ChapterPassChangeType { Config, Purchase, Claim };

struct ChapterPassChangedEventArgs {
    ChapterPassChangeType ChangeType = ChapterPassChangeType::Config;
    std::int64_t PassId = 0;  // 0: not about one pass
    int Chapter = 0;          // 0: not about one chapter
};

class ChapterPassController {
public:
    using Pass = ChapterPassConfigRecord;
    static constexpr const char* UnlockModelName = "ChapterPassCNS";
    static constexpr const char* Modes[] = {"Normal", "Hard", "Hell"};

    static engine::Task<> RefreshConfig();  // asks the server

    static bool CanShowHomeEntry();  // there are passes, and the player has come far enough
    static bool IsFeatureUnlocked();
    static int GetUnlockedChapter(const std::string& mode);  // 0: none

    // Pointers hold until the next answer of the server.
    static std::vector<const Pass*> GetProducts(std::string_view mode);  // by their first chapters
    static const Pass* GetDefaultProduct(std::string_view mode);         // the first with something to take
    static const Pass* GetInitialProduct();                              // the same over all difficulties
    static const Pass* FindByPassId(std::int64_t passId);
    static const Pass* FindByProductId(const std::string& productId);

    static Ladder LadderOf(std::int64_t passId);  // its steps are the chapters
    static bool IsOwned(std::int64_t passId);
    static bool HasPendingReward(const Pass& pass);  // reached and not taken, bought or not
    static ChapterPassRewardState GetRewardState(std::int64_t passId, int chapter, ChapterPassRewardType type);
    static std::vector<RewardsDto> GetPurchaseRewardSummary(const Pass& pass);

    // False: it can't be bought, now or at all. The pass is the player's once the payment has arrived.
    static bool Purchase(const Pass& pass);
};

}  // namespace kelvrax
