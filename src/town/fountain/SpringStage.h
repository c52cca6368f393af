// The fountain above the page: the slime of the chosen spring, and what happens when a wish falls into its water.
#pragma once

#include "engine/motion/TweenGroup.h"
#include "ui/ItemView.h"

namespace kelvrax {

class SpringStage final : public Panel {
public:
    void PlaySwitchAnimation(int spring);  // another one comes forth
    Task<> PlaySummonAnimation(int spring, int material);
    void Skip() { skipped_ = true; }  // to its end

private:
    UI_NODE(Node, wish);
    UI_NODE(Node, wishLight);
    UI_NODE(Node, splash);

    Node& Fountain(int spring) { return Bind<Node>(fmt::format("springAnimation{}", spring)); }
    void Rest(int spring);
    Task<> Wait(float seconds);

    bool skipped_ = false;
};

}  // namespace kelvrax
