// What the travel's page shows of the way: a camp until somebody travels, then the slimes as they walk, and now and
// then a foe for each, gone in a puff of smoke. Nothing of it counts.
#pragma once

#include "engine/motion/Puppet.h"
#include "ui/scroll/ParallaxLooper.h"

namespace kelvrax {

class TravelScene final : public Panel {
public:
    void SetWorld(int chapter);
    void Walk(const std::vector<int>& slimes);  // in the order of their places
    void Rest();                                // who has walked stands there
    void Camp();

    void OnUpdate(FrameTime frame) override;

private:
    struct Place {
        engine::Puppet &slime, &foe;
        Node& smoke;
    };
    UI_NODE(Node, camp);

    Place MakePlace(int number);
    Task<> March();
    void SendFoes();
    void Vanish(const Place& place);

    Place all_[3] = {MakePlace(0), MakePlace(1), MakePlace(2)};
    std::vector<Place*> walking_;
    int chapter_ = 1;
    bool passes_ = false;  // the ground
    ParallaxLooper far_{Bind<Node>("farStrip0"), Bind<Node>("farStrip1"), 24};
    ParallaxLooper near_{Bind<Node>("nearStrip0"), Bind<Node>("nearStrip1"), 170};
    Ref<engine::Routine> march_;
};

}  // namespace kelvrax
