// The badge of a buff that a world has given to the slimes or to the enemies. More of the same stacks onto it.
#pragma once

#include "battle/worldeffects/RandomBuff.h"
#include "ui/ItemView.h"

namespace kelvrax {

class LuckBuffItem final : public ItemView<RandomBuff> {
public:
    static constexpr float Beat = 1 / 30.f;              // seconds; all that the wheel shows is timed by it
    static std::string ValueOf(const RandomBuff& buff);  // "30%"
    const RandomBuff& Total() const { return randomBuff_; }
    void InitUI(const RandomBuff& total);
    void StackingBuff(const RandomBuff& more);
    std::string GetBuffDesc() const;  // "Attack+30%", of all that has stacked

    void InitFlyItem();
    void ShowFirstGetAnim();
    void ShowBuffAnim();  // with what has come on top

private:
    UI_NODE(Node, imgIcon);
    UI_NODE(Node, bgLight);
    UI_NODE(Node, upNumNode);
    UI_NODE(Label, upNumText);

    void OnShow() override;
    void Light(bool glow, bool gain);
    void Pulse();

    RandomBuff randomBuff_;  // its value is the sum
};

}  // namespace kelvrax
