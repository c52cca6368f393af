#include "data/player/offers/OfferRecords.h"

#include "data/player/MemberInfo.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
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
