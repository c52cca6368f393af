// The bags of the celebration. The server sends them: at each start those that the player hasn't begun yet.
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/gifts/ActivityRule.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "framework/StartStep.h"
#include "net/Endpoint.h"

namespace kelvrax {
namespace {

// Both the forgetting and the asking walk this list, so an activity missing here gets neither.
constexpr int Activities[] = {36, 37};

struct DownloadPackAsk {
    std::int32_t activityId = 0, worldId = 0, wave = 0;  // how far the player has come
    FIELDS(activityId, worldId, wave)
};
// A bag as the server words it. ToBag turns it into the form in which GiftBags keeps bags.
struct SlimeCelebrationPackDetail {
    std::int32_t id = 0, groupId = 0;
    std::string materialId, boxItemId;
    std::int32_t limitCount = 0, bagType = 0;
    std::string storeId, primaryMaterial, customizedMaterial;
    std::int32_t takeCount = 0, multiple = 0;
    std::string title, titleLanguage;
    std::int32_t unlockDay = 0;
    std::string optional;
    std::int32_t mailEnabled = 0;
    FIELDS(id, groupId, materialId, boxItemId, limitCount, bagType, storeId, primaryMaterial, customizedMaterial,
           takeCount, multiple, title, titleLanguage, unlockDay, optional, mailEnabled)

    RemoteGiftBagDto ToBag() const {
        RemoteGiftBagDto sent;
        // The fields are named in the order of their declaration, as C++ demands. StoreId comes as
        // text: "120" becomes 120, and text without leading digits becomes 0. UniqueCode isn't
        // sent but is the same for each of these bags.
        sent.Bag = {.Id = id,
                    .LimitCount = limitCount,
                    .MaterialId = materialId,
                    .BagType = bagType,
                    .StoreId = std::atoi(storeId.c_str()),
                    .PrimaryMaterial = primaryMaterial,
                    .CustomizedMaterial = customizedMaterial,
                    .TakeCount = takeCount,
                    .Multiple = multiple,
                    .Title = title,
                    .UnlockDay = unlockDay,
                    .Optional = optional,
                    .MailEnabled = mailEnabled,
                    .UniqueCode = "slimeCelebration"};
        // These two have their place beside the bag, not in it. The card picks its box by the
        // first and its name by the second.
        sent.BoxItemId = boxItemId;
        sent.TitleLanguage = titleLanguage;
        return sent;
    }
};
struct SlimeCelebrationPackDownDto {
    std::int32_t activityId = 0;
    std::vector<SlimeCelebrationPackDetail> downloadPackDetailDto;
    FIELDS(activityId, downloadPackDetailDto)
};
constexpr Endpoint<DownloadPackAsk, SlimeCelebrationPackDownDto> GetDownloadPackInfo{
    "/downloadPack/getDownloadPackInfo"};

// Once: who took part in a celebration of an older version takes part in this one, too.
void ForgetOldRuns() {
    // Any state but 0 means that the forgetting is done. The mark is set in the same transaction
    // as the clearing, so that the two belong together.
    if (MemberInfo::Get().Slime500WResetState != 0) return;
    DBComponent::Transaction([] {
        MemberInfo::Change([](MemberInfoDto& member) { member.Slime500WResetState = 1; });
        // The unlock records go as well, whether or not there were gifts to clear. The rules of an
        // activity are reset only when ClearMemberGift says so.
        for (const char* module : {"61", "62"}) MemberDataManager::delUnlockRecord(module);
        for (const int activity : Activities)
            if (GiftBagDataManager::ClearMemberGift(activity))
                ActivityRule::Each(activity, [=](const ActivityRule& rule) { rule.HandleActivityReset(activity); });
    });
}

engine::Task<> AskForBags(int activity) {
    // A player without an unlocked Normal world is asked for as world 1, wave 0.
    const GameWorldDto* farthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode("Normal");
    const DownloadPackAsk ask{activity, farthest ? farthest->WorldId : 1, farthest ? farthest->MaxWave : 0};
    const auto answer = co_await GetDownloadPackInfo(ask);
    if (!answer) co_return;  // those of the last time hold
    std::vector<RemoteGiftBagDto> bags;
    // An answer without bags still counts as an answer: Replace then gets an empty list. Only a
    // failed request leaves the bags as they are.
    for (const SlimeCelebrationPackDetail& bag : answer->downloadPackDetailDto) bags.push_back(bag.ToBag());
    GiftBags::Replace(activity, std::move(bags));
}

engine::Task<> AskForNewBags() {
    // This comes before the look at the release, so it happens even while the celebration is
    // closed. It also precedes IsInProgress, which therefore is asked after the clearing.
    ForgetOldRuns();
    if (!RestrictedModuleReleaseController::IsRelease("Celebration500w")) co_return;
    for (const int activity : Activities) {
        const auto pack = GiftBagService::GetActivity(activity);
        // An activity in progress keeps the bags it has, so they don't change under a player who
        // has begun. The others are asked for one after the other, since each request is awaited
        // within the loop.
        if (!pack->IsInProgress()) co_await AskForBags(activity);
    }
}
// Nothing here calls AskForNewBags directly; this constant ties it to the Settling turn of the
// start.
const StartStep bags(StartTurn::Settling, "the bags of the celebration", AskForNewBags);

}  // namespace
}  // namespace kelvrax
