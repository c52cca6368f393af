#include "data/player/offers/OfferRecords.h"

#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/PurchaseEvents.h"

namespace kelvrax::MemberDataManager {
namespace {

using Gifts = Records<&MemberOrderChapterRecord::OrderChapterRecord>;
using HardGifts = Records<&MemberOrderHardChapterRecord::OrderHardChapterRecord>;
using HellGifts = Records<&MemberOrderHellChapterRecord::OrderHellChapterRecord>;

constexpr int FirstTravelGroup = 6;

void Offer(std::int32_t MemberInfoDto::*state, std::string MemberInfoDto::*date) {
    MemberInfo::Change([&](MemberInfoDto& member) {
        member.*state = TownPackOffered;
        member.*date = ServerTimeComponent::GetServerTimeStr();
    });
    DBComponent::AfterCommit([] { Fire(RefreshSlimeTownPackEventArgs{}); });
}

// The travel package stays for a week now: who would lose it within three days gets four more, everybody else begins
// anew.
void UpdateTravelPackageUnlockDate() {
    using std::chrono::days;
    const MemberInfoDto& member = MemberInfo::Get();
    const bool isOffered = member.TravelPackageState == 1 || member.TravelPackageState == 3;
    if (!isOffered || !MemberUnlockModelRecord::Has("28")) return;
    const DateTime now = ServerTimeComponent::GetServerTime();
    DateTime unlocked = now;
    DateTimeUtility::TryParse(member.TravelPackageUnlockDate, unlocked);
    if (unlocked + days(7) <= now) return;
    const DateTime date = unlocked + days(7) < now + days(3) ? unlocked + days(4) : now;
    MemberInfo::Change([date](MemberInfoDto& info) {
        info.TravelPackageUnlockDate = DateTimeUtility::Format(date, DateTimeUtility::DateTimeFormatter);
    });
}
const StartStep longer(StartTurn::Repairs, "the time of the travel package", [] {
    KeyValueDataManager::ExecuteAndSetTrueWhenNot(Value<bool>{"travelandrushpackageunlock.date"},
                                                  UpdateTravelPackageUnlockDate);
});

}  // namespace

void AddMemberOrderChapterGift(const std::string& difficultyMode, const std::string& gift) {
    const auto bought = [](auto&) {};
    if (difficultyMode == "Hell")
        HellGifts::Change(gift, bought);
    else if (difficultyMode == "Hard")
        HardGifts::Change(gift, bought);
    else
        Gifts::Change(gift, bought);
}

bool HasMemberOrderChapterGift(const std::string& difficultyMode, const std::string& gift) {
    if (difficultyMode == "Hell") return HellGifts::Has(gift);
    return difficultyMode == "Hard" ? HardGifts::Has(gift) : Gifts::Has(gift);
}

bool DeleteMemberOrderChapterGift(const std::string& difficultyMode, const std::string& gift) {
    if (difficultyMode == "Hell") return HellGifts::Remove(gift);
    return difficultyMode == "Hard" ? HardGifts::Remove(gift) : Gifts::Remove(gift);
}

void ResetTravelPackage() {
    DBComponent::Together([] {
        Collection<TravelPackageEventRewardRecord>::RemoveIf([](const auto&) { return true; });
        MemberInfo::Change([](MemberInfoDto& member) {
            member.TravelPackageState = 0;
            member.TravelPackageUnlockDate.clear();
            member.TravelPackageGroupId = FirstTravelGroup;
        });
    });
}

void UnLockHomelandPack(int homelandRevivalState) {
    if (homelandRevivalState == TownPackOffered)
        return Offer(&MemberInfoDto::HomelandRevivalState, &MemberInfoDto::HomelandRevivalDate);
    if (homelandRevivalState != TownUnlocked || MemberInfo::Get().HomelandRevivalState != TownPackLocked) return;
    MemberInfo::Change([](MemberInfoDto& member) { member.HomelandRevivalState = TownUnlocked; });
}

void UnLockEvolutionAndBlessingPack() {
    Offer(&MemberInfoDto::EvolutionAndBlessingState, &MemberInfoDto::EvolutionAndBlessingDate);
}

}  // namespace kelvrax::MemberDataManager
