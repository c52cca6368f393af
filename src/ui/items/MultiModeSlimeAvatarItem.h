// The head of a slime that fights in a team, as the player has dressed it.
//   ShowItem<MultiModeSlimeAvatarItem>(4001, headSlimeNode, TowerOnShow{101});
#pragma once

#include "ui/ItemView.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {

class MultiModeSlimeAvatarItem final : public ItemView<TowerOnShow> {
public:
    void showDeadImg(bool show);

private:
    UI_NODE(Node, imgIcon);
    UI_NODE(Node, deadImg);

    void OnShow() override;
};

}  // namespace kelvrax
