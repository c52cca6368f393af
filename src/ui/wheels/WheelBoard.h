// A disc of prizes that turns and comes to rest with one of them at the pointer. They stay upright meanwhile. Its
// layout is a <wheelDisc>; whoever draws decides where it stops.
//   UI_NODE(WheelBoard, wheelBoard);
//   wheelBoard.Show(WheelController::Info(9).WheelId);       the prizes of a lucky wheel, by their RewardId
//   co_await wheelBoard.SpinTo(wheelBoard.SlotOf(905));      by the Id of the prize; other discs just count from 0
#pragma once

#include "data/EnumSound.h"
#include "data/tables/rows/WheelRows.h"
#include "ui/ItemView.h"

namespace kelvrax {

using WheelPrize = const DRSettingWheelProbability*;  // the record of what shows one

class WheelBoard final : public Panel {
public:
    void Show(int wheelId);
    int SlotOf(int prizeId) const;  // 0 where it isn't on the disc

    Task<> SpinTo(int slot, EnumSound sound = EnumSound::tf_HalloweenWheel);  // until it stands still
    void FastSpinTo(int slot) { Turn(AngleOf(slot)); }
    void SpinToDefault();
    bool IsRunning() const { return isRunning_; }

private:
    void OnInit() override;
    void OnShow() override;
    float AngleOf(int slot) const;
    void Turn(float angle);
    void Light(int slot);  // of those that have a light; -1: none

    std::vector<WheelPrize> prizes_;  // in the order of the slots
    bool isRunning_ = false;
};

}  // namespace kelvrax
