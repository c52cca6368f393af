/*
 * Shows a chest and leaves it to the owner's callback what a tap does. `box_` holds the current
 * state: OnShow fills it from Data(), and RefreshData can replace it later, so taps and the detail
 * panel read `box_` and not Data().
 */
#include "ui/rewards/LevelBoxItem.h"

#include "data/tables/worlds/DataWorldLevel.h"
#include "engine/app/UIForm.h"
#include "engine/draw/Sprite.h"

namespace kelvrax {

REGISTER_ITEM(LevelBoxItem);

void LevelBoxItem::OnInit() {
    ClickOnce(ClickItem, [this] {
        const auto take = Data().reviceRewards;
        if (take)
            take(box_, [item = Ref<LevelBoxItem>(this)] {
                // The owner may call back after the item is gone, so the reference is checked
                // first.
                if (item) item->boxDetailInfo.showBoxDetailInfo(item->box_.rewards);
            });
    });
    Click(Bind<Button>("boxDetailInfo"), [this] { boxDetailInfo.OnCloseItem(); });
    boxDetailInfo.GetNode().SetOrder(engine::UIForms::DepthFactor * 3 / 2);  // before the slime, whose form is the next
}

void LevelBoxItem::OnShow() {
    // An item shown anew would otherwise keep the panel of its former chest open.
    boxDetailInfo.OnCloseItem();
    RefreshData(Data().Box);
}

void LevelBoxItem::RefreshData(LevelBoxDto box) {
    box_ = std::move(box);
    level.SetText(std::to_string(box_.realWorldId) + "-" + std::to_string(box_.levelId));
    const bool last = GetData<DataWorldLevel>().GetMaxWave(box_.worldId) == box_.levelId;
    imgBox.SetSprite(engine::Sprites::Find(last ? "item.3003" : "chest"));
    imgBox.Play(box_.CanClaim() ? "bx3" : "bx1", true);
    tip.SetActive(box_.CanClaim());
    // Both values are set, so a faded chest becomes opaque again after a refresh.
    imgBox.GetNode().SetAlpha(box_.reviceType == 2 ? 0.45f : 1);
}

}  // namespace kelvrax
