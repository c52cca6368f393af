/*
 * Shows a slime's picture and lets its owner switch it between alive and dead.
 */
#include "ui/items/MultiModeSlimeAvatarItem.h"

namespace kelvrax {

REGISTER_ITEM(MultiModeSlimeAvatarItem);

void MultiModeSlimeAvatarItem::OnShow() {
    Markup::Set(imgIcon, "src", PictureOfSlime(Data().towerId));
    // An item that is shown again may still be grey, so it starts alive.
    showDeadImg(false);
}

void MultiModeSlimeAvatarItem::showDeadImg(bool show) {
    imgIcon.SetGrey(show ? 1.0f : 0.0f);
    deadImg.SetActive(show);
}

}  // namespace kelvrax
