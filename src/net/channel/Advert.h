// A film that stands where an advert would: for 15 seconds a slime that the player lacks beats three foes. It pays only
// whoever sees it to its end.
#pragma once

#include <array>

#include "engine/motion/Puppet.h"
#include "ui/Form.h"

namespace kelvrax {

struct AdvertParam {
    Completion<bool> Seen;  // false: closed early
};

class Advert final : public Form<AdvertParam> {
    UI_NODE(Label, txtLeft);
    UI_NODE(Label, txtName);
    UI_NODE(engine::Puppet, hero);
    UI_NODE(engine::Puppet, foe1);
    UI_NODE(engine::Puppet, foe2);
    UI_NODE(engine::Puppet, foe3);
    UI_NODE(Node, shot);
    UI_NODE(Node, hit);

public:
    static constexpr float Length = 15;  // seconds, however fast the game runs

    static bool Ready();  // this installation has adverts, and none is playing
    static bool Playing();

private:
    void OnOpen() override;
    void OnClose() override;
    void OnUpdate(FrameTime frame) override;

    void Cast(int towerId);
    Task<> Play(int shootSound);
    Task<> Strike(engine::Puppet& foe, int shootSound, bool last);

    float left_ = Length;
};

}  // namespace kelvrax
