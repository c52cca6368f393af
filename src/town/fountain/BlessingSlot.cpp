/*
 * Shows one blessing slot and counts down its time. OnShow draws the lock and takes the stored
 * blessing through HoldStored, while Hold can put in another one for preview. Both end in
 * ShowTime, which a timer repeats and which empties the slot when no time is left, so IsEmpty
 * follows the clock.
 */
#include "town/fountain/BlessingSlot.h"

#include "data/player/town/HolySpringBuffController.h"
#include "data/tables/town/DataSlimeTownFountain.h"
#include "framework/text/DateTimeUtility.h"
#include "ui/items/BlessingRow.h"
#include "ui/items/ItemPicture.h"

namespace kelvrax {
namespace {

// The last minute passes in steps.
std::string TimeText(std::int64_t seconds) {
    // Rounds up to the next step: 7 seconds are shown as 10, 37 as 40, and 0 as 5. Above 60 the
    // time is passed on unchanged.
    for (const int step : {5, 10, 20, 30, 40, 50, 60})
        if (seconds <= step) return DateTimeUtility::doFormatDateMinuteStr(step);
    return DateTimeUtility::doFormatDateMinuteStr(seconds);
}

}  // namespace

bool BlessingSlot::GetIsLock() const {
    return !HolySpringBuffController::IsOpen(Data());
}

void BlessingSlot::OnShow() {
    const bool isLocked = GetIsLock();
    buffLockNode.SetActive(isLocked);
    buffUnlockLv.GetNode().SetActive(isLocked);
    buffUnlockLv.SetText(fmt::format("Lv.{}", GetData<DataSlimeTownFountain>().GetHolySpring(Data()).UnlockLv));
    HoldStored();
    DoDelay(
        1, [this] { ShowTime(); }, -1, {}, true);
}

void BlessingSlot::HoldStored() {
    const auto& stored = SlimeTownBuffs::Get().DicSlimeTownBuff;
    const auto found = stored.find(Data());
    Hold(found == stored.end() ? std::nullopt : std::optional(found->second));
}

void BlessingSlot::Hold(std::optional<SlimeTownBuffDetail> blessing, bool runs) {
    // A locked slot stays empty whatever it is given.
    blessing_ = GetIsLock() ? std::nullopt : std::move(blessing);
    runs_ = runs;
    if (blessing_) {
        const BlessingText text(blessing_->BuffDesc);
        Markup::Set(buffSlot, "src", PictureOfItem(blessing_->IconItemId));
        buffDesc.SetTerm(text.term);
        buffAddValue.SetText(text.amount);
    }
    ShowTime();
}

void BlessingSlot::ShowTime() {
    std::int64_t left = 0;
    // A blessing that hasn't begun shows its full length, in minutes: a BuffDuration of 3 gives
    // 180 seconds.
    if (blessing_)
        left = runs_ ? MemberDataManager::SecondsLeft(*blessing_) : std::int64_t{60} * blessing_->BuffDuration;
    if (left < 1) blessing_.reset();
    for (Node* part : {&buffSlot, &buffDesc.GetNode(), &buffAddValueNode, &buffTimesNode}) part->SetActive(left > 0);
    buffTimesText.SetText(TimeText(left));
}

}  // namespace kelvrax
