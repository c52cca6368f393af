/*
 * Fills a disc with the prizes of a wheel and spins it to a slot that the caller names. Show sorts
 * the prizes, so that an index in prizes_ is also the index of a child node; SlotOf, AngleOf and
 * Light all count by it. SpinTo starts from rest, waits for the tween, then sets the final angle
 * and lights the slot.
 */
#include "ui/wheels/WheelBoard.h"

#include <numbers>

#include "data/EnumMaterial.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/wheels/DataSettingWheel.h"
#include "engine/ui/PointerTarget.h"
#include "framework/text/NumberUtil.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {
namespace {

// Shows a prize by the first of its rewards; with none it leaves the picture and number as they
// were.
class WheelRewardItem final : public ItemView<WheelPrize> {
    UI_NODE(Label, num);
    UI_NODE(Button, lookDetail);

    void OnInit() override {
        Click(lookDetail, [this] {
            // Currencies open no detail, and the handler then returns false.
            const bool isKnown = IsMoney();  // by everybody
            if (!isKnown) ShowRewardDetail(reward_);
            return !isKnown;
        });
    }
    void OnShow() override {
        const std::vector<RewardsDto> rewards = RewardUtil::Read(Data()->Rewards);
        if (rewards.empty()) return;
        reward_ = rewards.front();
        ShowPictureIn(GetNode(), reward_);
        Markup::Set(GetNode(), "src", "");  // the disc is its frame
        num.SetText("x" + NumberUtil::Short(static_cast<double>(reward_.GetCount())));
    }
    bool IsMoney() const {
        static constexpr int money[] = {EnumMaterial::gem,         EnumMaterial::gold,       EnumMaterial::HourCoin12m,
                                        EnumMaterial::HourCoin30m, EnumMaterial::HourCoin1h, EnumMaterial::HourCoin3h};
        return std::ranges::find(money, reward_.Id()) != std::end(money);
    }

    RewardsDto reward_;
};
REGISTER_ITEM(WheelRewardItem);

}  // namespace

// Else a tap between two prizes would meet the mask behind the disc and close the window.
void WheelBoard::OnInit() {
    GetNode().GetOrAdd<engine::PointerTarget>();
}

void WheelBoard::OnShow() {
    isRunning_ = false;
    SpinToDefault();
}

void WheelBoard::Show(int wheelId) {
    prizes_ = GetData<DataSettingWheel>().FindAllSettingByWheelId(wheelId);
    // Stable, so prizes with the same RewardId keep the order of the table.
    std::ranges::stable_sort(prizes_, {}, &DRSettingWheelProbability::RewardId);
    // Stops at the shorter of the two: spare slots keep what they had, and prizes beyond the last
    // slot aren't shown.
    for (std::size_t slot = 0; slot < std::min(GetNode().ChildCount(), prizes_.size()); ++slot)
        GetNode().Child(slot).GetOrAdd<List<WheelPrize>>().Show(std::vector{prizes_[slot]});
}

int WheelBoard::SlotOf(int prizeId) const {
    const auto found = std::ranges::find(prizes_, prizeId, &DRSettingWheelProbability::Id);
    return found == prizes_.end() ? 0 : static_cast<int>(found - prizes_.begin());
}

Task<> WheelBoard::SpinTo(int slot, EnumSound sound) {
    constexpr float Length = 4.4f, Round = 360;
    constexpr int Rounds = 4;
    const float end = AngleOf(slot);
    const Completion<> stopped;
    isRunning_ = true;
    SpinToDefault();
    const auto noise = PlaySound(sound);
    // Four whole rounds are taken off the end, so the disc turns towards negative angles. For a
    // slot at 90 it runs from 0 to 90 - 1440 = -1350, which looks the same as 90.
    Tweens().Register(engine::Tween::To([this] { return GetNode().Angle(); }, [this](float angle) { Turn(angle); },
                                        end - Rounds * Round, Length)
                          .SetEase(engine::Ease::OutQuart)
                          .SetTarget(*this)
                          .OnDone([stopped] { stopped.Set(); }));
    co_await stopped;
    SoundExtension::StopSound(noise);  // a tap may have ended the spin before it
    // Drops the extra rounds without a visible jump, and puts the disc in place even if the tween
    // was cut short.
    Turn(end);
    isRunning_ = false;
    Light(slot);
    PlaySound(EnumSound::tf_LuckyWheelReward);
}

void WheelBoard::SpinToDefault() {
    Turn(0);
    Light(-1);
}

// How far the disc turns from rest until a slot has come to the top.
float WheelBoard::AngleOf(int slot) const {
    const Node& disc = GetNode();
    // A slot that isn't on the disc leaves it at its rest angle.
    if (slot < 0 || slot >= static_cast<int>(disc.ChildCount())) return 0;
    const engine::Vec3 place = disc.Child(static_cast<std::size_t>(slot)).Position();
    // x comes first, so the angle is measured from the top: a slot at (100, 0) gives 90, one at
    // (-100, 0) gives -90, and one at the top 0.
    return std::atan2(place.x, place.y) * 180 / std::numbers::pi_v<float>;
}

void WheelBoard::Light(int slot) {
    for (std::size_t i = 0; i < GetNode().ChildCount(); ++i)
        if (Node* light = Markup::Find(GetNode().Child(i), "light")) light->SetActive(static_cast<int>(i) == slot);
}

void WheelBoard::Turn(float angle) {
    GetNode().SetAngle(angle);
    // Each child turns back by as much as the disc turns, which keeps the prizes upright.
    for (std::size_t slot = 0; slot < GetNode().ChildCount(); ++slot) GetNode().Child(slot).SetAngle(-angle);
}

}  // namespace kelvrax
