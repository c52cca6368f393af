// One of the player's slimes at home: it yawns, hops about between three places, and looks as the player has dressed
// it.
//   ShowItem<HomeSlimeItem>(EnumItem::dtslm1, slimeParent, TowerOnShow{101});
#pragma once

#include "engine/motion/Puppet.h"
#include "ui/ItemView.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {

class HomeSlimeItem final : public ItemView<TowerOnShow> {
    UI_NODE(engine::Puppet, imgIcon);

    void OnShow() override;
    void RefreshSkin();
    Task<> Live();
    Task<> Play(const char* animation, float seconds);
    Task<> Walk(bool hop);

    int place_ = 0;  // -1 left, 0 middle, 1 right
    int way_ = 1;    // that it faces: 1 right, -1 left
};

}  // namespace kelvrax
