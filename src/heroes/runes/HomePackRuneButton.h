// What leads to the runes is locked until the blacksmith has opened: buttons of the equipment page, and a tab of its
// pieces. The lock comes off before the player's eyes, once in each place.
#pragma once

#include "data/player/Value.h"
#include "ui/Widgets.h"

namespace kelvrax {

class HomePackRuneButton : public Panel {
public:
    HomePackRuneButton() : HomePackRuneButton("animation.home.pack.rune.unlock") {}

protected:
    explicit HomePackRuneButton(const char* seen) : seen_{seen} {}

private:
    UI_NODE(Node, lockRune);
    UI_NODE(Node, lockIcon);

    void OnShow() override;
    void PlayRuneUnlock();

    const Value<bool> seen_;  // how it opens
};

class EquipRuneTab final : public HomePackRuneButton {
public:
    EquipRuneTab() : HomePackRuneButton("animation.equip.rune.unlock") {}
};

}  // namespace kelvrax
