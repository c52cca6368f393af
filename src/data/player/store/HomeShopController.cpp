/*
 * Holds the wishes as the server last told them, and when they may be saved again. Loading and
 * saving both end in Set, which takes over the answer and tells listeners. Without an answer the
 * old state stays and the result is false.
 */
#include "data/player/store/HomeShopController.h"

#include "data/player/CurrentUserInfoManager.h"
#include "engine/app/Events.h"
#include "engine/record/Json.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/ShopEvents.h"

namespace kelvrax {
namespace {

template <class Ask>
Ask Own() {
    Ask ask;
    ask.googleUserId = CurrentUserInfoManager::Instance().UserId;
    ask.channel = CurrentUserInfoManager::Instance().Channel;
    return ask;
}

}  // namespace

bool HomeShopController::IsWished(int equipmentQualityId) const {
    return std::ranges::find(wishes_, equipmentQualityId, &MemberWishEquip::EquipmentQualityId) != wishes_.end();
}

double HomeShopController::RemainingTime() const {
    // Seconds become milliseconds: 5 seconds left give 5000, and a time gone by gives 0.
    return std::max(savableAt_ - ServerTimeComponent::GetServerTimeTotalSeconds(), 0.0) * 1000;
}

std::string HomeShopController::WishRandomSceneStr() const {
    std::vector<int> ids;
    for (const MemberWishEquip& wish : wishes_) ids.push_back(wish.EquipmentQualityId);
    // Sorted, so that the order of the wishes doesn't matter: 12 and 3 give "312" either way.
    std::ranges::sort(ids);
    std::string text;
    for (const int id : ids) text += std::to_string(id);
    return text;
}

void HomeShopController::Set(const WishInfoDto& answer) {
    // Cleared first, because an empty wishInfo means that there are no wishes.
    wishes_.clear();
    if (!answer.wishInfo.empty()) wishes_ = rec::FromJson<std::vector<MemberWishEquip>>(answer.wishInfo);
    // Kept as a point in time, so RemainingTime counts down without asking again.
    savableAt_ = ServerTimeComponent::GetServerTimeTotalSeconds() + static_cast<double>(answer.remainingTime) / 1000;
    known_ = true;
    engine::Events::Fire(RefreshEquipWishEventArgs{true});
}

engine::Task<bool> HomeShopController::GetMemberWishInfo() {
    const auto ask = Own<WishAsk>();
    const auto answer = co_await getMemberWishInfo(ask);
    if (answer) Instance().Set(*answer);
    co_return static_cast<bool>(answer);
}

engine::Task<bool> HomeShopController::SaveMemberWishInfo(std::vector<MemberWishEquip> wishes) {
    auto ask = Own<SaveWishAsk>();
    ask.wishInfo = rec::ToJson(wishes);
    const auto answer = co_await saveMemberWishInfo(ask);
    // What the server answers is taken over, not the wishes that were sent.
    if (answer) Instance().Set(*answer);
    co_return static_cast<bool>(answer);
}

}  // namespace kelvrax
