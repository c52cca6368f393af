#include "battle/shown/EntityDropBox.h"

#include "data/tables/assets/DataItem.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "engine/app/Layouts.h"
#include "engine/motion/Sequence.h"
#include "engine/ui/Markup.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {

using engine::Ease;
using engine::Sequence;
using engine::Tween;

void EntityDropBox::OnShow() {
    EntityLogicEx::OnShow();
    iconImg_.SetActive(true);
    flyObj_.SetActive(false);
    GetNode().SetScale(1);
    On<BossBoxFlyFastArgs>([this](const BossBoxFlyFastArgs&) { FlyAway(0, 0.5f); });
    if (Data().FastFly)
        FlyAway(0.2f, 0.5f);
    else if (Data().MidPosition.y > GetNode().WorldPosition().y)
        HopHigh();
    else
        HopLow();
}

void EntityDropBox::HopHigh() {
    const engine::Vec3 land = Data().MidPosition;
    Tween::MoveX(GetNode(), land.x, 0.5f).SetEase(Ease::Linear);
    Sequence::New()
        .Append(Tween::MoveY(GetNode(), land.y + 1, 0.25f).SetEase(Ease::Linear))
        .Append(Tween::MoveY(GetNode(), land.y, 0.25f).SetEase(Ease::Linear))
        .SetTarget(GetNode())
        .OnDone([this] { FlyAway(1, 0.8f); });
}
// It bounces once more where it lands.
void EntityDropBox::HopLow() {
    const engine::Vec3 land = Data().MidPosition;
    Sequence::New()
        .Append(Tween::MoveY(GetNode(), GetNode().WorldPosition().y + 1, 0.15f).SetEase(Ease::OutCirc))
        .Append(Tween::MoveY(GetNode(), land.y, 0.25f).SetEase(Ease::Linear))
        .Append(Tween::MoveY(GetNode(), land.y + 0.2f, 0.15f).SetEase(Ease::OutCirc))
        .Append(Tween::MoveY(GetNode(), land.y, 0.3f).SetEase(Ease::OutCirc))
        .SetTarget(GetNode())
        .OnDone([this] { FlyAway(1, 0.8f); });
    Sequence::New()
        .Append(Tween::MoveX(GetNode(), land.x, 0.4f).SetEase(Ease::Linear))
        .Append(Tween::MoveX(GetNode(), land.x - 0.3f, 0.45f).SetEase(Ease::Linear))
        .SetTarget(GetNode());
}

void EntityDropBox::FlyAway(float delay, float seconds) {
    Tween::KillOf(GetNode());
    Tween::Wait(delay).SetTarget(GetNode()).OnDone([this, seconds] {
        Open();
        if (Data().RewardsDto.PropCategory == "Equip") Tween::Scale(GetNode(), 0.7f, seconds).SetEase(Ease::InQuart);
        Tween::Move(GetNode(), Data().EndPosition, seconds).SetEase(Ease::InQuart).OnDone([this] {
            const auto arrived = Data().DoCallback;
            Hide();
            if (arrived) arrived();
        });
    });
}
// Equipment flies in the frame of its quality, materials as they are.
void EntityDropBox::Open() {
    const RewardsDto& reward = Data().RewardsDto;
    const DRSettingEquipmentQuality* piece =
        reward.PropCategory == "Equip" ? GetData<DataSettingEquipmentQuality>().FindDtoById(reward.Id()) : nullptr;
    iconImg_.SetActive(false);
    flyObj_.SetActive(reward.Id() != 0);
    if (reward.Id() == 0) return;
    frame_.SetActive(piece);
    std::string picture = "item/Goods item." + reward.PropCode;
    if (piece) {
        engine::Markup::Set(frame_, "src", "frame." + piece->EquipmentQuality);
        if (const ItemData* item = GetData<DataItem>().GetItemData(piece->EquipmentPackageAsset))
            picture = item->AssetPath;
    }
    engine::Layouts::Dress(flyObj_, picture);
}

}  // namespace kelvrax
