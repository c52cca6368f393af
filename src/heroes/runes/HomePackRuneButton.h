// What leads to the runes is locked until the blacksmith has opened: buttons of the equipment page, and a tab of its
// pieces. The lock comes off before the player's eyes, once in each place.
#pragma once

#include "data/player/Value.h"
#include "ui/Widgets.h"

namespace kelvrax {

class HomePackRuneButton : public Panel {
public:
    static constexpr Value<bool> Seen{"animation.home.pack.rune.unlock"};

    HomePackRuneButton() : HomePackRuneButton(Seen) {}

protected:
    explicit HomePackRuneButton(const Value<bool>& seen) : seen_(seen) {}

private:
    UI_NODE(Node, lockRune);
    UI_NODE(Node, lockIcon);

    void OnShow() override;
    void PlayRuneUnlock();

    const Value<bool> seen_;  // how it opens
};

class EquipRuneTab final : public HomePackRuneButton {
public:
    EquipRuneTab() : HomePackRuneButton(Value<bool>{"animation.equip.rune.unlock"}) {}
};

}  // namespace kelvrax
