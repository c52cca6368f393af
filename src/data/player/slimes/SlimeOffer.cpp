/*
 * Decides whether a slime's own pack is on offer and until when. The table ties each slime to its
 * state and start date in the member's record, and the methods work through those member pointers.
 * Renew moves the state on; IsOn, EndsAt and GiftsUntil just read it, and both times come from
 * After.
 */
#include "data/player/slimes/SlimeOffer.h"

#include "data/player/MemberInfo.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/player/slimes/Slimes.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

constexpr int Days = 7, DaysWithGifts = 3;

const SlimeOffer Offers[] = {
    {SlimeIdEnum::Chilbert, &MemberInfoDto::IceSlimeState, &MemberInfoDto::IceSlimeUnlockDate},
    {SlimeIdEnum::Wynne, &MemberInfoDto::ElecSlimeState, &MemberInfoDto::ElecSlimeUnlockDate},
    {SlimeIdEnum::Sully, &MemberInfoDto::AngelSlimeState, &MemberInfoDto::AngelSlimeUnlockDate},
    {SlimeIdEnum::Veinley, &MemberInfoDto::MiningSlimeState, nullptr},
    {SlimeIdEnum::Vinomera, &MemberInfoDto::VinomeraSlimeState, &MemberInfoDto::VinomeraSlimeUnlockDate},
    {SlimeIdEnum::Neprus, &MemberInfoDto::NeprusSlimeState, &MemberInfoDto::NeprusSlimeUnlockDate},
};

}  // namespace

const SlimeOffer* SlimeOffer::Of(int slimeId) {
    const auto found = std::ranges::find(Offers, slimeId, &SlimeOffer::slimeId);
    return found == std::end(Offers) ? nullptr : found;
}

void SlimeOffer::Renew() const {
    if (SlimePacks::HasOrBought(slimeId)) return;
    // Over and Bought are higher than Offered, so an offer that has ended never starts again here.
    // The next line reads the state afresh, as this call may have changed it.
    if (MemberInfo::Get().*state < Offered) MemberDataManager::UnlockSlime(slimeId);
    if (MemberInfo::Get().*state == Offered && !IsOn())
        MemberInfo::Change([this](MemberInfoDto& member) { member.*state = Over; });
}

bool SlimeOffer::IsOn() const {
    if (SlimePacks::HasOrBought(slimeId) || MemberInfo::Get().*state != Offered) return false;
    const auto end = EndsAt();
    // No end counts as still on, which is how a slime without an unlockDate stays on offer.
    return !end || ServerTimeComponent::GetMillisecondTimestamp() < *end;
}

std::optional<std::int64_t> SlimeOffer::EndsAt() const {
    return After(Days);
}
std::optional<std::int64_t> SlimeOffer::GiftsUntil() const {
    return After(DaysWithGifts);
}

std::optional<std::int64_t> SlimeOffer::After(int days) const {
    DateTime since;
    const MemberInfoDto& member = MemberInfo::Get();
    // A date that can't be parsed gives no end either. One that began on the 1st at 10:00 ends on
    // the 8th at 10:00, and its gifts on the 4th at 10:00.
    if (!unlockDate || member.*state != Offered || !DateTimeUtility::TryParse(member.*unlockDate, since)) return {};
    return (since + std::chrono::days(days)).time_since_epoch().count();
}

}  // namespace kelvrax
